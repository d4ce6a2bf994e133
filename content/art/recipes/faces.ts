/** Faces of light on the glass of the lamp robot's head, drawn on a square of 280. */
const INK = '#5a2c10';
const line = (d: string, w = 9, c = INK): string =>
  `<path d="${d}" fill="none" stroke="${c}" stroke-width="${w}" stroke-linecap="round" stroke-linejoin="round"/>`;
/**
 * Draws a part once for each eye, 34 to either side of the middle at 140. `side` is -1 on the left
 * and 1 on the right, for parts that must be mirrored; those that ignore it come out alike.
 */
const both = (draw: (x: number, side: number) => string): string => draw(106, -1) + draw(174, 1);
/**
 * The glint sits up and to the right in both eyes, as light from one side would. `dx` moves both
 * eyes the same way, so 10 puts them at 116 and 184, a look aside.
 */
const dot = (r = 13, y = 122, dx = 0): string =>
  both(
    (x) =>
      `<ellipse cx="${x + dx}" cy="${y}" rx="${r}" ry="${r * 1.25}" fill="${INK}"/><circle cx="${x + dx + r * 0.3}" cy="${y - r * 0.5}" r="${r * 0.36}" fill="#fff"/>`,
  );
/**
 * In SVG, y grows downward, so a negative control point arches the line up. A curve reaches half
 * its control's height, here 10, while the shut eye below sags 6.5.
 */
const happy = both((x) => line(`M${x - 14} 124 q14 -20 28 0`));
const shut = both((x) => line(`M${x - 14} 118 q14 13 28 0`));
/**
 * Drawn around its own zero point, so scaling leaves it where it was put. The outline grows with
 * it: at 3.4 it is about 8 wide.
 */
const heart = (x: number, y: number, s: number): string =>
  `<path transform="translate(${x} ${y}) scale(${s})" d="M0 9 C-16 -4 -9 -15 0 -6 C9 -15 16 -4 0 9 Z" fill="#ff3f6a" stroke="#7a1030" stroke-width="2.4"/>`;
const tear = (x: number, y: number, s: number): string =>
  `<path transform="translate(${x} ${y}) scale(${s})" d="M0 -14 Q12 6 0 12 Q-12 6 0 -14 Z" fill="#5ac8ff" stroke="#1c5aa8" stroke-width="2"/>`;
/**
 * Uses the side and not the eye's x, so the cheeks lie at 84 and 196, further out than the eyes.
 */
const blush = (c = '#ff8a6a', r = 15): string =>
  both((_, side) => `<ellipse cx="${140 + side * 56}" cy="146" rx="${r}" ry="${r * 0.6}" fill="${c}" opacity=".6"/>`);
/**
 * `inner` is the height of the ends near the nose: on the left, the brow runs from x = 122 to 90.
 * A larger `inner` lowers those ends and looks angry, as 114 and 98 do; a smaller one, such as 96
 * and 108, looks sad.
 */
const brows = (inner: number, outer: number): string =>
  both((x, side) => line(`M${x - side * 16} ${inner} L${x + side * 16} ${outer}`));
const smile = line('M122 150 q18 16 36 0', 7);
const frown = line('M122 164 q18 -16 36 0', 7);
const grin =
  '<path d="M112 140 Q140 150 168 140 Q162 174 140 174 Q118 174 112 140 Z" fill="#7a1a20" stroke="#5a2c10" stroke-width="5"/><path d="M124 164 q16 -10 32 0 q-6 9 -16 9 q-10 0 -16 -9 Z" fill="#ff7a7a"/>';
const round = `<ellipse cx="140" cy="160" rx="11" ry="14" fill="#7a1a20" stroke="${INK}" stroke-width="5"/>`;
/** A hand in a white glove: a ball for the palm, and fingers from it. */
const hand = (x: number, y: number, fingers: [number, number][], s = 1): string => {
  // Each finger starts again from the palm's centre, and its offsets grow with `s`: [22, -20] at
  // 0.9 becomes 19.8 and -18. An empty list gives an empty path, which draws nothing.
  const way = fingers.map(([dx, dy]) => `M${x} ${y} l${dx * s} ${dy * s}`).join(' ');
  // The order makes the outline: wide brown fingers, then the palm, then narrower white fingers.
  // The white leaves 4.5 of brown on each side at full size and covers the palm's edge where a
  // finger joins it.
  return `${line(way, 26 * s, '#8a6a48')}<circle cx="${x}" cy="${y}" r="${23 * s}" fill="#fff8e8" stroke="#8a6a48" stroke-width="${5 * s}"/>${line(way, 17 * s, '#fff8e8')}`;
};
/**
 * A hand without fingers, with three short strokes across the palm for the folded ones.
 */
const fist = (x: number, y: number, s = 1): string =>
  `${hand(x, y, [], s)}${line(`M${x - 12 * s} ${y - 6 * s} v${12 * s} M${x} ${y - 8 * s} v${14 * s} M${x + 12 * s} ${y - 6 * s} v${12 * s}`, 4 * s, '#b89a70')}`;
const steam =
  '<g fill="#fff" stroke="#8a9ac8" stroke-width="4"><circle cx="52" cy="42" r="15"/><circle cx="34" cy="22" r="10"/><circle cx="228" cy="42" r="15"/><circle cx="246" cy="22" r="10"/></g>';
/**
 * Winds outward from the eye's centre in relative steps, the same way round in both eyes.
 */
const spiral = both((x) => line(`M${x} 122 q6 -6 6 2 q-2 10 -12 4 q-8 -12 4 -18 q16 -4 18 12 q-2 18 -20 14`, 6));

/**
 * Parts are painted in the order they are joined, so hands and tears come after the features they
 * may cover. In the wavy mouths each `t` mirrors the bend before it: three steps of 16 from 116
 * end at 164, evenly around 140. The keys are the names that recipes use, and drawing fails on an
 * unknown one.
 */
export const faces: Record<string, string> = {
  heart:
    happy +
    smile +
    blush() +
    heart(140, 226, 3.4) +
    hand(94, 238, [[22, -20]], 0.9) +
    hand(186, 238, [[-22, -20]], 0.9),
  victory: brows(106, 94) + dot(12, 126) + grin + fist(226, 206, 1.15),
  hush: brows(108, 98) + dot(11, 126) + line('M130 160 h20', 7) + hand(150, 222, [[-6, -54]]),
  slapped:
    dot(16, 122) +
    round +
    blush('#ff3a3a', 20) +
    hand(212, 168, [
      [-10, -26],
      [4, -28],
    ]),
  laughing: happy + grin + blush(),
  furious: brows(114, 98) + dot(11, 126) + line('M116 162 q8 -12 16 0 t16 0 t16 0', 7) + steam,
  smiling: dot(12, 122) + smile + blush(),
  inLove: heart(106, 122, 1.9) + heart(174, 122, 1.9) + smile + blush() + heart(236, 66, 1.7) + heart(44, 90, 1.3),
  clever:
    `<ellipse cx="106" cy="122" rx="13" ry="16" fill="${INK}"/><circle cx="110" cy="115" r="5" fill="#fff"/>` +
    line('M160 122 q14 -10 28 0') +
    line('M124 152 q22 14 38 -4', 7) +
    hand(238, 134, [[-24, -18]]),
  panic:
    both(
      (x) =>
        `<circle cx="${x}" cy="122" r="17" fill="#fff" stroke="${INK}" stroke-width="5"/><circle cx="${x}" cy="122" r="5" fill="${INK}"/>`,
    ) +
    line('M114 162 q6 -10 13 0 t13 0 t13 0 t13 0', 7) +
    tear(52, 74, 1.3) +
    tear(230, 72, 1.3) +
    hand(46, 156, [[14, -26]]) +
    hand(234, 156, [[-14, -26]]),
  crying:
    shut + frown + both((x) => line(`M${x} 134 q3 24 -2 50`, 13, '#5ac8ff')) + tear(92, 200, 1) + tear(188, 200, 1),
  content: shut + smile + blush('#ff7a8a', 19),
  charming:
    line('M92 124 q14 -16 28 0') +
    `<ellipse cx="176" cy="122" rx="12" ry="15" fill="${INK}"/><circle cx="181" cy="115" r="5" fill="#fff"/>` +
    line('M130 152 q18 12 30 -6', 7) +
    blush() +
    '<path transform="translate(228 66) scale(20)" d="M0 -1 Q.12 -.12 1 0 Q.12 .12 0 1 Q-.12 .12 -1 0 Q-.12 -.12 0 -1 Z" fill="#fff6a8" stroke="#d88a1a" stroke-width=".12"/>',
  pinching:
    both((x) => line(`M${x - 12} 114 l22 9 l-22 9`, 8)) +
    line('M108 156 q32 18 64 0', 7) +
    blush('#ff5a6a', 20) +
    hand(54, 158, [[24, -8]]) +
    hand(226, 158, [[-24, -8]]),
  sulking: brows(112, 104) + dot(11, 126, 10) + line('M134 164 q10 -8 22 0', 7) + blush('#ff9a6a', 22),
  givingUp:
    shut +
    line('M126 158 q14 -8 28 0', 7) +
    line('M214 230 L232 84', 8, '#a86a3a') +
    '<path d="M232 84 q24 -14 44 2 l-6 50 q-22 -12 -44 2 Z" fill="#fff" stroke="#9aa4c0" stroke-width="4"/>' +
    fist(216, 218),
  sad: brows(96, 108) + dot(11, 128) + frown + tear(186, 152, 1.2),
  dizzy: spiral + line('M116 162 q8 -10 16 0 t16 0 t16 0', 7),
  praising: happy + smile + blush() + hand(222, 212, [[0, -42]], 1.2),
};
