/** From a short description of a hero to the finished mesh. */

import { loft, SECTION } from '../geo/loft';
import type { V3 } from '../geo/solid';
import { arms, boots, hands, head, headPoint, legs, lerp3, plus, SIDES, torso } from './body';
import type { Face } from './face';
import { Figure, type Joined, type Paint } from './figure';
import {
  type Back,
  back,
  type Chest,
  type Cloth,
  chest,
  guards,
  type Headgear,
  headgear,
  type Lower,
  lower,
  type Shoulder,
  shoulders,
  tail,
} from './gear';
import { type Hair, hair } from './hair';
import { BUILD, type Build, Rig } from './rig';
import { GRIP, type Weapon, weapon } from './weapons';

export type Race = 'human' | 'psionic' | 'machine' | 'god' | 'demon';
export type Career = 'melee' | 'ranged' | 'tank' | 'healer';
/**
 * 'dome' and 'bulb' share shell and glass and differ only in their eyes.
 */
export type Skull = 'visor' | 'cyclops' | 'twin' | 'jaw' | 'dome' | 'bulb';

/**
 * Each colour must be written as '#' and six hex digits, since `blend` cuts the channels out by
 * position.
 */
export interface Colours {
  /** largest cloth or armour surface */
  main: string;
  second: string;
  metal: string;
  trim: string;
  /**
   * Feeds both the glowing and the gem paint.
   */
  glow: string;
  dark: string;
}

export interface Look {
  race: Race;
  career: Career;
  build: keyof typeof BUILD;
  colours: Colours;
  weapon: Weapon;
  chest: Chest;
  shoulder: Shoulder;
  lower: Lower;
  back: Back;
  headgear: Headgear;
  /**
   * Not used for machines or under a helm or crest; a hood replaces it with 'fringe', even when it
   * is 'none'.
   */
  hair: Hair;
  hairColour: string;
  face: Face;
  /** machines have one of these instead of a face */
  skull?: Skull;
  tail?: 'arrow' | 'blade';
  /**
   * Only an explicit false bares the arms; leaving it out keeps them covered. Machines ignore it.
   */
  sleeves?: boolean;
  /**
   * Brings metal boots and guards, even over a robe, and covers the hands of bare arms.
   */
  heavy?: boolean;
  /** single proportions that differ from the build */
  tweak?: Partial<Build>;
}

/**
 * Mixes each channel on its own: t = 0 gives `a`, t = 1 gives `b`. Black and white at 0.5 give
 * 127.5, rounded to 128, so '#808080'. The padding keeps small values at two digits; a 5 must
 * become '05' or the string would be too short.
 */
function blend(a: string, b: string, t: number): string {
  return (
    '#' +
    [1, 3, 5]
      .map((i) =>
        Math.round(parseInt(a.slice(i, i + 2), 16) * (1 - t) + parseInt(b.slice(i, i + 2), 16) * t)
          .toString(16)
          .padStart(2, '0'),
      )
      .join('')
  );
}
/**
 * Fades towards a deep violet instead of black, so shaded ends keep some colour: a red channel of
 * 255 at t = 0.3 becomes 186.
 */
const darker = (c: string, t: number): string => blend(c, '#180e28', t);

/** On glass that shines, only dark eyes are seen; a spark in each lets them live. */
function lampFace(fig: Figure, H: ReturnType<typeof headPoint>, s: number): void {
  for (const [d] of SIDES) {
    fig.solid(
      { c: '#3a2440' },
      (b) => b.ball(H(d * 0.068, 0.222, 0.16), [0.032 * s, 0.05 * s, 0.02 * s], 'head', { turn: [0, d * 21, 0] }),
      { cell: 0.008, cover: false },
    );
    // The shift of 0.012 is not multiplied by d, so both sparks sit on the same side of their
    // eyes, as one light source would place them.
    fig.solid(
      { c: '#ffffff', surface: 'glow' },
      (b) => b.ball(H(d * 0.068 + 0.012, 0.244, 0.178), [0.011 * s, 0.014 * s, 0.008 * s], 'head'),
      { cell: 0.006, cover: false },
    );
  }
}

/**
 * Each case builds shell, dark parts and eyes; the ear discs, antennae and neck after the switch
 * are common to all kinds. Positions go through H, while radii are scaled by s by hand.
 */
function robotHead(fig: Figure, rig: Rig, kind: Skull, c: Cloth): void {
  const H = headPoint(rig),
    s = rig.build.head;
  const shell: Paint = c.metal;
  switch (kind) {
    case 'visor':
      fig.solid(
        shell,
        (b) => {
          b.ball(H(0, 0.2, -0.01), [0.195 * s, 0.205 * s, 0.205 * s], 'head');
          b.box(H(0, 0.085, 0.055), [0.115 * s, 0.075 * s, 0.12 * s], 0.045, 'head', { k: 0.05 });
          b.ball(H(0, 0.205, 0.2), [0.18 * s, 0.066 * s, 0.09 * s], 'head', { cut: true, k: 0.012 });
        },
        { cell: 0.0105, error: 0.0007 },
      );
      // Reaches z = 0.187, just short of the shell's front at 0.195, so it shows only where the
      // slot has been cut away.
      fig.solid(c.dark, (b) => b.ball(H(0, 0.2, 0.012), [0.178 * s, 0.08 * s, 0.175 * s], 'head'), { cell: 0.012 });
      for (const [d] of SIDES)
        fig.solid(
          c.glow,
          (b) =>
            b.ball(H(d * 0.07, 0.205, 0.165), [0.04 * s, 0.022 * s, 0.018 * s], 'head', { turn: [0, d * 22, d * 12] }),
          { cell: 0.009, cover: false },
        );
      break;
    case 'cyclops':
      fig.solid(
        shell,
        (b) => {
          b.ball(H(0, 0.2, -0.015), [0.2 * s, 0.2 * s, 0.205 * s], 'head');
          b.box(H(0, 0.08, 0.04), [0.1 * s, 0.06 * s, 0.11 * s], 0.035, 'head', { k: 0.04 });
        },
        { cell: 0.0115 },
      );
      // A quarter turn about x makes the flat side look forward. The ring (0.098) and the lens
      // (0.062) are smaller than this disc (0.112), so a dark rim stays visible around them.
      fig.solid(c.dark, (b) => b.disc(H(0, 0.205, 0.175), 0.112 * s, 0.035, 0.016, 'head', { turn: [90, 0, 0] }), {
        cell: 0.011,
      });
      fig.solid(c.trim, (b) => b.ring(H(0, 0.205, 0.208), 0.098 * s, 0.0125, 'head', { turn: [90, 0, 0] }), {
        cell: 0.0105,
        cover: false,
      });
      fig.solid(c.glow, (b) => b.ball(H(0, 0.205, 0.198), [0.062 * s, 0.062 * s, 0.035 * s], 'head'), {
        cell: 0.0105,
        cover: false,
      });
      break;
    case 'twin':
      fig.solid(
        shell,
        (b) => {
          b.box(H(0, 0.205, -0.01), [0.175 * s, 0.15 * s, 0.175 * s], 0.075, 'head');
          b.box(H(0, 0.07, 0.045), [0.1 * s, 0.06 * s, 0.11 * s], 0.03, 'head', { k: 0.03 });
          b.box(H(0, 0.305, 0.11), [0.15 * s, 0.028 * s, 0.1 * s], 0.02, 'head', { k: 0.02, turn: [12, 0, 0] });
        },
        { cell: 0.011 },
      );
      for (const [d] of SIDES) {
        fig.solid(
          c.dark,
          (b) => b.disc(H(d * 0.078, 0.2, 0.166), 0.064 * s, 0.026, 0.01, 'head', { turn: [90, 0, 0] }),
          { cell: 0.011 },
        );
        fig.solid(c.glow, (b) => b.ball(H(d * 0.078, 0.2, 0.186), [0.042 * s, 0.042 * s, 0.022 * s], 'head'), {
          cell: 0.0095,
          cover: false,
        });
      }
      break;
    case 'jaw':
      fig.solid(
        shell,
        (b) => {
          b.ball(H(0, 0.225, -0.02), [0.185 * s, 0.19 * s, 0.205 * s], 'head');
          b.cone(H(0, 0.25, 0.12), H(0, 0.16, 0.235), 0.09 * s, 0.04 * s, 'head', { k: 0.05 });
          for (const [d] of SIDES)
            b.ball(H(d * 0.105, 0.195, 0.185), [0.07 * s, 0.026 * s, 0.07 * s], 'head', {
              cut: true,
              k: 0.012,
              turn: [0, 0, d * 22],
            });
        },
        { cell: 0.0105 },
      );
      // Fills the two eye sockets cut into the shell and adds the lower jaw; the glowing eyes then
      // sit in front of it.
      fig.solid(
        c.dark,
        (b) => {
          b.box(H(0, 0.07, 0.07), [0.11 * s, 0.045 * s, 0.13 * s], 0.03, 'head');
          b.ball(H(0, 0.19, 0.03), [0.16 * s, 0.08 * s, 0.14 * s], 'head', { k: 0.01 });
        },
        { cell: 0.0115 },
      );
      for (const [d] of SIDES)
        fig.solid(
          c.glow,
          (b) =>
            b.ball(H(d * 0.1, 0.197, 0.145), [0.042 * s, 0.018 * s, 0.028 * s], 'head', { turn: [0, d * 30, d * 22] }),
          { cell: 0.009, cover: false },
        );
      break;
    case 'dome':
    case 'bulb':
      fig.solid(
        shell,
        (b) => {
          b.ball(H(0, 0.1, 0.0), [0.19 * s, 0.1 * s, 0.19 * s], 'head');
          b.disc(H(0, 0.135, 0), 0.2 * s, 0.026, 0.02, 'head', { k: 0.03 });
        },
        { cell: 0.0105, error: 0.0006 },
      );
      fig.solid(
        c.gem,
        (b) => {
          b.ball(H(0, 0.21, 0), [0.178 * s, 0.19 * s, 0.178 * s], 'head');
          // Leaves the glass standing only above y = 0.15, close over the collar disc at 0.135.
          b.slice(H(0, 0.15, 0), [0, -1, 0]);
        },
        { cell: 0.012, cover: false },
      );
      if (kind === 'bulb') lampFace(fig, H, s);
      else
        for (const [d] of SIDES)
          fig.solid(
            { c: '#ffffff', surface: 'glow' },
            (b) =>
              b.ball(H(d * 0.066, 0.225, 0.163), [0.03 * s, 0.045 * s, 0.014 * s], 'head', { turn: [0, d * 20, 0] }),
            { cell: 0.009, cover: false },
          );
      break;
  }
  for (const [d] of SIDES) {
    fig.solid(c.trim, (b) => b.disc(H(d * 0.195, 0.18, -0.01), 0.055 * s, 0.025, 0.012, 'head', { turn: [0, 0, 90] }), {
      cell: 0.0115,
    });
    // The blade narrows towards its end, but 1.04 - t never reaches 0, so the tip keeps a little
    // width. 'twin' gets antennae 0.12 higher.
    fig.mesh(
      c.trim,
      loft(
        [H(d * 0.21, 0.19, -0.01), H(d * 0.235, 0.34, -0.06), H(d * 0.225, 0.46 + (kind === 'twin' ? 0.12 : 0), -0.12)],
        { section: SECTION.blade, steps: 5, width: (t) => 0.034 * (1.04 - t), thick: () => 0.01, face: [d, 0, 0] },
      ),
      'head',
    );
  }
  fig.solid(c.dark, (b) => b.cone(plus(rig.at('neck'), 0, -0.03, 0), H(0, 0.08, 0), 0.05, 0.05, 'neck'), {
    cell: 0.014,
  });
}

/**
 * The tweak is spread last, so its values replace those of the build outright. A head of 1 in the
 * build becomes 0.94, but a tweaked head of 1.1 stays 1.1.
 */
export function rigOf({ build, tweak }: Look): Rig {
  const base = BUILD[build]!;
  return new Rig({ ...base, head: base.head * 0.94, ...tweak });
}

/**
 * The order matters where one step feeds the next: the torso goes into the chest piece, the chest
 * piece and legs into the lower garment, and the worn arms and legs into the guards.
 */
export function sculpt(look: Look): { rig: Rig; mesh: Joined } {
  const rig = rigOf(look);
  const fig = new Figure();
  const k = look.colours;
  const cloth: Cloth = {
    main: { c: k.main, to: darker(k.main, 0.3) },
    second: { c: k.second, to: darker(k.second, 0.25) },
    dark: { c: k.dark },
    metal: { c: k.metal, surface: 'metal' },
    trim: { c: k.trim, surface: 'metal' },
    glow: { c: k.glow, surface: 'glow' },
    gem: { c: k.glow, surface: 'gem' },
  };
  const machine = look.race === 'machine';
  const skin: Paint = machine ? cloth.metal : { c: look.face.skin, surface: 'skin' };
  // A bare chest simply paints the torso as skin; otherwise the suit is the dark colour with 22%
  // of the main one mixed in. Trousers take 42%, so they stand out from it.
  const suit: Paint = machine ? cloth.dark : look.chest === 'bare' ? skin : { c: blend(k.dark, k.main, 0.22) };
  const trousers = blend(k.dark, k.main, 0.42);

  if (machine) robotHead(fig, rig, look.skull ?? 'visor', cloth);
  else {
    // A helm hides everything, so no head is built under it, only a neck to join it to the body. A
    // crest keeps the head but drops the hair.
    const closed = look.headgear === 'helm';
    if (!closed)
      head(
        fig,
        rig,
        look.headgear === 'hood' || look.headgear === 'crest'
          ? 'none'
          : look.race === 'psionic' || look.race === 'demon'
            ? 'long'
            : 'round',
        look.face.skin,
      );
    else
      fig.solid(suit, (s) =>
        s.cone(plus(rig.at('neck'), 0, -0.03, 0), plus(rig.at('head'), 0, 0.08, 0), 0.055, 0.055, 'neck'),
      );
    const covered = closed || look.headgear === 'crest';
    if (!covered)
      hair(fig, rig, look.headgear === 'hood' ? 'fringe' : look.hair, {
        c: look.hairColour,
        to: darker(look.hairColour, 0.38),
        surface: 'hair',
      });
  }
  headgear(fig, rig, look.headgear, cloth);
  const body = torso(fig, rig, suit);
  const bareArms = !machine && look.sleeves === false;
  const armsWorn = arms(
    fig,
    rig,
    bareArms ? skin : look.chest === 'robe' || look.chest === 'coat' ? cloth.main : suit,
    bareArms ? 0 : 0.004,
  );
  if (machine)
    for (const [, n] of SIDES) {
      // The second entry of SIDES is the suffix of that side's bone names. The names and the four
      // variables must stay in the same order.
      const [A, F, T, K] = ['arm', 'fore', 'thigh', 'shin'].map((j) => rig.at(j + n)) as [V3, V3, V3, V3];
      const a = rig.build.arms,
        l = rig.build.legs;
      for (const j of ['arm', 'fore'] as const)
        fig.solid(cloth.trim, (s) => s.ball(rig.at(j + n), 0.069 * a, j + n), { cell: 0.0125 });
      // plates around upper arms and thighs
      fig.solid(cloth.metal, (s) => s.cone(lerp3(A, F, 0.4), lerp3(A, F, 0.72), 0.069 * a, 0.064 * a, 'arm' + n), {
        cell: 0.0125,
      });
      // The plate spans 30% to 66% of the thigh; the two leaning slices at 20% and 80% limit how
      // far its ends can reach past that.
      fig.solid(
        cloth.metal,
        (s) => {
          s.cone(lerp3(T, K, 0.3), lerp3(T, K, 0.66), 0.104 * l, 0.09 * l, 'thigh' + n);
          s.slice(plus(lerp3(T, K, 0.2), 0, 0, 0), [0, 1, -0.3], 0.008);
          s.slice(plus(lerp3(T, K, 0.8), 0, 0, 0), [0, -1, -0.2], 0.008);
        },
        { cell: 0.0135 },
      );
    }
  // Bare arms get bare hands unless the look is heavy. The last argument is true for weapons whose
  // grip is 'cast' or 'single'.
  hands(
    fig,
    rig,
    machine ? cloth.metal : bareArms && !look.heavy ? skin : cloth.dark,
    ['cast', 'single'].includes(GRIP[look.weapon].grip),
  );
  // The last paint is left out under a gown or with heavy gear; otherwise it is trim for machines
  // and the second colour for everyone else.
  const legsWorn = legs(
    fig,
    rig,
    machine ? cloth.dark : { c: trousers, to: darker(trousers, 0.25) },
    look.chest === 'robe' ? 0 : 0.006,
    look.lower === 'gown' || look.heavy ? undefined : machine ? cloth.trim : cloth.second,
  );
  boots(
    fig,
    rig,
    machine || look.heavy ? cloth.metal : cloth.second,
    cloth.dark,
    look.heavy ? 0.62 : 0.5,
    look.heavy ? 0.01 : 0,
  );
  const over = chest(fig, rig, look.chest, cloth, body);
  lower(fig, rig, look.lower, cloth, [...over, ...legsWorn]);
  shoulders(fig, rig, look.shoulder, cloth);
  // A robe goes without guards unless the look is heavy.
  if (look.chest !== 'robe' || look.heavy)
    guards(fig, rig, cloth, look.heavy ?? false, { arms: armsWorn, legs: legsWorn });
  back(fig, rig, look.back, cloth);
  // The tail is painted with `main`, so a copy of the cloth set swaps in metal or skin and the
  // original stays as it was.
  if (look.tail) tail(fig, rig, { ...cloth, main: machine ? cloth.metal : skin }, look.tail);
  weapon(fig, rig, look.weapon, {
    blade: k.metal,
    trim: k.trim,
    grip: k.dark,
    glow: k.glow,
    main: look.race === 'god' ? k.trim : k.main,
  });
  // Passing the names in rig order fixes the bone list the mesh is joined against, so the rig and
  // the mesh returned together belong to each other.
  return { rig, mesh: fig.join(rig.bones.map((b) => b.name)) };
}
