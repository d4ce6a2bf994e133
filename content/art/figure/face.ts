/** Faces are drawn flat and laid onto the front of the head. */
import sharp from 'sharp';

/**
 * The colours must be written as '#rrggbb'. mixHex() cuts the digits out at fixed places, and
 * draw() finds colours in the finished drawing by their six digits, so a short form or a colour
 * name would break both.
 */
export interface Face {
  skin: string;
  iris: string;
  brow: string;
  /** outer corner up (sharp) or down (gentle), -1..1 */
  slant: number;
  /** height of the opening, .4 (narrow) .. 1.1 (wide) */
  open: number;
  /** brows drawn together: -0.5 (mild) .. 1 (fierce) */
  stern: number;
  lashes: boolean;
  mouth: 'calm' | 'smile' | 'smirk' | 'grim' | 'fangs' | 'none';
  /** glowing eyes without pupils */
  lit?: boolean;
  /** drawing on the skin */
  mark?: 'none' | 'scar' | 'stripe' | 'tears' | 'third' | 'runes' | 'cracks' | 'paint' | 'stubble' | 'plate';
  /**
   * Used by the kinds of mark() that take a colour of their own; white when left out. Scar and
   * stubble ignore it and take theirs from skin and brow.
   */
  markColor?: string;
}

/** Side length of the square on the head that the drawing covers, in metres, and its lower rim below the head joint. */
export const FACE_SPAN = 0.44;
export const FACE_LOW = -0.03;
/**
 * Side of the picture in dots. The paths below are written for a grid of 512 with its middle at
 * 256, so another value would move the drawing off centre instead of scaling it. It must also be
 * even, as drawMoods() halves it.
 */
const PX = 512;

/**
 * Mixes red, green and blue apart: t = 0 gives a, t = 1 gives b. Black and white at 0.5 give
 * 127.5, rounded to 128, hence '#808080'. Small values are padded, so 5 becomes '05'. t is not
 * clamped; outside 0..1 a channel could leave 0..255 and spoil the string.
 */
function mixHex(a: string, b: string, t: number): string {
  const p = (h: string): number[] => [1, 3, 5].map((i) => parseInt(h.slice(i, i + 2), 16));
  const [x, y] = [p(a), p(b)];
  return (
    '#' +
    x
      .map((v, i) =>
        Math.round(v + (y[i]! - v) * t)
          .toString(16)
          .padStart(2, '0'),
      )
      .join('')
  );
}

/** What a face shows for a moment; the order is that of the cells in the client's picture. */
const MOODS = ['calm', 'shut', 'shout', 'pain'] as const;
/**
 * Taken from the list, so the two cannot drift apart. The list must stay at four entries while
 * drawMoods() lays out two by two; a fifth cell would start at row 512, below the picture.
 */
export type Mood = (typeof MOODS)[number];

/** x and y in centimetres from the middle of the face, at the height of the eyes */
function eye(f: Face, s: number, mood: Mood): string {
  // Half the width, the height and the lift of the outer corner. A slant of 1 gives k = 12 and
  // puts that corner at y = -16; a slant of -1 puts it at 8, below the inner one at 6.
  const w = 50,
    h = 44 * f.open,
    k = f.slant * 12;
  const line = mixHex(f.brow, '#140a1a', 0.72);
  const inner = `-${w - 2} ${6}`,
    outer = `${w} ${-4 - k}`;
  // Closed outline of four curves: inner corner, top, outer corner, bottom and back. The slant
  // counts fully at the outer corner, half at the top and not at all at the bottom, so the lower
  // lid stays calm. The minus signs stand in the text itself, so w has to be positive.
  const shape = `M${inner} C-${w * 0.62} ${-h * 0.72}, -4 ${-h - 6}, ${w * 0.3} ${-h * 0.98 - k * 0.5} C${w * 0.72} ${-h * 0.9 - k}, ${w * 0.98} ${-h * 0.42 - k}, ${outer} C${w * 0.86} ${h * 0.42}, ${w * 0.4} ${h * 0.78}, 2 ${h * 0.76} C-${w * 0.42} ${h * 0.72}, -${w * 0.8} ${h * 0.4}, ${inner} Z`;
  const dark = mixHex(f.iris, '#12061e', 0.62),
    light = mixHex(f.iris, '#ffffff', 0.5);
  // Both eyes end up in one SVG document, where ids have to be unique.
  const id = s > 0 ? 'l' : 'r';
  const r = 31;
  // A lit eye is just the gradient, which draw() later looks for by its name. Otherwise iris,
  // pupil and lid shadow are clipped to the opening. The highlights swap places with s to undo the
  // mirroring: at -10 and 14 both land 12 dots left of their iris, at 335 beside 347 and at 153
  // beside 165.
  const ball = f.lit
    ? `<path d="${shape}" fill="url(#lit)"/>`
    : `<clipPath id="c${id}"><path d="${shape}"/></clipPath><g clip-path="url(#c${id})">
      <path d="${shape}" fill="#fdfbff"/>
      <ellipse cx="2" cy="-2" rx="${r}" ry="${r * 1.16}" fill="${dark}"/>
      <ellipse cx="2" cy="0" rx="${r - 4}" ry="${r * 1.16 - 4}" fill="url(#iris)"/>
      <ellipse cx="2" cy="12" rx="${r * 0.62}" ry="${r * 0.56}" fill="${light}" opacity=".55"/>
      <ellipse cx="2" cy="-3" rx="${r * 0.42}" ry="${r * 0.56}" fill="${mixHex(f.iris, '#05020a', 0.88)}"/>
      <path d="M-${w} ${-h - 20} H${w + 8} V${-h * 0.42} C${w * 0.4} ${-h * 0.72} -${w * 0.3} ${-h * 0.62} -${w} ${h * 0.1} Z" fill="#3a2350" opacity=".34"/>
      <ellipse cx="${s > 0 ? -10 : 14}" cy="-15" rx="9" ry="11" fill="#fff"/>
      <ellipse cx="${s > 0 ? 14 : -10}" cy="13" rx="4.5" ry="5.5" fill="#fff" opacity=".9"/></g>`;
  const t = f.lashes ? 13 : 10;
  // The upper lid is a filled shape rather than a line: it runs out along the top and returns
  // about t lower, so it starts as a point at the inner corner and swells on the way.
  const lid = `<path d="M-${w + 3} 9 C-${w * 0.64} ${-h * 0.74 - 2}, -4 ${-h - 8}, ${w * 0.3} ${-h - k * 0.5 - 1} C${w * 0.74} ${-h * 0.92 - k}, ${w} ${-h * 0.46 - k}, ${w + (f.lashes ? 16 : 7)} ${-10 - k * 1.4}
    C${w * 1.0} ${-h * 0.3 - k}, ${w * 0.72} ${-h * 0.66 - k + t * 0.3}, ${w * 0.3} ${-h * 0.98 - k * 0.5 + t} C-2 ${-h + t - 5}, -${w * 0.58} ${-h * 0.5 + 4}, -${w + 3} 9 Z" fill="${line}"/>`;
  const extra = f.lashes
    ? `<path d="M${w - 3} ${-14 - k} q12 -4 20 -14 q-4 14 -15 20 Z M${w - 9} ${-24 - k} q9 -6 14 -17 q0 14 -9 22 Z" fill="${line}"/>`
    : '';
  const low = `<path d="M${w * 0.9} ${h * 0.2 - k * 0.6} C${w * 0.72} ${h * 0.55}, ${w * 0.4} ${h * 0.8}, ${w * 0.05} ${h * 0.8}" fill="none" stroke="${line}" stroke-width="4" stroke-linecap="round" opacity=".75"/>`;
  const fold = `<path d="M-${w * 0.5} ${-h - 8} C0 ${-h - 20 - k * 0.4}, ${w * 0.5} ${-h - 16 - k}, ${w * 0.95} ${-h * 0.62 - k - 8}" fill="none" stroke="${mixHex(f.skin, '#5a1a30', 0.5)}" stroke-width="3.2" stroke-linecap="round" opacity=".8"/>`;
  // A positive stern pushes the inner end of the brow down by b and pulls the outer end up by 0.7
  // b: at 1 that is 16 down and 11.2 up. The height hangs on h, so wide eyes carry their brows
  // higher.
  const b = f.stern * 16,
    by = -h - 32;
  const bt = f.lashes ? 8 : 13;
  const brow = `<path d="M-${w * 0.92} ${by + b + 4} C-${w * 0.2} ${by - 6 + b * 0.2 - bt * 0.4}, ${w * 0.5} ${by - 10 - b * 0.4 - bt * 0.3}, ${w * 1.16} ${by + 8 - b * 0.7 - k} C${w * 0.5} ${by - 1 - b * 0.4 + bt * 0.2}, -${w * 0.2} ${by + 4 + b * 0.3 + bt * 0.5}, -${w * 0.88} ${by + b + 6 + bt} Z" fill="${f.brow}"/>`;
  // Moved first, then mirrored around its own middle: the eyes sit at x = 345 and x = 167.
  const place = `<g transform="translate(${256 + s * 89} 292) scale(${s} 1)">`;
  // Closed eyes leave out ball, lid and fold and keep just a line and the brow. Shut is an arc
  // that hangs down; pain is a wedge whose point looks towards the nose.
  if (mood === 'shut' || mood === 'pain') {
    const closed =
      mood === 'shut' ? `M-${w - 2} 2 Q0 34 ${w + 2} ${-2 - k * 0.4}` : `M${w * 0.9} -26 L-${w * 0.7} 2 L${w * 0.8} 24`;
    const lashes =
      f.lashes && mood === 'shut'
        ? `<path d="M${w - 4} ${-k * 0.4} l16 8 M${w - 18} 10 l12 13" stroke="${line}" stroke-width="7" stroke-linecap="round"/>`
        : '';
    return `${place}<path d="${closed}" fill="none" stroke="${line}" stroke-width="${f.lashes ? 13 : 11}" stroke-linecap="round" stroke-linejoin="round"/>${lashes}${brow}</g>`;
  }
  // Painting order matters: the lid has to cover the upper rim of the ball, and the brow lies over
  // everything.
  return `${place}${fold}${ball}${low}${lid}${extra}${brow}</g>`;
}

/**
 * The mood goes before the face's own mouth, so shout and pain show one even when it is 'none'.
 * Calm and shut fall through to the switch, where 'calm' is the default line.
 */
function mouth(f: Face, mood: Mood): string {
  const c = mixHex(f.skin, '#4a0f22', 0.72);
  const st = `fill="none" stroke="${c}" stroke-width="5" stroke-linecap="round"`;
  const y = 404;
  if (mood === 'shout') {
    return `<path d="M218 ${y - 12} Q256 ${y - 22} 294 ${y - 12} Q292 ${y + 34} 256 ${y + 36} Q220 ${y + 34} 218 ${y - 12} Z" fill="#4a0c1e" stroke="${c}" stroke-width="5"/><path d="M228 ${y - 10} Q256 ${y - 17} 284 ${y - 10} L280 ${y - 1} Q256 ${y - 6} 232 ${y - 1} Z" fill="#fff"/><ellipse cx="256" cy="${y + 25}" rx="21" ry="9" fill="#e8667a"/>`;
  }
  if (mood === 'pain') return `<path d="M224 ${y + 8} q11 -14 22 0 t22 0 t22 0" ${st}/>`;
  switch (f.mouth) {
    case 'smile':
      return `<path d="M226 ${y - 4} Q256 ${y + 16} 286 ${y - 4}" ${st}/>`;
    case 'smirk':
      return `<path d="M230 ${y + 3} Q262 ${y + 9} 288 ${y - 9}" ${st}/>`;
    case 'grim':
      return `<path d="M230 ${y + 6} Q256 ${y - 6} 282 ${y + 6}" ${st}/>`;
    case 'fangs':
      return `<path d="M216 ${y - 6} Q256 ${y + 8} 296 ${y - 6} Q256 ${y + 26} 216 ${y - 6} Z" fill="#3a0716"/><path d="M228 ${y - 1} l7 15 l7 -12 Z M284 ${y - 1} l-7 15 l-7 -12 Z" fill="#fff"/>`;
    case 'none':
      return '';
    default:
      return `<path d="M234 ${y} Q256 ${y + 5} 278 ${y}" ${st}/>`;
  }
}

/**
 * Gives two drawings, of which at least one is empty. The first lies on the skin below the eyes;
 * the second is drawn last and also goes into the glow mask. Moving a kind from one place to the
 * other therefore decides whether it shines.
 */
function mark(f: Face): [string, string] {
  const c = f.markColor ?? '#ffffff';
  switch (f.mark) {
    case 'scar':
      return [
        `<path d="M196 196 L150 384" stroke="${mixHex(f.skin, '#8a2a3a', 0.55)}" stroke-width="9" stroke-linecap="round"/><path d="M193 204 L154 372" stroke="${mixHex(f.skin, '#ffffff', 0.4)}" stroke-width="3"/>`,
        '',
      ];
    case 'stripe':
      return [`<path d="M92 330 Q256 392 420 330 L424 352 Q256 416 88 352 Z" fill="${c}" opacity=".85"/>`, ''];
    case 'paint':
      return [
        `<path d="M112 344 l62 14 l-8 14 l-56 -10 Z M116 374 l50 10 l-8 12 l-40 -6 Z M400 344 l-62 14 l8 14 l56 -10 Z M396 374 l-50 10 l8 12 l40 -6 Z" fill="${c}" opacity=".9"/>`,
        '',
      ];
    case 'tears':
      return [
        '',
        `<path d="M150 350 q17 34 0 58 q-17 -24 0 -58 Z M362 350 q17 34 0 58 q-17 -24 0 -58 Z" fill="${c}"/>`,
      ];
    case 'third':
      return [
        '',
        `<path d="M256 126 q24 34 0 70 q-24 -36 0 -70 Z" fill="${c}"/><circle cx="208" cy="168" r="7" fill="${c}"/><circle cx="304" cy="168" r="7" fill="${c}"/>`,
      ];
    case 'runes':
      return [
        '',
        `<g fill="none" stroke="${c}" stroke-width="8" stroke-linecap="round"><path d="M256 120 V190 M234 140 L256 160 L278 140"/><path d="M104 340 L140 372 L124 412"/><path d="M408 340 L372 372 L388 412"/></g>`,
      ];
    case 'cracks':
      return [
        '',
        `<g fill="none" stroke="${c}" stroke-width="7" stroke-linejoin="round" stroke-linecap="round"><path d="M330 120 L312 158 L338 184 L322 214"/><path d="M96 330 L128 352 L118 384 L150 410"/><path d="M420 338 L388 360 L402 396"/></g>`,
      ];
    case 'stubble':
      return [
        `<path d="M100 330 Q120 470 256 492 Q392 470 412 330 Q380 404 322 384 Q256 372 190 384 Q132 404 100 330 Z" fill="${f.brow}" opacity=".28"/>`,
        '',
      ];
    case 'plate':
      return [
        `<path d="M60 300 L210 352 L232 512 L60 512 Z" fill="${c}"/><path d="M60 300 L210 352 L232 512" fill="none" stroke="#1a1426" stroke-width="6"/>`,
        '',
      ];
    default:
      return ['', ''];
  }
}

/** The face as plain dots. Where it glows by itself the alpha is lower. */
async function draw(face: Face, mood: Mood): Promise<Buffer> {
  // Works on a copy, so the caller's face stays as it was. Stern rises by 0.6 up to 1.2: 0.3
  // becomes 0.9, but 1 becomes 1.2.
  const f = mood === 'shout' || mood === 'pain' ? { ...face, stern: Math.min(1.2, face.stern + 0.6) } : face;
  const [under, glow] = mark(f);
  const head = `<svg xmlns="http://www.w3.org/2000/svg" width="${PX}" height="${PX}" viewBox="0 0 ${PX} ${PX}">`;
  const warm = mixHex(f.skin, '#d8324e', 0.42);
  const nose = mixHex(f.skin, '#5a1a2a', 0.42);
  const defs = `<defs><linearGradient id="iris" x1="0" y1="0" x2="0" y2="1"><stop offset="0" stop-color="${mixHex(f.iris, '#12061e', 0.55)}"/><stop offset=".5" stop-color="${f.iris}"/><stop offset="1" stop-color="${mixHex(f.iris, '#ffffff', 0.35)}"/></linearGradient>
    <radialGradient id="lit"><stop offset="0" stop-color="#ffffff"/><stop offset=".5" stop-color="${mixHex(f.iris, '#ffffff', 0.35)}"/><stop offset="1" stop-color="${f.iris}"/></radialGradient>
    <radialGradient id="blush"><stop offset="0" stop-color="${warm}" stop-opacity=".5"/><stop offset="1" stop-color="${warm}" stop-opacity="0"/></radialGradient></defs>`;
  const eyes = eye(f, 1, mood) + eye(f, -1, mood);
  // The white square in the corner comes last so that nothing covers it. BLANK in figure.ts points
  // there: 0.012 of 512 dots is about 6, well within the 24.
  const svg = `${head}${defs}<rect width="${PX}" height="${PX}" fill="${f.skin}"/>
    <ellipse cx="120" cy="356" rx="58" ry="34" fill="url(#blush)"/><ellipse cx="392" cy="356" rx="58" ry="34" fill="url(#blush)"/>
    ${under}<path d="M250 352 q10 10 18 2 q-4 12 -14 10 Z" fill="${nose}" opacity=".8"/>${mouth(f, mood)}${eyes}${glow}
    <rect width="24" height="24" fill="#fff"/></svg>`;
  // The same shapes in black and white, white where the face glows. Lids and brows turn black, so
  // they block the light of the eye they cover. This picture has no defs, so the gradient has to
  // be replaced by plain white. Closed eyes give no light and are left out.
  const mask = `${head}<rect width="${PX}" height="${PX}" fill="#000"/><g>${glow.replace(/(fill|stroke)="#[0-9a-f]{6}"/gi, '$1="#ffffff"')}</g>${f.lit && mood !== 'shut' && mood !== 'pain' ? eyes.replace(/(fill|stroke)="#[0-9a-f]{6}"/gi, '$1="#000000"').replace(/url\(#lit\)/g, '#ffffff') : ''}</svg>`;
  const rgb = await sharp(Buffer.from(svg)).removeAlpha().raw().toBuffer();
  const own = await sharp(Buffer.from(mask)).removeAlpha().raw().toBuffer();
  const out = Buffer.alloc(PX * PX * 4);
  // The mask is grey, so its red channel is enough. Black gives alpha 255, full white gives 255 -
  // 230 = 25.
  for (let i = 0; i < PX * PX; i++) {
    out[i * 4] = rgb[i * 3]!;
    out[i * 4 + 1] = rgb[i * 3 + 1]!;
    out[i * 4 + 2] = rgb[i * 3 + 2]!;
    // never fully clear: some encoders drop the colour of invisible dots
    out[i * 4 + 3] = 255 - Math.round(own[i * 3]! * 0.9);
  }
  return out;
}

/**
 * Raw dots carry no size of their own; this has to match what draw() returns.
 */
const RAW = { raw: { width: PX, height: PX, channels: 4 } } as const;

/** The calm face, sharp enough for portraits. */
export async function drawFace(f: Face, mood: Mood = 'calm'): Promise<Buffer> {
  return sharp(await draw(f, mood), RAW)
    .webp({ quality: 90, alphaQuality: 80, effort: 4 })
    .toBuffer();
}

/** All moods in one picture for the client, two by two. */
export async function drawMoods(f: Face): Promise<Buffer> {
  const half = PX / 2;
  const out = Buffer.alloc(PX * PX * 4);
  // The place in the list sets the cell: calm and shut above, shout and pain below. Changing the
  // order changes what a reader of the picture finds in each corner.
  for (const [i, mood] of MOODS.entries()) {
    // colour and alpha are made smaller apart: alpha is no opacity here
    const dots = await draw(f, mood);
    const colour = await sharp(dots, RAW).removeAlpha().resize(half).raw().toBuffer();
    const alpha = await sharp(dots, RAW).extractChannel(3).resize(half).raw().toBuffer();
    for (let y = 0; y < half; y++) {
      for (let x = 0; x < half; x++) {
        const from = y * half + x;
        // Row and column of the cell are added before counting four bytes per dot. The first dot
        // of shut (i = 1) goes to byte 1024, that of shout (i = 2) to 256 * 512 * 4 = 524288.
        const to = ((y + Math.floor(i / 2) * half) * PX + x + (i % 2) * half) * 4;
        colour.copy(out, to, from * 3, from * 3 + 3);
        out[to + 3] = alpha[from];
      }
    }
  }
  return sharp(out, RAW).webp({ quality: 88, alphaQuality: 80, effort: 6 }).toBuffer();
}
