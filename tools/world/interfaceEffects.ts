/** What shines over the interface. */
import { type Emitter, TINT } from '../../content/art/fx/effects';
import type { Sprite } from '../../content/art/fx/sprites';
import { effectDocument } from './effect';

const UP: [number, number, number] = [0, 1, 0];
/** Towards the viewer. */
const FORWARD: [number, number, number] = [0, 0, 1];

type Tint = readonly [string, string, string];
const GOLD: Tint = ['#fff3b0', '#ffc83c', '#ff8a10'];
/** Endings that name a colour. */
const TINTS: Readonly<Record<string, Tint>> = {
  lan: TINT.human,
  l: TINT.human,
  L: TINT.human,
  huang: GOLD,
  h: GOLD,
  hong: TINT.demon,
  zi: TINT.psionic,
  z: TINT.psionic,
  lv: TINT.machine,
  bai: ['#ffffff', '#dfe8ff', '#9fb4e8'],
};

const part = (sprite: Sprite, tint: Tint, more: Partial<Emitter>): Emitter => ({
  sprite,
  count: 1,
  life: [1.2, 1.2],
  size: [0.3, 0.5, 0.3],
  colour: [...tint],
  dir: FORWARD,
  ...more,
});
const twinkles = (tint: Tint, more: Partial<Emitter>): Emitter =>
  part('spark', tint, { count: 8, over: 1, life: [0.4, 0.8], size: [0.02, 0.12, 0.02], appears: 0.3, ...more });

/** One fades in while the one before fades away. */
const SLOW = { count: 2, over: 3, life: [3, 3], alpha: 0.26, appears: 0.25 } satisfies Partial<Emitter>;

const OPENS = { life: [1.5, 1.5], appears: 0.12 } satisfies Partial<Emitter>;

/** Keeps its colour before a bright picture. */
const COVERS = { blend: 'mix' } satisfies Partial<Emitter>;

const around =
  (size: number) =>
  (tint: Tint): Emitter[] => [
    part('glow', tint, { size: [0.6 * size, 0.75 * size, 0.7 * size], alpha: 0.2, appears: 0.4 }),
    part('ring', tint, { size: [0.42 * size, 0.52 * size, 0.6 * size], appears: 0.2 }),
    twinkles(tint, { circle: 0.5 * size }),
  ];

/** Light that bursts once; a larger one lasts longer. */
const bursting =
  (size: number) =>
  (tint: Tint): Emitter[] => {
    const slow = Math.sqrt(size);
    const sized = (start: number, most: number, end: number, life: number): Partial<Emitter> => ({
      size: [start * size, most * size, end * size],
      life: [life * slow, life * slow],
    });
    return [
      part('glow', tint, sized(0.6, 1.6, 0.8, 0.6)),
      part('star', tint, sized(0.5, 1.1, 1.3, 0.35)),
      part('ring', tint, sized(0.2, 1.3, 1.7, 0.6)),
      twinkles(tint, {
        count: 10,
        over: 0,
        wide: 1,
        speed: [1.2 * size, 3.4 * size],
        drag: 2,
        life: [0.6, 1.2],
        size: [0.1, 0.26, 0.02],
      }),
    ];
  };

/** A slanting light that passes from left to right. */
const gleam = (tint: Tint, look: Partial<Emitter>): Emitter =>
  part('glow', tint, { dir: [1, 0, 0], angle: [0.35, 0.35], ...look });

/** What shines over buttons, cards and banners. Lengths are hundreds of pixels. */
const KINDS: Readonly<Record<string, (tint: Tint) => Emitter[]>> = {
  ring: around(1),
  // around the sign of a large or a small button, clear of the name below it
  sign: around(0.72),
  tool: around(0.55),
  tap: (tint) => [
    part('glow', tint, { size: [0.3, 0.4, 0.1], life: [0.25, 0.25], alpha: 0.6 }),
    part('ring', tint, { size: [0.08, 0.34, 0.46], life: [0.35, 0.35] }),
    twinkles(tint, { count: 6, over: 0, wide: 1, speed: [0.8, 2], life: [0.25, 0.45], appears: 0 }),
  ],
  sweep: (tint) => [
    gleam(tint, {
      at: [-0.9, 0, 0],
      speed: [2, 2],
      size: [0.12, 0.16, 0.12],
      tall: 4.5,
      life: [0.9, 0.9],
      alpha: 0.7,
      appears: 0.3,
    }),
    twinkles(tint, { count: 4, over: 0.9, box: [0.9, 0.25, 0] }),
  ],
  /** The same over a small round sign: it ends where the sign does. */
  glint: (tint) => [
    gleam(tint, {
      at: [-0.34, 0.04, 0],
      speed: [0.85, 0.85],
      size: [0.08, 0.12, 0.08],
      tall: 2.8,
      life: [0.8, 0.8],
      alpha: 0.7,
      appears: 0.3,
    }),
    twinkles(tint, { count: 3, over: 0.9, box: [0.26, 0.26, 0] }),
  ],
  /** Across a name in large letters. */
  title: (tint) => [
    gleam(tint, {
      at: [-1.8, 0, 0],
      speed: [3.4, 3.4],
      size: [0.3, 0.42, 0.3],
      tall: 2.4,
      life: [1.1, 1.1],
      alpha: 0.55,
      appears: 0.2,
    }),
    twinkles(tint, { count: 5, over: 1.1, box: [1.7, 0.5, 0], size: [0.02, 0.2, 0.02] }),
  ],
  /** Sparks that rise over a whole screen, as from a fire far below. */
  air: (tint) =>
    (['spark', 'glow', 'glow'] as const).map((sprite, i) =>
      part(sprite, tint, {
        count: 10,
        over: 4,
        life: [3, 4],
        at: [0, -1.5, 0],
        box: [3.4, 4, 0],
        dir: UP,
        wide: 0.1,
        speed: [0.4, 1.2],
        size: sprite === 'spark' ? [0.1, 0.3, 0.04] : [0.05, 0.07 + 0.05 * i, 0.02],
        appears: 0.3,
      }),
    ),
  /** On what says a price: a faint light that leaves the digits readable. */
  price: (tint) => [
    part('glow', tint, {
      at: [-0.9, 0, 0],
      dir: [1, 0, 0],
      speed: [1.5, 1.5],
      size: [0.2, 0.3, 0.2],
      tall: 2.2,
      angle: [0.35, 0.35],
      life: [1.2, 1.2],
      alpha: 0.28,
      appears: 0.3,
    }),
  ],
  burst: bursting(1),
  /** A rank that took several levels. */
  rank: bursting(2),
  /** Behind a figure that it reveals. */
  reveal: bursting(3),
  /** Gathers on the button that has called somebody, and at last shoots up to him. */
  call: (tint) => [
    part('glow', tint, { size: [1.2, 1.8, 2.6], tall: 0.45, life: [2.5, 2.5], appears: 0.9, alpha: 0.6 }),
    part('ring', tint, { count: 6, over: 2.2, size: [2.3, 1.6, 0.5], tall: 0.36, life: [0.8, 0.8], appears: 0.4 }),
    twinkles(tint, { count: 10, over: 2, box: [1.8, 0.4, 0], dir: UP, speed: [0.6, 1.4], life: [0.6, 1] }),
    part('ray', tint, {
      delay: 2.1,
      at: [0, 3.9, 0],
      size: [0.5, 1.2, 1.6],
      tall: 3.5,
      life: [0.7, 0.7],
      appears: 0.3,
    }),
    part('star', tint, { delay: 2.1, size: [0.6, 2, 2.4], life: [0.6, 0.6], appears: 0.2 }),
  ],
  /** Rays that turn behind something worth having, without an end. */
  halo: (tint) => [
    part('glow', tint, { ...SLOW, size: [2.2, 2.4, 2.4] }),
    part('star', tint, { ...SLOW, size: [2.2, 2.6, 2.8], spin: [0.25, 0.25] }),
    part('star', tint, { ...SLOW, size: [1.7, 2, 2.2], spin: [-0.35, -0.35] }),
    twinkles(tint, { count: 10, over: 1.2, wide: 1, speed: [0.6, 1.6], life: [0.8, 1.6], size: [0.05, 0.2, 0.02] }),
    // rise at both sides of whoever stands before it
    twinkles(tint, {
      ...COVERS,
      count: 6,
      over: 1.2,
      at: [0, -1, 0],
      box: [3.4, 2, 0],
      dir: UP,
      speed: [0.8, 1.6],
      life: [1.4, 2],
      size: [0.06, 0.26, 0.03],
    }),
  ],
  /** A figure that has grown: light from below, and rings that climb. */
  grow: (tint) => [
    part('ray', tint, { ...COVERS, at: [0, 0.4, 0], size: [2.4, 3.3, 3.2], life: [1, 1], appears: 0.15, alpha: 0.3 }),
    part('glow', tint, { at: [0, -0.9, 0], size: [1.6, 2.4, 1.4], life: [0.5, 0.5], alpha: 0.35 }),
    part('ring', tint, {
      ...COVERS,
      at: [0, -2.9, 0],
      dir: UP,
      count: 3,
      over: 0.5,
      speed: [3.2, 3.2],
      size: [1.3, 1.8, 1.5],
      tall: 0.28,
      life: [1, 1],
    }),
    part('glow', tint, {
      at: [0, -2.8, 0],
      dir: UP,
      box: [1.5, 0.2, 0],
      count: 10,
      over: 0.7,
      speed: [2, 4.5],
      life: [0.6, 1],
      size: [0.12, 0.12, 0.02],
      stretch: 5,
    }),
    twinkles(tint, { count: 10, over: 0.8, box: [1.6, 2, 0], size: [0.04, 0.3, 0.02], at: [0, -1, 0] }),
  ],
  /** A victory over a whole field: light so thin that the winners' faces are seen, and colours that rain on it. */
  triumph: (tint) => [
    part('glow', tint, { ...COVERS, ...OPENS, at: [0, 1.6, 0], size: [4, 6, 6], tall: 0.5, alpha: 0.2 }),
    part('star', tint, { ...COVERS, ...OPENS, at: [0, 1.6, 0], size: [4, 10, 11], spin: [0.25, 0.25], alpha: 0.15 }),
    part('star', tint, { ...COVERS, ...OPENS, at: [0, 1.6, 0], size: [3, 7, 8], spin: [-0.3, -0.3], alpha: 0.15 }),
    ...[GOLD, TINT.human, TINT.demon, TINT.psionic].map((colour, i) =>
      part('shard', colour, {
        ...COVERS,
        count: 10,
        over: 0.6,
        delay: 0.06 * i,
        at: [0, 2, 0],
        box: [3.4, 1.2, 0],
        dir: [0, -1, 0],
        speed: [2.4, 5],
        life: [0.9, 1.4],
        size: [0.3, 0.36, 0.3],
        angle: [0, 6.3],
        spin: [-9, 9],
      }),
    ),
    twinkles(tint, { count: 10, over: 0.9, box: [3, 2, 0], size: [0.04, 0.34, 0.02] }),
  ],
  banner: (tint) => [
    part('glow', tint, { size: [2.4, 3.6, 4], tall: 0.26, appears: 0.2, alpha: 0.5 }),
    part('glow', tint, { size: [1.5, 3.4, 3.8], tall: 0.03, appears: 0.1 }),
    twinkles(tint, { count: 10, over: 0.9, box: [3, 0.5, 0] }),
  ],
};

/** Effects of the interface by what they do. */
const USES: Readonly<Record<string, RegExp>> = {
  tap: /dianji|ghjn_0|cauquan_02/,
  title: /logo/,
  air: /gyjm|dljm/,
  triumph: /zdsl/,
  grow: /shengji_01/,
  reveal: /yxdc/,
  call: /szzh/,
  halo: /djts|hdwp|hctx|yxzh|hdxcy/,
  rank: /cgjj/,
  banner: /jnbj|xjtsbj|zlts|zl_|zl$|cgsj|jrzd/,
  price: /chongzhi|UI_saoguang/,
  glint: /UI_cz$|sg_ty/,
  sweep: /saoguang|sg|sweep/,
  sign: /gjsy|gaizhao|gzbz/,
  tool: /hongbao_01/,
  ring: /quan|xzbg|xzkp|czjmxz|ghjn|UI_hd$/,
};
/** All others shine for as long as they stand there. */
const ONCE = /dianji|jiesuo|shengji|cgsj|cgjj|zdsl|jnbj|zjyfcg|jrzd|szzh|yxdc|zlts|ghjn_0|hongbao_0[23]/;

/** Everything that views show over themselves, nearly all with `UI_` before it. */
export const INTERFACE_EFFECTS = `
  Main Popup alsg_L alsg_h bjsjl bqsg_01 bzdd cauquan_01 cauquan_02 cgjj_01 cgsj_01 chongzhi_01 cjzz cz czal
  czjmsg_01 czjmxz_01 dianji_01 djts_01 dtbq_01 gaizhao ghjn ghjn_01 ghjn_02 ghjn_03 gjsy_fK_d gjsy_fK_s
  gjsy_fK_w gjsy_fK_z gxtg gyjm gzbz_h hctx_01 hd hdwp_01 hdxcy_01 hongbao_01 hongbao_02 hongbao_03 jbsg_01
  jiesuo jnbj_hong jnbj_huang jnbj_lan jrzd_01 jssy jsxzfg logo mjmx mrsc qxdl_01 saoguang_01 sg_ty shengji_01
  shengji_02 szzh_01 tqsg_01 tsdj_saoguang_01 xjtsbj_bai xjtsbj_hong xjtsbj_huang xjtsbj_lan xjtsbj_lv xjtsbj_zi
  xsxl xuni xzbg xzbg_hong xzbg_lan xzbg_lv xzbg_zi xzkp_h xzkp_l xzkp_z ysqs_01 yswl_01 yswl_02 yuanquan_01
  yxdc_01 yxzh_01 yxzh_02 zd_01 zd_z_01 zdsl_01 zh zjyfcg_01 zl zl_hong zl_huang zl_lv zl_zi zlts`
  .trim()
  .split(/\s+/)
  .map((name) => `UI_${name}`)
  .concat('dljm');

export function interfaceEffect(name: string, materials: string): Uint8Array {
  // what stays has to be calm
  const kind = Object.keys(USES).find((use) => USES[use]!.test(name)) ?? (ONCE.test(name) ? 'burst' : 'sweep');
  const tint = TINTS[name.slice(name.lastIndexOf('_') + 1)] ?? GOLD;
  const effect = { length: 1.2, parts: KINDS[kind]!(tint) };
  return effectDocument(name, effect, { materials, looping: !ONCE.test(name), scale: 100 });
}
