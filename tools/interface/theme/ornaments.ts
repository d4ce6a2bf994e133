/** Pictures that set a scene: lights, platforms, frames, medals, bubbles. White ones take any colour from a panel. */
import { blur, cut, glass, grad, type Skin, skin, soft } from './shapes';

/** Light that fades to nothing on all sides. */
const radial = (stops: string[]): string =>
  `<radialGradient id="g">${stops
    .map((stop, i) => {
      const [colour, alpha] = stop.split('/');
      return `<stop offset="${i / (stops.length - 1)}" stop-color="${colour}" stop-opacity="${alpha}"/>`;
    })
    .join('')}</radialGradient>`;

/**
 * Each ray is a triangle with its tip at 100,100, so the picture that takes them has to be 200 by
 * 200 for the rays to start from its middle. The bases lie at y -40, 140 away from the tip, which
 * puts the straight ends outside the nearest side. `rays` asks for 16, one every 22.5 degrees. An
 * even count keeps wide and narrow rays alternating all the way round; an odd one would set two
 * wide rays side by side.
 */
const wedges = (count: number, width: number): string =>
  Array.from({ length: count }, (_, i) => {
    // Half the base of a ray. With a width of 15, even rays get 15 to either side and odd ones 15
    // * 0.55 = 8.25, so the bases are 30 and 16.5 wide.
    const half = width * (i % 2 ? 0.55 : 1);
    // Every ray is drawn pointing up and then turned about its tip: the first is M100 100L85
    // -40H115Z, and the fifth of 16 is the same path turned by 90 degrees, pointing right.
    return `<path d="M100 100L${100 - half} -40H${100 + half}Z" transform="rotate(${(i * 360) / count} 100 100)"/>`;
  }).join('');

/** A coin on a ribbon; the place is written on it. */
const medal = (light: string, body: string, shade: string, ribbon: string): Skin =>
  skin(
    56,
    64,
    undefined,
    `<defs>${grad('f', [light, body, shade])}${grad('i', [shade, body])}</defs>
    <path d="M12 34L6 60L17 55L24 63L28 40ZM44 34L50 60L39 55L32 63L28 40Z" fill="${ribbon}" stroke="#081026" stroke-width="2" stroke-linejoin="round"/>
    <circle cx="28" cy="25" r="24" fill="#081026"/><circle cx="28" cy="25" r="22" fill="url(#f)"/><circle cx="28" cy="25" r="16.5" fill="url(#i)" stroke="${light}" stroke-width="1.2"/><path d="M12 17A18 18 0 0 1 36 8" fill="none" stroke="#fff" stroke-width="2.4" stroke-linecap="round" opacity=".8"/>`,
  );

/** A speech bubble whose tail points to the side of the speaker. */
const bubble = (top: string, bottom: string, rim: string, isMine: boolean): Skin => {
  // The outline below is drawn with its tail on the left. This turn sends x to 72 - x, so the tip
  // of the tail moves from 2 to 70. The 72 has to stay equal to the width given to skin, or the
  // mirrored bubble slides out of its picture.
  const turn = isMine ? 'transform="translate(72,0) scale(-1,1)"' : '';
  // Margins run left, top, right, bottom. The side with the tail takes 26 instead of 16, which
  // holds the tail and the round corner behind it, and the 32 at the top reaches below the tail's
  // end at y 30. So stretching the middle leaves the tail in shape, and mirroring the path has to
  // swap the two side margins as well.
  return skin(
    72,
    56,
    isMine ? [16, 32, 26, 16] : [26, 32, 16, 16],
    `<defs>${grad('f', [top, bottom])}</defs><path ${turn} d="M22 2H60Q70 2 70 12V44Q70 54 60 54H22Q12 54 12 44V30L2 21L12 18V12Q12 2 22 2Z" fill="url(#f)" stroke="${rim}" stroke-width="1.6" stroke-linejoin="round"/>`,
  );
};

/**
 * A point on a circle as path text, with degrees counted clockwise from the top: 98, 151, 75 gives
 * "98.0 76.0" at 0 degrees and "173.0 151.0" at 90. It carries no path command, so that star and
 * facet can put M or L before it.
 */
const around = (x: number, y: number, r: number, degrees: number): string => {
  const angle = (degrees * Math.PI) / 180;
  // Sine goes with x and minus cosine with y because y grows downwards in SVG; this puts 0 degrees
  // at the top.
  return `${(x + Math.sin(angle) * r).toFixed(1)} ${(y - Math.cos(angle) * r).toFixed(1)}`;
};
/**
 * Walks round the centre in steps of 180 / points degrees, taking the far and the near radius by
 * turns: with four points, tips at 0, 90, 180 and 270 and notches at 45, 135, 225 and 315. facet
 * relies on this, as its notch lies 45 degrees after the tip; it fits stars of four points only,
 * and only with the same centre and radii.
 */
const star = (x: number, y: number, far: number, near: number, points = 4): string =>
  `M${Array.from({ length: points * 2 }, (_, i) => around(x, y, i % 2 ? near : far, (i * 180) / points)).join('L')}Z`;
/** The half of a star's point that lies in the shade. */
const facet = (x: number, y: number, far: number, near: number, turn: number): string =>
  `M${x} ${y}L${around(x, y, far, turn)}L${around(x, y, near, turn + 45)}Z`;
/** The small stars on the back of a card: place and size. */
const SKY = [42, 260].flatMap((y) => {
  // 1 for the upper row at 42 and -1 for the lower one at 260. Both lie 109 from the card's middle
  // at 151, so one formula draws the two rows as mirror images.
  const inwards = Math.sign(151 - y);
  // Five stars in each row: a large one in the middle, then one of 8 and one of 5 on either side.
  // The outer ones move 4 away from the card's middle and the inner ones 12 towards it: the upper
  // row has them at y 38 and 54, the lower one at 264 and 248.
  return [
    [98, y, 17],
    ...[-1, 1].flatMap((side) => [
      [98 + side * 60, y - inwards * 4, 8],
      [98 + side * 36, y + inwards * 12, 5],
    ]),
  ];
}) as [x: number, y: number, size: number][];

/**
 * Each entry is an SVG of its own, so ids such as f, g and b may return in every entry but have to
 * be unique within one. Stops given to radial need their opacity written out, since it has no
 * default as grad has. In `cardback` all rings and large stars share the centre 98,151, half of
 * its size. Its dashed ring has a circumference of about 339.3, which takes the dash and gap of
 * 7.07 almost exactly 48 times; another radius needs another gap, or a seam shows.
 */
export const ornaments: Record<string, Skin> = {
  // lights
  halo: soft(
    96,
    96,
    undefined,
    `<defs>${radial(['#fff/.95', '#fff/.55', '#fff/.2', '#fff/.05', '#fff/0'])}</defs><rect width="96" height="96" fill="url(#g)"/>`,
  ),
  rays: soft(
    200,
    200,
    undefined,
    `<defs>${radial(['#fff/.9', '#fff/.5', '#fff/.16', '#fff/0'])}<mask id="m"><rect width="200" height="200" fill="url(#g)"/></mask>${blur('b', 1.2)}</defs><g mask="url(#m)"><g fill="#fff" filter="url(#b)">${wedges(16, 15)}</g></g>`,
  ),
  // its sides keep their width: stretched, they would fade
  veil: soft(
    8,
    120,
    [3, 0, 3, 0],
    `<defs>${grad('f', ['#070d20/0', '#070d20/.9/.16', '#070d20/.9/.84', '#070d20/0'])}</defs><rect width="8" height="120" fill="url(#f)"/>`,
  ),
  platform: skin(
    240,
    84,
    undefined,
    `<defs>${grad('s', ['#4f7fd6', '#152750'])}${grad('t', ['#16264d', '#35528f'])}${radial(['#8fe4ff/.9', '#3ed8ff/.4', '#3ed8ff/0'])}${blur('b', 3)}</defs>
    <ellipse cx="120" cy="46" rx="117" ry="36" fill="#000" opacity=".5" filter="url(#b)"/><path d="M6 36V44A114 34 0 0 0 234 44V36Z" fill="url(#s)" stroke="#081026" stroke-width="1.5"/>
    <ellipse cx="120" cy="36" rx="114" ry="33" fill="url(#t)" stroke="#bfe6ff" stroke-width="2"/><ellipse cx="120" cy="36" rx="92" ry="25" fill="none" stroke="#3ed8ff" stroke-width="2.4" opacity=".85"/><ellipse cx="120" cy="36" rx="66" ry="17" fill="none" stroke="#8fc4ff" stroke-width="1" opacity=".6"/>
    <ellipse cx="120" cy="36" rx="90" ry="24" fill="url(#g)"/><path d="M20 52A114 34 0 0 0 220 52" fill="none" stroke="#ffd76a" stroke-width="2.2" opacity=".9"/>`,
  ),

  // frames and grounds to be coloured
  frame: skin(
    64,
    64,
    [20, 20, 20, 20],
    `<path d="${cut(2, 2, 60, 60, 12)}" fill="none" stroke="#fff" stroke-width="2.6"/><path d="${cut(5.5, 5.5, 53, 53, 10.5)}" fill="none" stroke="#fff" stroke-opacity=".28" stroke-width="1.2"/><path d="M2 30V14L14 2H30M62 34V50L50 62H34" fill="none" stroke="#fff" stroke-width="4.5"/>`,
  ),
  photo: skin(
    64,
    64,
    [22, 22, 22, 22],
    `<rect x="2" y="2" width="60" height="60" fill="none" stroke="#081026" stroke-width="4"/><rect x="2" y="2" width="60" height="60" fill="none" stroke="#fff" stroke-width="2"/><path d="M2 20V2H20M44 2H62V20M62 44V62H44M20 62H2V44" fill="none" stroke="#081026" stroke-width="7"/><path d="M2 20V2H20M44 2H62V20M62 44V62H44M20 62H2V44" fill="none" stroke="#fff" stroke-width="4"/>`,
  ),
  card: skin(
    64,
    64,
    [18, 18, 18, 18],
    `<defs>${grad('f', ['#fff', '#9a9aa8/1/.55', '#5c5c6e'])}</defs><path d="${cut(1, 1, 62, 62, 12)}" fill="url(#f)"/><path d="${cut(2, 2, 60, 60, 11.5)}" fill="none" stroke="#fff" stroke-opacity=".75" stroke-width="1.5"/>`,
  ),
  bar_white: skin(
    40,
    18,
    [12, 6, 12, 6],
    `<defs>${grad('f', ['#fff', '#dcdcdc', '#8e8e8e'])}</defs><path d="${cut(3, 3, 34, 12, 5)}" fill="url(#f)"/>`,
  ),
  disc: skin(
    64,
    64,
    undefined,
    `<defs>${grad('f', ['#33559c', '#0f1c3e'])}${blur('b', 2)}</defs><circle cx="32" cy="34" r="28" fill="#000" opacity=".5" filter="url(#b)"/><circle cx="32" cy="31" r="28" fill="url(#f)" stroke="#081026" stroke-width="3"/><circle cx="32" cy="31" r="27" fill="none" stroke="#bfe0ff" stroke-width="1.8"/><path d="M11 21A23.5 23.5 0 0 1 53 21" fill="none" stroke="#fff" stroke-opacity=".35" stroke-width="3" stroke-linecap="round"/>`,
  ),
  cell_gold: glass(64, 64, 10, '#6b4a1edd', '#2c2140ee', '#ffd76a'),

  // marks
  medal1: medal('#fff6cc', '#ffc83e', '#c8741a', '#e0403c'),
  medal2: medal('#ffffff', '#c4d4ee', '#6f86b0', '#3f7fe0'),
  medal3: medal('#ffe6cc', '#e09a5c', '#8e4e20', '#3aa05a'),

  // the back of a hero's card: a compass before the night sky
  cardback: skin(
    196,
    302,
    undefined,
    `<defs>${grad('o', ['#fff0b0', '#e8a032', '#a85f1a', '#ffd76a'])}${grad('f', ['#2f4fb0', '#182a6c', '#0d1538'])}${radial(['#8ac8ff/.75', '#4a78e8/.3', '#4a78e8/0'])}${blur('b', 3)}</defs>
    <path d="${cut(1, 1, 194, 300, 14)}" fill="url(#o)" stroke="#081026" stroke-width="2"/><path d="${cut(7, 7, 182, 288, 11)}" fill="url(#f)" stroke="#081026" stroke-width="2"/>
    <g stroke="#7aa4f0" stroke-opacity=".25" stroke-width="1.5">${[-34, -11, 11, 34, 146, 169, 191, 214].map((turn) => `<path d="M98 80V22" transform="rotate(${turn} 98 151)"/>`).join('')}</g>
    <circle cx="98" cy="151" r="82" fill="url(#g)"/><path d="${cut(14, 14, 168, 274, 20)}" fill="none" stroke="url(#o)" stroke-width="2"/>
    <g fill="none" stroke="url(#o)"><circle cx="98" cy="151" r="62" stroke-width="4"/><circle cx="98" cy="151" r="54" stroke-width="1.5" stroke-dasharray="2 5.07"/></g>
    <path d="${star(98, 151, 50, 12, 8)}" fill="#5a9cff" stroke="#081026" stroke-width="1.5"/><path d="${star(98, 151, 77, 16)}" fill="#ffd76a" opacity=".7" filter="url(#b)"/>
    <path d="${star(98, 151, 75, 15)}" fill="#ffe28a" stroke="#5a2c08" stroke-width="1.5"/><path d="${[0, 90, 180, 270].map((turn) => facet(98, 151, 75, 15, turn)).join('')}" fill="#d8841e"/><circle cx="98" cy="151" r="8" fill="#fffbe6" stroke="#b8701c" stroke-width="2"/>
    <path d="${SKY.map(([x, y, r]) => star(x, y, r, r / 4)).join('')}" fill="#ffe9a8"/>`,
  ),

  // talk
  bubble: bubble('#2c4684', '#1b2d59', '#6f9be8', false),
  bubble_mine: bubble('#1f5f49', '#10382e', '#8fe0a8', true),
  packet: skin(
    96,
    118,
    undefined,
    `<defs>${grad('f', ['#ff6a52', '#c81e32'])}${grad('t', ['#ff8a66', '#e0303a'])}${grad('c', ['#fff6cc', '#ffc83e', '#e08a1c'])}</defs><rect x="3" y="3" width="90" height="112" rx="10" fill="url(#f)" stroke="#4d0c1a" stroke-width="2.5"/><path d="M4 13Q4 4 13 4H83Q92 4 92 13V44Q48 74 4 44Z" fill="url(#t)" stroke="#ffd76a" stroke-width="2"/><circle cx="48" cy="58" r="18" fill="url(#c)" stroke="#7a3a06" stroke-width="2"/><rect x="41" y="51" width="14" height="14" fill="none" stroke="#8a3d00" stroke-width="3"/>`,
  ),
};
