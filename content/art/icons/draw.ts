/** Colours and frames the one-colour drawings of the icon set. */
import { readFileSync } from 'node:fs';
import { createRequire } from 'node:module';
import { cabinets, frames, MEDALS } from './dress';
import { BUFFS, NAVIGATION, SKILLS } from './list';
import { THINGS, type Thing } from './things';

/**
 * The set is read synchronously, once, when this module loads. Resolving it with a require made
 * from this module's address finds the package by Node's own rules, whatever the working directory
 * is.
 */
const set = JSON.parse(
  readFileSync(createRequire(import.meta.url).resolve('@iconify-json/game-icons/icons.json'), 'utf8'),
) as { icons: Record<string, { body: string }>; aliases?: Record<string, { parent: string }> };

/**
 * Looks for the name among the drawings first and then follows an alias for one step only. An
 * alias whose parent is itself just an alias ends in the error below.
 */
function body(name: string): string {
  const i = set.icons[name] ?? set.icons[set.aliases?.[name]?.parent ?? ''];
  // Stops the run with the name in the message, so a misspelt drawing can't end as an empty icon.
  // As `icons` is a generator, the error shows only when its caller reaches that icon.
  if (!i) throw new Error(`the icon set has no "${name}"`);
  return i.body;
}

/** Colours of the frames by quality: none, white, green, blue, purple, orange, red, gold. */
const FRAMES = ['#5a6884', '#a8b4c8', '#4ac878', '#3a9af4', '#b05af4', '#ff9a2a', '#ff4a5a', '#ffd23a'];

/**
 * Blends channel by channel: t = 0 gives a, t = 1 gives b. Both must be written with six hex
 * digits, because the channels are cut out at places 1, 3 and 5; "#fff" would give NaN. For
 * example #2fb86a with 0.4 of white becomes 130, 212, 166, which is #82d4a6. The padding keeps
 * channels below 16 two digits long.
 */
const mix = (a: string, b: string, t: number): string =>
  '#' +
  [1, 3, 5]
    .map((i) =>
      Math.round(parseInt(a.slice(i, i + 2), 16) * (1 - t) + parseInt(b.slice(i, i + 2), 16) * t)
        .toString(16)
        .padStart(2, '0'),
    )
    .join('');

/** The drawing itself: lit from above, with a dark rim and a soft shadow. `box` is its side in the 128 square. */
function figure(name: string, colour: string, box: number, dark = '#150c22'): string {
  // Drawings are treated as 512 units wide and centred in the square: a box of 108 gives a scale
  // of about 0.211 and a margin of 10.
  const s = box / 512,
    o = (128 - box) / 2;
  const b = body(name);
  // The same shapes are painted four times below, each time with another paint in place of
  // currentColor.
  const fill = (c: string): string => b.replace(/currentColor/g, c);
  // Later layers cover earlier ones: blurred shadow, wide dark stroke, thin half-dark stroke, then
  // the lit shape. Stroke widths, blur and the shadow's drop of 16 are in the drawing's 512 units
  // and shrink with the box, so 38 comes to about 8 at box 108. The ids "f" and "sh" are fixed, so
  // one SVG should hold only one figure.
  return `<defs><linearGradient id="f" x1="0" y1="0" x2="0" y2="1"><stop offset="0" stop-color="${mix(colour, '#ffffff', 0.78)}"/><stop offset=".45" stop-color="${mix(colour, '#ffffff', 0.3)}"/><stop offset="1" stop-color="${mix(colour, dark, 0.28)}"/></linearGradient>
    <filter id="sh" x="-.2" y="-.2" width="1.4" height="1.4"><feGaussianBlur stdDeviation="14"/></filter></defs>
    <g transform="translate(${o} ${o}) scale(${s})">
      <g transform="translate(0 16)" opacity=".6" filter="url(#sh)">${fill('#000')}</g>
      <g stroke="${dark}" stroke-width="38" stroke-linejoin="round">${fill(dark)}</g>
      <g stroke="${mix(colour, dark, 0.5)}" stroke-width="10" stroke-linejoin="round">${fill(mix(colour, dark, 0.5))}</g>
      ${fill('url(#f)')}
    </g>`;
}

const wrap = (inner: string): string =>
  `<svg xmlns="http://www.w3.org/2000/svg" width="128" height="128" viewBox="0 0 128 128">${inner}</svg>`;

/**
 * Returns bare markup without an svg element, so that a figure can be laid over it before `wrap`
 * closes both in.
 */
function frame(q: string): string {
  return `<defs><radialGradient id="bg" cx=".5" cy=".38" r=".78"><stop offset="0" stop-color="${mix(q, '#ffffff', 0.1)}"/><stop offset=".55" stop-color="${mix(q, '#160e2a', 0.55)}"/><stop offset="1" stop-color="${mix(q, '#0c0818', 0.85)}"/></radialGradient>
    <linearGradient id="rim" x1="0" y1="0" x2="0" y2="1"><stop offset="0" stop-color="${mix(q, '#ffffff', 0.72)}"/><stop offset=".5" stop-color="${q}"/><stop offset="1" stop-color="${mix(q, '#12081e', 0.55)}"/></linearGradient></defs>
    <path d="M18 3 H110 L125 18 V110 L110 125 H18 L3 110 V18 Z" fill="#0a0714"/><path d="M19 5 H109 L123 19 V109 L109 123 H19 L5 109 V19 Z" fill="url(#rim)"/>
    <path d="M21 11 H107 L117 21 V107 L107 117 H21 L11 107 V21 Z" fill="#0a0714"/><path d="M22 13 H106 L115 22 V106 L106 115 H22 L13 106 V22 Z" fill="url(#bg)"/>
    <path d="M22 13 H106 L115 22 V50 Q64 66 13 50 V22 Z" fill="#fff" opacity=".1"/>
    <path d="M5 34 V19 L19 5 H34 L28 11 H21 L11 21 V28 Z M123 94 V109 L109 123 H94 L100 117 H107 L117 107 V100 Z" fill="${mix(q, '#ffffff', 0.6)}"/>`;
}

/** The light behind the head of a tool-tip: it falls from above and from the item's side. */
function banner(q: string): string {
  const light = mix(q, '#ffffff', 0.25);
  // Unlike `frame` this is a complete SVG with its own size, so it must not go through `wrap`.
  return `<svg xmlns="http://www.w3.org/2000/svg" width="508" height="138" viewBox="0 0 508 138">
    <defs><linearGradient id="fall" x1="0" y1="0" x2="0" y2="1"><stop offset="0" stop-color="${q}" stop-opacity=".5"/><stop offset="1" stop-color="${q}" stop-opacity=".06"/></linearGradient>
    <radialGradient id="side" cx=".13" cy=".5" r=".5"><stop offset="0" stop-color="${light}" stop-opacity=".5"/><stop offset="1" stop-color="${light}" stop-opacity="0"/></radialGradient>
    <linearGradient id="line" x1="0" y1="0" x2="1" y2="0"><stop offset="0" stop-color="${light}"/><stop offset="1" stop-color="${light}" stop-opacity="0"/></linearGradient></defs>
    <path d="M13 0 H508 V138 H0 V13 Z" fill="url(#fall)"/><path d="M13 0 H508 V138 H0 V13 Z" fill="url(#side)"/>
    <path d="M330 0 H400 L322 138 H252 Z M424 0 H446 L368 138 H346 Z" fill="${light}" opacity=".08"/>
    <path d="M0 135 H508 V138 H0 Z" fill="url(#line)"/></svg>`;
}

/**
 * The first matching row wins and a pattern may match anywhere in the name, so the order matters:
 * "whirlwind" turns blue through "wind" before the last row can claim it through "whirl".
 */
const ELEMENT: [RegExp, string][] = [
  [/fire|flame|meteor|rocket|grenade|overload|fury|smash/, '#ff6a2a'],
  [/frost|blizzard|water|wind/, '#3ab0ff'],
  [/light|chain|laser|charge|shot|snipe/, '#f4c02a'],
  [/heal|regrow|thorn|poison|acid|trap|repair/, '#3ac86a'],
  [/holy|bless|wings|revive|star|shield|barrier|reflect|armour|taunt/, '#f0a83a'],
  [/mind|terror|charm|sleep|curse|summon|time|gravity|void|clone/, '#a04af0'],
  [/drain|blood|death|bite|rend|cleave|whirl/, '#e03a4a'],
];

/** Chests and gifts, each worth more than the one before. */
const CHESTS = ['#8ad06a', '#5ab4ff', '#b98aff', '#ffb04a', '#ff6a62', '#ffd84a'];

/** A drawing on a coined disc with a milled edge. */
function medal([drawing, colour]: Thing): string {
  // 24 teeth at 15 degrees close the circle. Each reaches from radius 61 in to 51, but the disc of
  // radius 56 drawn afterwards hides all but the outer 5.
  const edge = Array.from(
    { length: 24 },
    (_, i) => `<rect x="61" y="3" width="6" height="10" rx="2" transform="rotate(${i * 15} 64 64)"/>`,
  );
  const rim = `<g fill="${mix(colour, '#ffffff', 0.35)}">${edge.join('')}</g><circle cx="64" cy="64" r="56" fill="#0c0a1c"/><circle cx="64" cy="64" r="53" fill="${mix(colour, '#ffffff', 0.45)}"/>`;
  return wrap(
    `${rim}<circle cx="64" cy="64" r="46" fill="${mix(colour, '#140c28', 0.35)}"/>${figure(drawing, mix(colour, '#ffffff', 0.55), 70)}`,
  );
}

/** All icons as SVG: address without its ending, drawing, side in dots. */
export function* icons(): Generator<[address: string, svg: string, side: number]> {
  for (const [i, colour] of FRAMES.entries()) yield [`module/Common/itemColor/color_${i}`, wrap(frame(colour)), 112];
  // Index 0, the colour for no quality, gets no banner.
  for (const [i, colour] of FRAMES.entries()) if (i) yield [`module/Common/tooltip/color_${i}`, banner(colour), 508];
  for (const [name, [drawing, colour]] of Object.entries(THINGS)) {
    yield [`icon/item/${name}`, wrap(figure(drawing, colour, 108)), 104];
  }
  for (const [name, drawing] of Object.entries(SKILLS)) {
    const c = ELEMENT.find(([r]) => r.test(name))?.[1] ?? '#5a8af0';
    // The frame comes first so that the figure lies on top of it.
    yield [`icon/skill/${name}`, wrap(frame(c) + figure(drawing, mix(c, '#ffffff', 0.45), 88)), 104];
  }
  for (const [name, [drawing, kind]] of Object.entries(BUFFS)) {
    const c = kind === 'good' ? '#2fb86a' : '#d83a4a';
    const disc = `<circle cx="64" cy="64" r="61" fill="#0a0714"/><circle cx="64" cy="64" r="57" fill="${mix(c, '#ffffff', 0.4)}"/><circle cx="64" cy="64" r="50" fill="${mix(c, '#120a20', 0.5)}"/>`;
    yield [`icon/buff/${name}`, wrap(disc + figure(drawing, mix(c, '#ffffff', 0.65), 74)), 48];
  }
  for (const [name, thing] of Object.entries(MEDALS)) yield [`icon/dress/4/${name}`, medal(thing), 112];
  for (const [i, thing] of cabinets.entries()) yield [`icon/dress/medal_level/${i + 1}`, medal(thing), 128];
  // The written return type keeps the result a tuple, which the generator's type asks for.
  const chest = (name: string, drawing: string, colour: string): [string, string, number] => [
    `icon/chest/${name}`,
    wrap(figure(drawing, colour, 112)),
    120,
  ];
  // Closed and open chests exist for the first four colours only, gifts for all six.
  for (const [i, c] of CHESTS.entries()) {
    if (i < 4) yield chest(`close${i + 1}`, 'locked-chest', c);
    if (i < 4) yield chest(`open${i + 1}`, 'open-treasure-chest', c);
    yield chest(`gift${i + 1}`, 'present', c);
  }
  // These arrive as finished SVGs on a 160 square and need no `wrap`.
  for (const [name, svg] of frames()) yield [`icon/dress/2/${name}`, svg, 160];
  for (const [name, drawing] of Object.entries(NAVIGATION)) {
    yield [`icon/navigation/${name}`, wrap(figure(drawing, '#cfe4ff', 108, '#141c38')), 80];
  }
}
