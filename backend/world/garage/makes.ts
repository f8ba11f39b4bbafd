// The catalog. A line is one model: name | model years | category | trims. An open range means that it is still built.

export type WrittenMake = { country: string; colors: string; models: string };

/**
 * Only names the three strings; nothing is split or checked here. All are plain strings, so
 * swapping two of them still compiles. Colours are separated by commas and models by line breaks,
 * and every model line after a make's first carries the indentation of the source, so a reader has
 * to trim. Within a line, a space separates two spans of years and a comma separates trims: "NSX |
 * 1991-2005 2017-2022 | Sports car | T, Zanardi, Type S" has two spans and three trims. The trims
 * may be missing, as in "RDX | 2007- | SUV", which leaves three fields instead of four.
 */
const make = (country: string, colors: string, models: string): WrittenMake => ({ country, colors, models });

/** A colour is its name, with its finish after a slash. */
export const MAKES: Record<string, WrittenMake> = {
  Acura: make(
    "JP",
    "Championship White, Phoenix Yellow, Apex Blue/Pearl, Nighthawk Black/Pearl",
    `Integra | 1986-2001 2023- | Coupe | LS, GS-R, Type R, A-Spec, Type S
    MDX | 2001- | SUV | Tech, A-Spec, Type S
    NSX | 1991-2005 2017-2022 | Sports car | T, Zanardi, Type S
    RDX | 2007- | SUV
    RSX | 2002-2006 | Coupe | Premium, Type S
    TL | 1996-2014 | Sedan | Type S, SH-AWD
    TLX | 2015-2025 | Sedan | A-Spec, Type S
    TSX | 2004-2014 | Sedan`,
  ),
  "Alfa Romeo": make(
    "IT",
    "Rosso Alfa, Verde Montreal/Tri-coat, Misano Blue/Metallic",
    `1750 GT Veloce | 1967-1972 | Coupe
    4C | 2014-2020 | Sports car | Coupe, Spider
    Giulia | 1962-1978 2016- | Sedan | Ti, Veloce, Quadrifoglio
    GTV | 1974-1987 1995-2005 | Coupe
    Spider | 1966-2010 | Convertible
    Stelvio | 2017- | SUV | Ti, Veloce, Quadrifoglio`,
  ),
  "Aston Martin": make(
    "GB",
    "Racing Green, Skyfall Silver/Metallic",
    `DB9 | 2004-2016 | Grand tourer | Coupe, Volante
    DB11 | 2017-2023 | Grand tourer | V8, V12, AMR
    Vantage | 2005- | Sports car | V8, V12, S`,
  ),
  Audi: make(
    "DE",
    "Nardo Grey, Nogaro Blue/Pearl, Daytona Grey/Pearl, Ibis White",
    `100 Avant | 1977-1994 | Wagon
    A3 | 1996- | Sedan | Komfort, Progressiv, Technik
    A4 | 1995-2025 | Sedan | Komfort, Progressiv, Technik, Avant
    A4 allroad | 2009-2025 | Wagon
    A5 | 2008- | Coupe
    A6 | 1995- | Sedan
    Q5 | 2009- | SUV
    R8 | 2007-2024 | Sports car | V8, V10, V10 Performance
    RS3 | 2011- | Sedan
    RS6 | 2002- | Wagon | Avant, Performance
    S4 | 1991-2025 | Sedan
    TT | 1999-2023 | Coupe | Quattro, TTS, TT RS`,
  ),
  BMW: make(
    "DE",
    "Alpine White, Estoril Blue/Metallic, Laguna Seca Blue, Imola Red, Sunset Orange/Metallic",
    `1 Series | 2004- | Hatchback | 128i, 135i, M140i
    1602 | 1966-1975 | Sedan
    2002 | 1968-1976 | Sedan | ti, tii, Turbo
    3 Series | 1975- | Sedan | 318i, 325i, 328i, 330i, 335i, M340i
    330i | 2001- | Sedan
    5 Series | 1972- | Sedan | 528i, 530i, 540i, M550i
    M2 | 2016- | Coupe | Competition, CS
    M3 | 1986- | Sedan | Competition, CS, CSL, Touring
    M4 | 2015- | Coupe | Competition, CS, GTS
    M5 | 1985- | Sedan | Competition, CS
    X5 | 2000- | SUV
    Z3 | 1996-2002 | Convertible | 1.9, 2.8, M
    Z4 | 2003- | Convertible | 30i, M40i, M`,
  ),
  Buick: make(
    "US",
    "Summit White, Ebony Twilight/Metallic",
    `Regal | 1973-2020 | Coupe | T-Type, Grand National, GS
    Riviera | 1963-1999 | Coupe
    Roadmaster | 1936-1958 1991-1996 | Wagon`,
  ),
  Cadillac: make(
    "US",
    "Black Raven, Crystal White/Tri-coat",
    `CT5 | 2020- | Sedan | Luxury, V, V Blackwing
    CTS | 2003-2019 | Sedan | Luxury, V
    Eldorado | 1953-2002 | Coupe
    Escalade | 1999- | SUV`,
  ),
  Chevrolet: make(
    "US",
    "Torch Red, Hugger Orange, Arctic White, Riptide Blue/Metallic",
    `Bel Air | 1950-1981 | Sedan
    C10 | 1960-1987 | Truck | Custom Deluxe, Scottsdale, Silverado
    Camaro | 1967-2002 2010-2024 | Coupe | LT, SS, Z28, ZL1
    Chevelle | 1964-1977 | Coupe | Malibu, SS
    Colorado | 2004- | Truck | LT, Z71, ZR2
    Corvette | 1953-1982 1984- | Sports car | Stingray, Grand Sport, Z06, ZR1
    Cruze | 2011-2019 | Sedan
    Impala | 1958-1985 1994-2020 | Sedan | LT, SS
    Silverado | 1999- | Truck | WT, LT, Trail Boss, High Country`,
  ),
  Chrysler: make(
    "US",
    "Bright White, Velvet Red/Pearl",
    `300 | 2005-2023 | Sedan | Touring, S, C, SRT8
    Crossfire | 2004-2008 | Coupe
    Pacifica | 2017- | Van`,
  ),
  Daihatsu: make(
    "JP",
    "Pearl White/Pearl, Lemon Yellow",
    `Copen | 2002- | Kei car
    Hijet | 1960- | Kei truck
    Mira Gino | 1999-2009 | Kei car`,
  ),
  Datsun: make(
    "JP",
    "Safari Gold, Kilimanjaro White",
    `240Z | 1970-1973 | Sports car
    260Z | 1974-1978 | Sports car
    280Z | 1975-1978 | Sports car
    510 | 1968-1973 | Sedan
    620 | 1972-1979 | Truck`,
  ),
  Dodge: make(
    "US",
    "Plum Crazy/Pearl, Go Mango, TorRed, Sublime",
    `Challenger | 1970-1974 2008-2023 | Coupe | SXT, R/T, Scat Pack, SRT Hellcat
    Charger | 1966-1978 2006- | Sedan | SXT, R/T, Scat Pack, SRT Hellcat
    Dart | 1960-1976 2013-2016 | Sedan
    Durango | 1998- | SUV | GT, R/T, SRT
    Ram | 1981-2010 | Truck
    Viper | 1992-2017 | Sports car | RT/10, GTS, ACR`,
  ),
  Ferrari: make(
    "IT",
    "Rosso Corsa, Giallo Modena, Blu Tour de France/Metallic",
    `308 | 1975-1985 | Sports car | GTB, GTS
    360 | 1999-2005 | Sports car | Modena, Spider, Challenge Stradale
    458 | 2010-2015 | Sports car | Italia, Spider, Speciale
    F355 | 1994-1999 | Sports car
    F430 | 2005-2009 | Sports car`,
  ),
  Fiat: make(
    "IT",
    "Rosso Passione, Bianco Gelato",
    `124 Spider | 1966-1985 2017-2020 | Convertible | Classica, Lusso, Abarth
    500 | 1957-1975 2007- | Hatchback | Pop, Lounge, Abarth
    X1/9 | 1972-1989 | Sports car`,
  ),
  Ford: make(
    "US",
    "Grabber Blue, Oxford White, Race Red, Nitrous Blue/Quad-coat, Highland Green/Metallic",
    `Bronco | 1966-1996 2021- | SUV | Big Bend, Badlands, Wildtrak, Raptor
    Crown Victoria | 1992-2011 | Sedan | LX, Police Interceptor
    Escort | 1968-2003 | Hatchback
    F-150 | 1975- | Truck | XL, XLT, Lariat, Raptor, Lightning
    Fiesta | 1976-2023 | Hatchback | SE, ST
    Focus | 1998-2025 | Hatchback | SE, SVT, ST, RS
    GT | 2005-2006 2017-2022 | Sports car
    Maverick | 1970-1977 2022- | Truck
    Mustang | 1965- | Coupe | EcoBoost, GT, Mach 1, Shelby GT350, Shelby GT500, Dark Horse
    Ranger | 1983-2012 2019- | Truck | XL, XLT, Lariat, Raptor`,
  ),
  Genesis: make(
    "KR",
    "Uyuni White/Pearl, Makalu Grey/Matte",
    `G70 | 2019- | Sedan | 2.0T, 3.3T Sport
    G80 | 2017- | Sedan
    GV70 | 2022- | SUV`,
  ),
  GMC: make(
    "US",
    "Summit White, Cardinal Red",
    `Canyon | 2004- | Truck
    Sierra | 1988- | Truck | SLE, SLT, AT4, Denali
    Yukon | 1992- | SUV`,
  ),
  Holden: make(
    "AU",
    "Sting Red, Heron White, Phantom Black/Metallic",
    `Commodore | 1978-2020 | Sedan | SV6, SS
    Monaro | 1968-1977 2001-2006 | Coupe
    Ute | 2000-2017 | Truck | SV6, SS`,
  ),
  Honda: make(
    "JP",
    "Championship White, Milano Red, New Formula Red, Boost Blue/Pearl, Sonic Grey/Pearl",
    `Accord | 1976- | Sedan | LX, Sport, EX-L, Touring
    Beat | 1991-1996 | Kei car
    Civic | 1973- | Compact | DX, LX, EX, Sport, Si, Touring
    Civic Type R | 1997- | Hatchback | Limited Edition
    CR-V | 1997- | SUV | LX, Sport, Touring
    CRX | 1984-1991 | Hatchback | HF, Si, SiR
    Element | 2003-2011 | SUV
    Fit | 2001- | Hatchback | DX, LX, Sport
    Prelude | 1979-2001 | Coupe | Si, VTEC, Type SH
    S2000 | 2000-2009 | Convertible | CR`,
  ),
  Hyundai: make(
    "KR",
    "Performance Blue, Atlas White, Cyber Grey/Metallic",
    `Elantra | 1991- | Sedan | Preferred, N Line, N
    Genesis Coupe | 2010-2016 | Coupe | 2.0T, 3.8
    Ioniq 5 | 2022- | SUV | Preferred, N
    Kona | 2018- | SUV
    Tucson | 2005- | SUV
    Veloster | 2012-2022 | Hatchback | Turbo, N`,
  ),
  Infiniti: make(
    "JP",
    "Athens Blue/Metallic, Ivory/Pearl",
    `G35 | 2003-2008 | Coupe | Coupe, Sedan
    G37 | 2008-2013 | Coupe | Sport, IPL
    Q50 | 2014-2024 | Sedan | Luxe, Red Sport 400`,
  ),
  Jaguar: make(
    "GB",
    "British Racing Green, Firenze Red/Metallic",
    `E-Type | 1961-1974 | Sports car | Series 1, Series 2, Series 3
    F-Type | 2014-2024 | Sports car | S, R, SVR
    XJ | 1968-2019 | Sedan
    XK | 1997-2015 | Grand tourer`,
  ),
  Jeep: make(
    "US",
    "Firecracker Red, Sarge Green, Hydro Blue/Pearl",
    `Cherokee | 1974-2001 2014-2023 | SUV | Sport, Classic, Trailhawk
    Gladiator | 2020- | Truck | Sport, Mojave, Rubicon
    Grand Cherokee | 1993- | SUV | Laredo, Limited, SRT, Trackhawk
    Wrangler | 1987- | SUV | Sport, Sahara, Rubicon`,
  ),
  Kia: make(
    "KR",
    "Micro Blue/Pearl, HiChroma Red, Ceramic Silver",
    `EV6 | 2022- | SUV | GT-Line, GT
    Forte | 2010-2024 | Sedan
    Soul | 2010-2025 | Hatchback
    Stinger | 2018-2023 | Sedan | GT-Line, GT`,
  ),
  Lamborghini: make(
    "IT",
    "Verde Mantis/Pearl, Giallo Orion/Pearl, Arancio Borealis/Pearl",
    `Aventador | 2012-2022 | Sports car | S, SV, SVJ
    Countach | 1974-1990 | Sports car
    Gallardo | 2004-2014 | Sports car
    Huracán | 2015-2024 | Sports car | EVO, Performante, STO`,
  ),
  "Land Rover": make(
    "GB",
    "Coniston Green, Fuji White, Santorini Black/Metallic",
    `Defender | 1990-2016 2020- | SUV | 90, 110, 130
    Discovery | 1989- | SUV
    Range Rover | 1970- | SUV | HSE, Autobiography`,
  ),
  Lexus: make(
    "JP",
    "Ultrasonic Blue/Mica, Infrared, Atomic Silver/Metallic",
    `GS | 1993-2020 | Sedan | 300, 350, F
    GX | 2003- | SUV | 460, 470, 550
    IS | 1999- | Sedan | 250, 350, 500, F
    IS 300 | 2001- | Sedan | SportCross
    LC | 2018- | Grand tourer | 500, 500h
    LFA | 2011-2012 | Sports car
    LS | 1990- | Sedan | 400, 430, 460, 500
    RX | 1999- | SUV`,
  ),
  Lotus: make(
    "GB",
    "Racing Green, Solar Yellow",
    `Elise | 1996-2021 | Sports car
    Emira | 2023- | Sports car
    Esprit | 1976-2004 | Sports car
    Evora | 2010-2021 | Sports car | S, 400, GT`,
  ),
  Mazda: make(
    "JP",
    "Soul Red Crystal/Metallic, Classic Red, Mariner Blue, Machine Grey/Metallic",
    `CX-5 | 2013- | SUV | GX, GS, GT
    Mazda3 | 2004- | Compact | GX, GS, GT, Turbo, Mazdaspeed
    Mazda6 | 2003-2021 | Sedan
    MX-5 | 1990- | Convertible | GS, GS-P, GT, RF, Club, Mazdaspeed
    RX-7 | 1979-2002 | Sports car | GSL-SE, Turbo II, Touring, R1, Spirit R
    RX-8 | 2004-2012 | Sports car | GS, GT, R3`,
  ),
  McLaren: make(
    "GB",
    "Papaya Spark/Metallic, Volcano Red/Pearl",
    `570S | 2016-2021 | Sports car
    720S | 2018-2023 | Sports car
    Artura | 2023- | Sports car`,
  ),
  "Mercedes-Benz": make(
    "DE",
    "Obsidian Black/Metallic, Iridium Silver/Metallic, Polar White",
    `190E | 1983-1993 | Sedan | 2.3, 2.6, 2.3-16
    280 CE | 1972-1985 | Coupe
    AMG GT | 2015- | Sports car | S, C, R
    C-Class | 1994- | Sedan | C 300, C 43 AMG, C 63 AMG
    E-Class | 1994- | Sedan | E 350, E 55 AMG, E 63 AMG
    G-Class | 1979- | SUV | G 550, G 63 AMG
    S-Class | 1972- | Sedan
    SL | 1954- | Convertible
    SLK | 1997-2016 | Convertible`,
  ),
  Mini: make(
    "GB",
    "Chili Red, British Racing Green/Metallic, Pepper White",
    `Clubman | 2008-2024 | Wagon
    Cooper | 1961- | Hatchback | S, John Cooper Works
    Countryman | 2011- | SUV`,
  ),
  Mitsubishi: make(
    "JP",
    "Rally Red, Wicked White, Octane Blue/Pearl",
    `3000GT | 1991-1999 | Sports car | SL, VR-4
    Delica | 1968- | Van
    Eclipse | 1990-2012 | Coupe | GS, GS-T, GSX
    Lancer | 1973-2017 | Sedan | ES, GT, Ralliart
    Lancer Evolution | 1992-2016 | Sedan | GSR, RS, MR
    Pajero | 1982-2021 | SUV`,
  ),
  Nissan: make(
    "JP",
    "Bayside Blue/Metallic, Midnight Purple/Pearl, Sparkling Silver/Metallic, Super Black",
    `240SX | 1989-1998 | Coupe | SE, LE
    300ZX | 1984-2000 | Sports car | Twin Turbo
    350Z | 2003-2009 | Sports car | Touring, Track, Nismo
    370Z | 2009-2020 | Sports car | Sport, Nismo
    Altima | 1993- | Sedan
    Frontier | 1998- | Truck | SV, PRO-4X
    GT-R | 2009-2025 | Sports car | Premium, Track Edition, Nismo
    Sentra | 1982- | Sedan | SR, SE-R
    Silvia | 1975-2002 | Coupe | S13, S14, S15
    Skyline | 1957- | Coupe | GTS-T, GT-T, GT-R
    Z | 2023- | Sports car | Sport, Performance, Nismo`,
  ),
  Plymouth: make(
    "US",
    "In-Violet/Metallic, Lemon Twist",
    `Barracuda | 1964-1974 | Coupe
    Duster | 1970-1976 | Coupe
    Road Runner | 1968-1980 | Coupe`,
  ),
  Pontiac: make(
    "US",
    "Carousel Red, Starlight Black",
    `Fiero | 1984-1988 | Sports car
    Firebird | 1967-2002 | Coupe | Formula, Trans Am
    G8 | 2008-2009 | Sedan | GT, GXP
    GTO | 1964-1974 2004-2006 | Coupe | The Judge`,
  ),
  Porsche: make(
    "DE",
    "Guards Red, Racing Yellow, GT Silver/Metallic, Miami Blue, Agate Grey/Metallic",
    `718 Boxster | 2017-2025 | Convertible | S, GTS, Spyder
    718 Cayman | 2017-2025 | Sports car | S, GTS, GT4
    911 | 1964- | Sports car | Carrera, Carrera S, Carrera 4S, Targa, Turbo, GT3
    924 | 1976-1988 | Sports car
    944 | 1982-1991 | Sports car | S, S2, Turbo
    Boxster | 1997-2016 | Convertible | S, Spyder
    Cayenne | 2003- | SUV | S, GTS, Turbo
    Cayman | 2006-2016 | Sports car | S, R, GT4
    Macan | 2015- | SUV
    Taycan | 2020- | Sedan | 4S, GTS, Turbo S`,
  ),
  Ram: make(
    "US",
    "Flame Red, Granite Crystal/Metallic",
    `1500 | 2011- | Truck | Big Horn, Laramie, Rebel, TRX
    2500 | 2011- | Truck | Laramie, Power Wagon`,
  ),
  Saab: make(
    "SE",
    "Edwardian Grey/Metallic, Talladega Red",
    `9-3 | 1998-2012 | Sedan | Aero, Viggen
    9-5 | 1997-2012 | Sedan
    900 | 1978-1998 | Hatchback | S, Turbo, SPG`,
  ),
  Subaru: make(
    "JP",
    "World Rally Blue/Pearl, Crystal White/Pearl, Ice Silver/Metallic",
    `BRZ | 2013- | Coupe | Sport-tech, tS
    Crosstrek | 2013- | SUV
    Forester | 1998- | SUV | X, XT, Wilderness
    Impreza | 1993- | Compact | 2.5 RS, Sport, WRX Wagon
    Legacy | 1990-2025 | Sedan | GT, Spec B
    Outback | 1995- | Wagon | Touring, Limited, XT, Wilderness
    Vivio | 1992-1998 | Kei car | Bistro, RX-R
    WRX | 2002- | Sedan | Sport, Sport-tech, tS
    WRX STI | 2004-2021 | Sedan | Sport, Sport-tech, Type RA`,
  ),
  Suzuki: make(
    "JP",
    "Kinetic Yellow, Jungle Green",
    `Cappuccino | 1991-1998 | Kei car
    Grand Vitara | 1999-2013 | SUV
    Jimny | 1970- | SUV
    Swift | 1985- | Hatchback | GTi, Sport`,
  ),
  Tesla: make(
    "US",
    "Pearl White/Multi-coat, Deep Blue/Metallic, Ultra Red",
    `Model 3 | 2017- | Sedan | Standard Range, Long Range, Performance
    Model S | 2012- | Sedan | Long Range, Plaid
    Model X | 2016- | SUV | Long Range, Plaid
    Model Y | 2020- | SUV | Long Range, Performance
    Roadster | 2008-2012 | Sports car`,
  ),
  Toyota: make(
    "JP",
    "Super White, Renaissance Red, Voodoo Blue, Quicksand, Lunar Rock",
    `4Runner | 1984- | SUV | SR5, TRD Off-Road, TRD Pro, Limited
    86 | 2012-2020 | Coupe
    Camry | 1983- | Sedan | LE, SE, XSE, TRD
    Celica | 1971-2006 | Coupe | GT, GT-S, GT-Four
    Celica Supra | 1979-1986 | Coupe
    Corolla | 1966- | Compact | LE, SE, GT-S, XRS
    FJ Cruiser | 2007-2014 | SUV
    GR Corolla | 2023- | Hatchback | Core, Circuit, Morizo
    GR Supra | 2020- | Sports car | 2.0, 3.0, A91 Edition
    GR Yaris | 2020- | Hatchback
    GR86 | 2022- | Coupe | Premium
    Land Cruiser | 1951- | SUV
    MR2 | 1985-2007 | Sports car | Supercharged, Turbo, Spyder
    RAV4 | 1995- | SUV
    Supra | 1986-2002 2020- | Sports car | SZ, RZ, Turbo
    Tacoma | 1995- | Truck | SR5, TRD Sport, TRD Off-Road, TRD Pro
    Tundra | 2000- | Truck`,
  ),
  Volkswagen: make(
    "DE",
    "Tornado Red, Lapiz Blue/Metallic, Pure White, Deep Black/Pearl",
    `Beetle | 1946-2019 | Compact
    Corrado | 1989-1995 | Coupe | G60, VR6
    Golf | 1975- | Hatchback | Trendline, Highline, TDI, GTI
    Golf R | 2010- | Hatchback
    GTI | 1976- | Hatchback | 16V, Autobahn, Performance
    Jetta | 1980- | Sedan | TDI, GLI
    Scirocco | 1974-1992 2008-2017 | Coupe
    Type 2 | 1950-1979 | Van`,
  ),
  Volvo: make(
    "SE",
    "Rebel Blue, Cream Yellow, Ice White",
    `1800E | 1970-1972 | Coupe
    240 | 1975-1993 | Wagon | DL, GL, Turbo, Wagon
    850 | 1992-1997 | Wagon | GLT, T-5R, R
    C30 | 2007-2013 | Hatchback
    V60 | 2011- | Wagon | T6, Polestar
    V70 | 1997-2016 | Wagon | 2.5T, T5, R
    XC90 | 2003- | SUV`,
  ),
};
