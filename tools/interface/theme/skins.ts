/** Every picture of the interface that the theme draws, by name. */
import { iconOf } from './icons';
import { ornaments } from './ornaments';
import { blur, cut, glass, grad, key, type Skin, skin, soft, starSkin } from './shapes';
import { colours } from './texts';

/**
 * The ornaments are spread first, so an entry below with the same name would replace one of them.
 * Names must not contain @, because skinOf cuts them there. Margins do more than guide stretching:
 * skinFor never offers a larger drawing of a picture that has them. They should enclose whatever
 * must not be distorted and leave an even middle: `toast` keeps 70 on either side of 160, and the
 * 20 between lie within the stretch from 67.2 to 92.8 where its ground has one opacity, while the
 * top margin of `window`, 104, holds the whole header, which ends at 80.
 */
const skins: Record<string, Skin> = {
  ...ornaments,
  btn_gold: key(76, 16, '#fff0b0', '#ffb83a', '#e8791a', '#8a3b08', '#fff6d0'),
  btn_blue: key(76, 16, '#a9d4ff', '#3f8df2', '#2257c4', '#10275f', '#d6ebff'),
  btn_red: key(76, 16, '#ffb9ab', '#ee5a4a', '#a82232', '#4d0c1a', '#ffd9d0'),
  btn_s: key(52, 11, '#a9d4ff', '#3f8df2', '#2257c4', '#10275f', '#d6ebff'),
  btn_sgold: key(52, 11, '#fff0b0', '#ffb83a', '#e8791a', '#8a3b08', '#fff6d0'),
  plate: glass(64, 64, 12, '#22386bcc', '#101b38dd', colours.edge),
  cell: glass(64, 64, 10, '#2a4480d9', '#172750e6', colours.edge),
  inset: glass(48, 48, 8, '#070d1ccc', '#0d1730b3', '#3b5aa0'),
  sheet: skin(
    96,
    96,
    [30, 30, 30, 30],
    `<defs>${grad('f', ['#23396d', '#111d3c/1/.4', '#0a1229'])}${grad('r', ['#cfe6ff', '#4e78c4/1/.5', '#2c4684'])}${grad('x', ['#ffe9a8', '#f0a23a'])}${blur('b', 4)}</defs><path d="${cut(5, 7, 86, 84, 16)}" fill="#000" opacity=".6" filter="url(#b)"/><path d="${cut(4, 4, 88, 86, 16)}" fill="url(#f)" stroke="url(#r)" stroke-width="2"/><path d="M4 38V20L20 4H38M92 56V74L76 90H58" fill="none" stroke="url(#x)" stroke-width="3"/>`,
  ),
  pill: skin(
    44,
    34,
    [16, 4, 16, 4],
    `<defs>${grad('f', ['#050a17/.78', '#0c1733/.62'])}</defs><rect x="1" y="1" width="42" height="32" rx="16" fill="url(#f)" stroke="#6f9be8" stroke-opacity=".35"/>`,
  ),
  dock: skin(
    80,
    140,
    [20, 40, 20, 20],
    `<defs>${grad('f', ['#16264d/.96', '#0a1226/.99/.5', `${colours.dock}/1`])}${grad('g', ['#3ed8ff/.5', '#3ed8ff/0'])}</defs><path d="M0 14H80V140H0Z" fill="url(#f)"/><rect y="14" width="80" height="34" fill="url(#g)" opacity=".3"/><rect y="12.6" width="80" height="1.8" fill="#8fc4ff"/><rect y="15.5" width="80" height="1" fill="#000" opacity=".6"/>`,
  ),
  tab: skin(
    72,
    58,
    [22, 12, 22, 12],
    `<defs>${grad('f', ['#24396b', '#141f42'])}</defs><path d="M12 3H60L70 14V57H2V14Z" fill="url(#f)" stroke="#41619f" stroke-width="1.3"/>`,
  ),
  tab_on: skin(
    72,
    58,
    [22, 12, 22, 12],
    `<defs>${grad('f', ['#5fb4ff', '#2a63c9/1/.45', '#16264d/1'])}${blur('b', 3)}</defs><path d="M12 3H60L70 14V58H2V14Z" fill="#3ed8ff" opacity=".5" filter="url(#b)"/><path d="M12 3H60L70 14V59H2V14Z" fill="url(#f)" stroke="#bfe6ff" stroke-width="1.5"/><path d="M13 4.6H59" stroke="#fff" stroke-width="2" opacity=".85"/>`,
  ),
  window: skin(
    220,
    240,
    [60, 104, 60, 60],
    `<defs>${grad('f', ['#1b2d59', '#0f1a38/1/.45', '#0a1229'])}${grad('h', ['#3b65b8', '#1d3670/1/.55', '#152750'])}${grad('r', ['#bfe0ff', '#4e78c4/1/.5', '#2c4684'])}${grad('x', ['#ffe9a8', '#f0a23a'])}${blur('b', 6)}</defs>
    <path d="${cut(8, 10, 204, 222, 26, 'tl,tr,bl,br')}" fill="#000" opacity=".6" filter="url(#b)"/><path d="${cut(8, 6, 204, 224, 26, 'tl,tr,bl,br')}" fill="url(#f)" stroke="${colours.abyss}" stroke-width="3"/>
    <path d="M34 9H186L209 32V78H11V32Z" fill="url(#h)"/><path d="M11 78H209" stroke="#000" stroke-opacity=".5" stroke-width="2"/><path d="M11 80H209" stroke="#7fb0ff" stroke-opacity=".35"/>
    <path d="${cut(10.5, 8.5, 199, 219, 25, 'tl,tr,bl,br')}" fill="none" stroke="url(#r)" stroke-width="2.2"/>
    <path d="M8 54V31L33 6H58M162 6H187L212 31V54M8 184V205L33 230H58M162 230H187L212 205V184" fill="none" stroke="url(#x)" stroke-width="4"/>`,
  ),
  bar_bg: skin(
    40,
    18,
    [12, 6, 12, 6],
    `<path d="${cut(1, 1, 38, 16, 6)}" fill="#040814" stroke="#4a6cb0" stroke-width="1.2"/>`,
  ),
  bar_gold: skin(
    40,
    18,
    [12, 6, 12, 6],
    `<defs>${grad('f', ['#fff0b0', '#ffb83a', '#d8690f'])}</defs><path d="${cut(3, 3, 34, 12, 5)}" fill="url(#f)"/><path d="M9 4.5H36" stroke="#fff" stroke-opacity=".7"/>`,
  ),
  star1: starSkin('#fff3b0', '#ff9d1e', '#8a3d00'),
  star2: starSkin('#ffd9ff', '#b13df0', '#4a0a78'),
  star3: starSkin('#ffd0c4', '#f0342e', '#6e0814'),
  star0: starSkin('#33456f', '#18233f', '#0a1124', 0.25),
  pip: skin(
    30,
    14,
    undefined,
    `<defs>${grad('f', ['#fff3c0', '#ffae2e'])}</defs><path d="M6 1H29L24 13H1Z" fill="url(#f)" stroke="#7a3a06"/>`,
  ),
  pip0: skin(30, 14, undefined, `<path d="M6 1H29L24 13H1Z" fill="#0a1226" stroke="#41619f"/>`),
  toast: skin(
    160,
    42,
    [70, 4, 70, 4],
    `<defs><linearGradient id="f"><stop offset="0" stop-color="#060a15" stop-opacity="0"/><stop offset=".42" stop-color="#060a15" stop-opacity=".88"/><stop offset=".58" stop-color="#060a15" stop-opacity=".88"/><stop offset="1" stop-color="#060a15" stop-opacity="0"/></linearGradient><linearGradient id="l"><stop offset="0" stop-color="#8fc4ff" stop-opacity="0"/><stop offset=".45" stop-color="#8fc4ff" stop-opacity=".7"/><stop offset=".55" stop-color="#8fc4ff" stop-opacity=".7"/><stop offset="1" stop-color="#8fc4ff" stop-opacity="0"/></linearGradient></defs><rect width="160" height="42" fill="url(#f)"/><rect width="160" height="1.5" fill="url(#l)"/><rect y="40.5" width="160" height="1.5" fill="url(#l)"/>`,
  ),
  line: soft(
    120,
    4,
    undefined,
    `<defs>${grad('f', ['#8fc4ff/0', '#8fc4ff/.75', '#8fc4ff/0'], 'x1="0" x2="1"')}</defs><rect y="1" width="120" height="1.4" fill="url(#f)"/>`,
  ),
  glow: soft(
    160,
    60,
    undefined,
    `<defs><radialGradient id="g"><stop offset="0" stop-color="#ffb84a" stop-opacity=".75"/><stop offset="1" stop-color="#ff8a1e" stop-opacity="0"/></radialGradient></defs><ellipse cx="80" cy="30" rx="80" ry="30" fill="url(#g)"/>`,
  ),
  fade: soft(
    120,
    60,
    undefined,
    `<defs><radialGradient id="g" cx="0" cy=".5" r="1" gradientTransform="translate(0,.25) scale(1,.5)"><stop offset="0" stop-color="#04070f" stop-opacity=".85"/><stop offset=".6" stop-color="#04070f" stop-opacity=".4"/><stop offset="1" stop-color="#04070f" stop-opacity="0"/></radialGradient></defs><rect width="120" height="60" fill="url(#g)"/>`,
  ),
  shade: skin(
    20,
    120,
    [4, 0, 4, 0],
    `<defs>${grad('f', ['#060a15/0', '#060a15/.92'])}</defs><rect width="20" height="120" fill="url(#f)"/>`,
  ),
  ribbon: skin(
    220,
    62,
    [40, 10, 120, 10],
    `<defs>${grad('f', ['#0a1430/.9', '#16306a/.72/.5', '#16306a/0'], 'x1="0" x2="1"')}${grad('e', ['#ffe9a8', '#ff9a2e'])}</defs><path d="M0 0H214L190 62H0Z" fill="url(#f)"/><rect width="5" height="62" fill="url(#e)"/><path d="M5 .7H200" stroke="#8fc4ff" stroke-opacity=".45"/>`,
  ),
  tool: skin(
    64,
    64,
    undefined,
    `<defs>${grad('f', ['#2c4a8c', '#101c3c'])}${blur('b', 2)}</defs><path d="M32 5L56 18.5V46.5L32 60L8 46.5V18.5Z" fill="#000" opacity=".5" filter="url(#b)"/><path d="M32 3L57 17V45L32 59L7 45V17Z" fill="url(#f)" stroke="#8fc4ff" stroke-width="1.8"/><path d="M32 6.5L54 18.8" stroke="#fff" stroke-opacity=".6" stroke-width="1.6"/>`,
  ),
  close: skin(
    60,
    60,
    undefined,
    `<defs>${grad('f', ['#ffb9ab', '#e4483c', '#93192b'])}</defs><path d="${cut(3, 3, 54, 52, 13, 'tl,tr,bl,br')}" fill="url(#f)" stroke="#2c0710" stroke-width="2"/><path d="${cut(5, 5, 50, 48, 12, 'tl,tr,bl,br')}" fill="none" stroke="#ffe0d8" stroke-opacity=".7" stroke-width="1.4"/><path d="M20 19L40 39M40 19L20 39" stroke="#fff" stroke-width="5.5" stroke-linecap="round"/>`,
  ),
  navbar: skin(
    60,
    118,
    [10, 40, 10, 10],
    `<defs>${grad('f', ['#22386e', '#0d1734/1/.5', '#060b18'])}${grad('g', ['#ffc857/0', '#ffc857/.9', '#ffc857/0'], 'x1="0" x2="1"')}</defs><rect y="8" width="60" height="110" fill="url(#f)"/><rect y="7" width="60" height="2" fill="#8fb8f5"/><rect y="10" width="60" height="1" fill="#000" opacity=".6"/>`,
  ),
  navlit: soft(
    100,
    100,
    undefined,
    `<defs><radialGradient id="g"><stop offset="0" stop-color="#ffb84a" stop-opacity=".75"/><stop offset="1" stop-color="#ff8a1e" stop-opacity="0"/></radialGradient></defs><rect width="100" height="100" fill="url(#g)"/>`,
  ),
  topbar: skin(
    40,
    64,
    [4, 4, 4, 20],
    `<defs>${grad('f', ['#060a15/.95', '#0a1328/.82/.7', '#0a1328/0'])}</defs><rect width="40" height="64" fill="url(#f)"/>`,
  ),
  arrow: skin(
    56,
    84,
    undefined,
    `<defs>${grad('f', ['#eaf6ff', '#5fb4ff'])}${blur('b', 4)}</defs><path d="M42 8L14 42L42 76" fill="none" stroke="#3ed8ff" stroke-width="12" opacity=".55" filter="url(#b)"/><path d="M40 10L15 42L40 74L34 42Z" fill="url(#f)" stroke="#0b2350" stroke-width="1.5"/>`,
  ),
};
/**
 * The picture of a name. Pictures without margins may carry a scale, `tool@2`: drawn larger, they stay sharp where a
 * panel shows them large.
 */
export function skinOf(name: string): Skin {
  // `tool@2` gives tool and the text 2, while `tool` leaves the scale undefined. The empty default
  // is there for the type only, since split returns at least one piece. Anything after a second @
  // is dropped.
  const [plain = '', scale] = name.split('@');
  // The table comes first, so a picture drawn here hides an icon of the same name; iconOf is asked
  // only for names that the table lacks.
  const found = skins[plain] ?? iconOf(plain);
  // An unknown name stops the caller at once instead of giving an empty picture. The message names
  // the picture without its scale.
  if (!found) throw new Error(`no skin ${plain}`);
  // Without a scale the caller gets the very object of the table, shared by all who ask for that
  // name. It must not be changed in place, or the change shows everywhere.
  if (!scale) return found;
  // Both sides grow alike: `tool@2` turns 64 by 64 into 128 by 128. Margins are not multiplied
  // here, which is why scales are meant for pictures without them.
  const [w, h] = [found.w * Number(scale), found.h * Number(scale)];
  // The pattern has no g flag, so it changes only the first match, which in pictures made by skin
  // is the svg element itself. Its viewBox stays at the old size, and that is what enlarges the
  // drawing; rectangles inside keep their numbers. The pattern relies on skin writing width, one
  // space, then height: if that order changed, w and h would grow while the SVG stayed small. The
  // spread makes a new object, so the entry in the table keeps its size.
  return { ...found, w, h, svg: found.svg.replace(/width="[\d.]+" height="[\d.]+"/, `width="${w}" height="${h}"`) };
}

/** The same picture drawn for the width at which it will show; soft ones look alike at any size. */
export function skinFor(name: string, width: number): string {
  // Looking the picture up first means that an unknown name throws here too. The name should come
  // without a scale: one is appended below, and w would already be the enlarged width.
  const { w, slice, soft } = skinOf(name);
  // Three cases keep the plain name. Pictures with margins are stretched in the middle instead of
  // being drawn larger, soft ones have no edge that could blur, and a width of 0 says nothing
  // about the size needed.
  if (slice || soft || !width) return name;
  // Takes the smallest drawing that need not be enlarged by more than a quarter, so the steps have
  // to stay in rising order. For `tool`, 64 wide, a width up to 40 takes 0.5, up to 80 takes 1, up
  // to 160 takes 2, and anything above takes 4, even beyond 320, where no step fits. Having only
  // four steps lets many widths share one drawing: 90 and 150 both end at `tool@2`.
  const scale = [0.5, 1, 2, 4].find((each) => width <= w * each * 1.25) ?? 4;
  // Scale 1 returns the name unchanged, so that the ordinary size does not go by two names, `tool`
  // and `tool@1`. At a width of 100 the answer is `tool@2`.
  return scale === 1 ? name : `${name}@${scale}`;
}
