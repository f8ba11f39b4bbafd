import { modelIdOf } from "./catalog";

// Rounded figures for the demo, not a reference. A line: make | model | years | trim ("any" is the default) | hp | lb-ft |
// litres | layout | aspiration | gearbox | drive. A dash stands for a figure that depends on the trim.
const WRITTEN = `
BMW | 1602 | 1966-1975 | any | 85 | 93 | 1.6 | I4 | natural | Manual | rwd
BMW | 330i | 2001-2005 | any | 225 | 214 | 3.0 | I6 | natural | Manual | rwd
BMW | M2 | 2019-2021 | any | 405 | 406 | 3.0 | I6 | twin_turbo | Manual | rwd
BMW | M3 | 2001-2006 | any | 333 | 262 | 3.2 | I6 | natural | Manual | rwd
Acura | NSX | 1991-1996 | any | 270 | 210 | 3.0 | V6 | natural | Manual | rwd
Chevrolet | Corvette | 2020-2026 | any | 490 | 465 | 6.2 | V8 | natural | Dual Clutch | rwd
Datsun | 510 | 1968-1973 | any | 96 | 100 | 1.6 | I4 | natural | Manual | rwd
Dodge | Challenger | 1970-1970 | R/T | 335 | 425 | 6.3 | V8 | natural | Manual | rwd
Ford | Focus | 2016-2018 | any | - | - | - | I4 | - | - | -
Ford | Focus | 2016-2018 | ST | 252 | 270 | 2.0 | I4 | turbo | Manual | fwd
Ford | Focus | 2016-2018 | RS | 350 | 350 | 2.3 | I4 | turbo | Manual | awd
Ford | Mustang | 1969-1969 | Mach 1 | 250 | 355 | 5.8 | V8 | natural | Manual | rwd
Ford | Mustang | 2018-2021 | EcoBoost | 310 | 350 | 2.3 | I4 | turbo | Manual | rwd
Ford | Mustang | 2018-2021 | GT | 460 | 420 | 5.0 | V8 | natural | Manual | rwd
Ford | Ranger | 2019-2023 | any | 270 | 310 | 2.3 | I4 | turbo | Automatic | 4wd
Honda | Civic | 2002-2005 | Si | 160 | 132 | 2.0 | I4 | natural | Manual | fwd
Honda | Civic | 2016-2021 | any | 158 | 138 | 2.0 | I4 | natural | CVT | fwd
Honda | Civic | 2017-2020 | Si | 205 | 192 | 1.5 | I4 | turbo | Manual | fwd
Honda | Civic Type R | 2017-2021 | any | 306 | 295 | 2.0 | I4 | turbo | Manual | fwd
Honda | Fit | 2009-2013 | any | 117 | 106 | 1.5 | I4 | natural | Manual | fwd
Honda | S2000 | 2000-2003 | any | 240 | 153 | 2.0 | I4 | natural | Manual | rwd
Honda | S2000 | 2004-2009 | any | 237 | 162 | 2.2 | I4 | natural | Manual | rwd
Kia | Stinger | 2018-2021 | GT | 365 | 376 | 3.3 | V6 | twin_turbo | Automatic | awd
Lexus | IS 300 | 2001-2005 | any | 215 | 218 | 3.0 | I6 | natural | Automatic | rwd
Mazda | MX-5 | 1990-1993 | any | 116 | 100 | 1.6 | I4 | natural | Manual | rwd
Mazda | MX-5 | 1994-1997 | any | 133 | 114 | 1.8 | I4 | natural | Manual | rwd
Mazda | MX-5 | 2019-2026 | any | 181 | 151 | 2.0 | I4 | natural | Manual | rwd
Mazda | RX-7 | 1993-1995 | any | 255 | 217 | 1.3 | Rotary | twin_turbo | Manual | rwd
Nissan | 240SX | 1991-1998 | any | 155 | 160 | 2.4 | I4 | natural | Manual | rwd
Nissan | Silvia | 1999-2002 | any | 247 | 203 | 2.0 | I4 | turbo | Manual | rwd
Porsche | 911 | 2012-2016 | Carrera | 350 | 287 | 3.4 | Flat-6 | natural | Manual | rwd
Porsche | 911 | 2012-2016 | Carrera S | 400 | 325 | 3.8 | Flat-6 | natural | Manual | rwd
Subaru | BRZ | 2013-2016 | any | 200 | 151 | 2.0 | Flat-4 | natural | Manual | rwd
Subaru | WRX STI | 2008-2018 | any | 305 | 290 | 2.5 | Flat-4 | turbo | Manual | awd
Toyota | Corolla | 1985-1987 | GT-S | 112 | 97 | 1.6 | I4 | natural | Manual | rwd
Toyota | FJ Cruiser | 2011-2014 | any | 260 | 271 | 4.0 | V6 | natural | Automatic | 4wd
Toyota | GR Supra | 2021-2026 | any | 382 | 368 | 3.0 | I6 | turbo | Automatic | rwd
Toyota | Supra | 1993-1998 | any | 320 | 315 | 3.0 | I6 | twin_turbo | Manual | rwd
Toyota | Tacoma | 2005-2015 | any | 236 | 266 | 4.0 | V6 | natural | Automatic | 4wd
Volkswagen | Golf | 2015-2017 | GTI | 210 | 258 | 2.0 | I4 | turbo | Manual | fwd
Volvo | 240 | 1985-1993 | any | 114 | 136 | 2.3 | I4 | natural | Automatic | rwd`;

function readRow(line: string) {
  const [make = "", model = "", years = "", trim = "", ...figures] = line.split(" | ");
  const [from = 0, to = 0] = years.split("-").map(Number);
  const [power, torque, litres, configuration, aspiration, transmission, drivetrain] = figures.map((figure) =>
    figure === "-" ? undefined : figure,
  );
  return {
    modelSlug: modelIdOf(make, model),
    from,
    to,
    trim,
    figures: {
      horsepower: Number(power) || undefined,
      torque: Number(torque) || undefined,
      displacement: litres && `${litres}L`,
      configuration,
      aspiration: aspiration === "natural" ? "naturally_aspirated" : aspiration,
      fuelType: "petrol",
      transmission,
      drivetrain,
    },
  };
}

export const factoryRowsOf = (modelSlug: string) =>
  WRITTEN.trim()
    .split("\n")
    .map(readRow)
    .filter((row) => row.modelSlug === modelSlug);
