// The staff seal: ten lobes and the monogram, in three finishes.

const CENTRE = { x: 627, y: 632 };
const TIP = 418;
const VALLEY = 378;
const POINTS = 160;

/** The first point is repeated at the end, which closes the outline. */
function seal(scale: number) {
  const points = Array.from({ length: POINTS + 1 }, (_, n) => {
    const angle = (n / POINTS) * 2 * Math.PI;
    const radius = scale * (VALLEY + (TIP - VALLEY) * Math.abs(Math.cos(5 * angle)));
    const x = CENTRE.x + radius * Math.sin(angle);
    const y = CENTRE.y - radius * Math.cos(angle);
    return `${x.toFixed(1)} ${y.toFixed(1)}`;
  });
  return `M${points.join("L")}Z`;
}

const OUTLINE = seal(1);
const KEYLINE = seal(0.97);
const MONOGRAM =
  "M54 45L283 45L276 113L148 265L330 265L304 45L386 45L416 239L495 45L577 45L455 339L17 339L24 268L167 119L46 119Z";

const FINISHES = {
  black: {
    body: ["#4a4f58", "#16181c", "#020203"],
    highlight: 0.42,
    edge: "",
    keyline: "rgba(255,255,255,.28)",
    shadow: "rgba(0,0,0,.55)",
    monogram: ["#ffffff", "#c9ced6"],
  },
  white: {
    body: ["#ffffff", "#eef0f4", "#c3c8d1"],
    highlight: 0.7,
    edge: ` stroke="rgba(11,12,15,.22)" stroke-width="10"`,
    keyline: "rgba(255,255,255,.95)",
    shadow: "rgba(255,255,255,.6)",
    monogram: ["#0b0c0f", "#2a2d33"],
  },
  orange: {
    body: ["#ffa266", "#ff6b1a", "#c4430a"],
    highlight: 0.5,
    edge: "",
    keyline: "rgba(255,255,255,.45)",
    shadow: "rgba(120,35,0,.5)",
    monogram: ["#ffffff", "#ffe2cf"],
  },
};

export type StaffBadgeFinish = keyof typeof FINISHES;

export const BADGE_LABEL = ` role="img" aria-label="Zentrova staff"`;

const stop = (offset: number, color: string | undefined) => `<stop offset="${offset}" stop-color="${color}"/>`;
const light = (offset: number, opacity: number) =>
  `<stop offset="${offset}" stop-color="#ffffff" stop-opacity="${opacity}"/>`;

function draw(name: StaffBadgeFinish) {
  const { body, highlight, edge, keyline, shadow, monogram } = FINISHES[name];
  return [
    `<svg xmlns="http://www.w3.org/2000/svg" viewBox="207 212 840 840"${BADGE_LABEL}><defs>`,
    `<linearGradient id="${name}b" x1="0" y1="0" x2="0.35" y2="1">`,
    `${stop(0, body[0])}${stop(0.55, body[1])}${stop(1, body[2])}</linearGradient>`,
    `<linearGradient id="${name}h" x1="0" y1="0" x2="0" y2="1">${light(0, highlight)}${light(1, 0)}</linearGradient>`,
    `<linearGradient id="${name}t" x1="0" y1="0" x2="0" y2="1">${stop(0, monogram[0])}${stop(1, monogram[1])}</linearGradient>`,
    `<clipPath id="${name}c"><path d="${OUTLINE}"/></clipPath></defs>`,
    `<path d="${OUTLINE}" fill="url(#${name}b)"${edge}/>`,
    `<ellipse cx="560" cy="330" rx="470" ry="250" fill="url(#${name}h)" clip-path="url(#${name}c)"/>`,
    `<path d="${KEYLINE}" fill="none" stroke="${keyline}" stroke-width="8"/>`,
    `<path transform="translate(330 449)" d="${MONOGRAM}" fill="${shadow}" fill-rule="evenodd"/>`,
    `<path transform="translate(330 440)" d="${MONOGRAM}" fill="url(#${name}t)" fill-rule="evenodd"/></svg>`,
  ].join("");
}

export const STAFF_BADGE_SVG: Readonly<Record<StaffBadgeFinish, string>> = {
  black: draw("black"),
  white: draw("white"),
  orange: draw("orange"),
};
