/** Piloted giants: the bones and moves of an upright figure, under blocks of armour. */

import { loft, move, plate, SECTION } from '../geo/loft';
import type { V3 } from '../geo/solid';
import { lerp3, plus, SIDES } from './body';
import { Figure, type Joined, type Paint } from './figure';
import type { Career, Colours, Race } from './hero';
import { Rig } from './rig';

export interface MechLook {
  race: Race;
  career: Career;
  colours: Colours;
  /** what the forearms end in */
  arms: 'fists' | 'guns' | 'blades' | 'drill';
  /**
   * The choice sits on the chest, except for fins, which hang on the wing bones and so move when a
   * pose spreads the wings. With none, only the nozzles remain on the back.
   */
  pods: 'missiles' | 'fins' | 'cannons' | 'none';
  /**
   * A dome gets a round eye and no slot; horned only pulls the tips of the two crest blades
   * further out, 0.22 instead of 0.12.
   */
  head: 'slit' | 'dome' | 'horned';
}

/**
 * Builds the rig first, because the armour is placed from its joints at rest, with fixed offsets
 * fitted to these proportions. A change of the build moves the joints but not the block sizes. Rig
 * and mesh belong together: parts are tied to bones by name.
 */
export function mech(l: MechLook): { rig: Rig; mesh: Joined } {
  const rig = new Rig({
    size: 1.3,
    head: 0.6,
    shoulders: 1.85,
    chest: 1.7,
    waist: 1.25,
    hips: 1.5,
    arms: 1.7,
    legs: 1.6,
    tall: 0.92,
    reach: 1.16,
    female: 0,
  });
  const f = new Figure(),
    k = l.colours;
  const main: Paint = { c: k.main, surface: 'metal' },
    second: Paint = { c: k.second, surface: 'metal' },
    steel: Paint = { c: k.metal, surface: 'metal' },
    dark: Paint = { c: k.dark };
  // glow and gem take the same colour and differ in their surface alone.
  const trim: Paint = { c: k.trim, surface: 'metal' },
    glow: Paint = { c: k.glow, surface: 'glow' },
    gem: Paint = { c: k.glow, surface: 'gem' };
  const C = rig.at('chest'),
    H = rig.at('hips'),
    S = rig.at('spine'),
    N = rig.at('head');
  // Makes one separate solid from one block. Shapes that cut or blend with each other need a
  // shared f.solid call instead, as the torso below does.
  const box = (p: Paint, c: V3, h: V3, bone: string, turn: V3 = [0, 0, 0], round = 0.022): void => {
    f.solid(p, (s) => s.box(c, h, round, bone, { turn }), { cell: 0.0165, error: 0.0015 });
  };

  // torso: a wedge with a cockpit
  f.solid(
    main,
    (s) => {
      s.box(plus(C, 0, 0.08, 0), [0.27, 0.15, 0.19], 0.04, 'chest');
      s.box(plus(C, 0, 0.05, 0.15), [0.17, 0.12, 0.1], 0.035, 'chest', { turn: [-14, 0, 0], k: 0.02 });
      // Hollows the front of the two blocks before it. The gem ball that follows sits at almost
      // the same height and further back, so it shows in the opening as the cockpit.
      s.box(plus(C, 0, 0.06, 0.25), [0.105, 0.06, 0.05], 0.02, 'chest', { cut: true, k: 0.01 });
    },
    { cell: 0.016 },
  );
  f.solid(gem, (s) => s.ball(plus(C, 0, 0.065, 0.185), [0.115, 0.07, 0.065], 'chest'), { cell: 0.014, cover: false });
  // d flips the sideways offset and the yaw, so one description serves both halves.
  for (const [d] of SIDES) {
    box(second, plus(C, d * 0.2, 0.05, 0.17), [0.07, 0.1, 0.045], 'chest', [-10, d * 22, 0]);
    // Three dark slats at heights 0.09, 0.045 and 0. They share the turn of the plate behind them,
    // or they would stick out at one end.
    for (let i = 0; i < 3; i++)
      box(dark, plus(C, d * 0.21, 0.09 - i * 0.045, 0.215), [0.045, 0.009, 0.02], 'chest', [-10, d * 22, 0], 0.006);
  }
  f.solid(
    dark,
    (s) => {
      // Fills the gap between chest and hips. It follows the spine bone alone and stays stiff when
      // the torso bends.
      s.cone(plus(C, 0, -0.05, 0), plus(H, 0, 0.02, 0), 0.13, 0.12, 'spine');
    },
    { cell: 0.02 },
  );
  for (let i = 0; i < 2; i++) box(steel, plus(S, 0, 0.05 - i * 0.07, 0.02), [0.14 - i * 0.012, 0.024, 0.125], 'spine');
  box(main, plus(H, 0, -0.01, 0.01), [0.15, 0.075, 0.13], 'hips');
  box(trim, plus(H, 0, -0.05, 0.14), [0.05, 0.09, 0.03], 'hips', [12, 0, 0]);
  // small head sunk between the shoulders
  f.solid(
    second,
    (s) => {
      s.ball(plus(N, 0, 0.08, 0.02), [0.1, 0.095, 0.115], 'head');
      s.box(plus(N, 0, 0.035, 0.07), [0.07, 0.04, 0.06], 0.02, 'head', { k: 0.02 });
      // The slot must have the height of the glowing ball made next, 0.085, for the light to show
      // through it.
      if (l.head !== 'dome')
        s.box(plus(N, 0, 0.085, 0.13), [0.075, 0.016, 0.04], 0.008, 'head', { cut: true, k: 0.006 });
    },
    { cell: 0.0125 },
  );
  f.solid(
    glow,
    (s) =>
      l.head === 'dome'
        ? s.ball(plus(N, 0, 0.085, 0.1), [0.046, 0.046, 0.035], 'head')
        : s.ball(plus(N, 0, 0.085, 0.06), [0.08, 0.022, 0.066], 'head'),
    { cell: 0.0115, cover: false },
  );
  for (const [d] of SIDES)
    f.mesh(
      trim,
      loft(
        [
          plus(N, d * 0.05, 0.13, 0.06),
          plus(N, d * 0.13, 0.22, 0.02),
          plus(N, d * (l.head === 'horned' ? 0.22 : 0.12), 0.36, -0.04),
        ],
        {
          section: SECTION.blade,
          steps: 5,
          // Narrows towards the tip. The floor of 0.02 keeps a sliver of width there, so the end
          // doesn't collapse to nothing.
          width: (t) => 0.036 * Math.max(0.02, 1 - t),
          thick: () => 0.012,
          face: [0, 0, 1],
        },
      ),
      'head',
    );

  // n completes the bone names and d mirrors the offsets. Parts tied to a bone of the wrong side
  // would fly off with the other limb.
  for (const [d, n] of SIDES) {
    const A = rig.at('arm' + n),
      F = rig.at('fore' + n),
      W = rig.at('hand' + n),
      G = rig.at('grip' + n),
      q = Math.SQRT1_2;
    const T = rig.at('thigh' + n),
      K = rig.at('shin' + n),
      B = rig.at('foot' + n);
    // Arms rest at 45 degrees, outward and down. This turn lays blocks along them; q does the same
    // for offsets, and the two must agree.
    const tilt: V3 = [0, 0, d * 45];
    f.solid(
      dark,
      (s) => {
        s.cone(A, F, 0.068, 0.058, 'arm' + n);
        s.cone(F, W, 0.06, 0.05, 'fore' + n, { k: 0.02 });
      },
      { cell: 0.018 },
    );
    f.solid(
      steel,
      (s) => {
        // Tied to the forearm and centred on the elbow, so the ball stays in place and covers the
        // joint while the arm bends.
        s.ball(F, 0.078, 'fore' + n);
        s.ball(plus(A, -d * 0.02, 0, 0), 0.1, 'arm' + n, { k: 0.005 });
      },
      { cell: 0.016 },
    );
    // shoulder block
    box(main, plus(A, d * 0.06, 0.05, 0), [0.125, 0.11, 0.155], 'arm' + n, [0, 0, -d * 14], 0.035);
    // Has the turn and the bone of the shoulder block, as the lamp below does, so the three swing
    // with the arm as one piece.
    box(trim, plus(A, d * 0.075, -0.05, 0), [0.12, 0.02, 0.15], 'arm' + n, [0, 0, -d * 14], 0.012);
    box(glow, plus(A, d * 0.165, 0.03, 0), [0.03, 0.016, 0.09], 'arm' + n, [0, 0, -d * 14], 0.008);
    // forearm block
    const mid = lerp3(F, W, 0.62);
    box(main, mid, [0.092, 0.13, 0.1], 'fore' + n, tilt, 0.03);
    // Shifted square to the forearm, outward and up by 0.07 times q, about 0.049 each way, which
    // puts the plate on the outer face.
    box(second, plus(mid, d * 0.07 * q, 0.07 * q, 0), [0.04, 0.11, 0.066], 'fore' + n, tilt, 0.016);
    // A place near the grip: x runs on along the forearm, z to the front. On the side where d is
    // 1, along(0.2, 0) lies 0.141 outward and 0.141 down, still 0.2 away.
    const along = (x: number, z: number): V3 => plus(G, d * x * q, -x * q, z);
    if (l.arms === 'guns') {
      for (const z of [-0.045, 0.045])
        f.mesh(
          steel,
          loft([along(-0.08, z), along(0.2, z)], { steps: 1, width: () => 0.036, section: SECTION.fine }),
          'hand' + n,
        );
      // The lights sit at 0.2, where the barrels end; a new barrel length has to change both.
      for (const z of [-0.045, 0.045])
        f.solid(glow, (s) => s.ball(along(0.2, z), 0.03, 'hand' + n), { cell: 0.0115, cover: false });
    } else if (l.arms === 'drill') {
      f.mesh(
        trim,
        loft([along(-0.04, 0), along(0.1, 0), along(0.34, 0)], {
          steps: 12,
          section: SECTION.hexa,
          // A cone with about eight ripples of 14 percent along its length, which read as the
          // thread of the drill.
          width: (t) => 0.1 * Math.max(0.02, 1 - t) * (1 + 0.14 * Math.sin(t * 50)),
        }),
        'hand' + n,
        25,
      );
    } else {
      // Serves fists and blades alike: blades are added to a closed hand and don't replace it.
      f.solid(
        steel,
        (s) => {
          s.box(along(0, 0), [0.06, 0.062, 0.085], 0.022, 'hand' + n, { turn: tilt });
          // Three fingers side by side, at -0.056, 0 and 0.056.
          for (let i = 0; i < 3; i++)
            s.box(along(0.06, (i - 1) * 0.056), [0.038, 0.05, 0.025], 0.012, 'hand' + n, { turn: tilt, k: 0.002 });
        },
        { cell: 0.0145 },
      );
      // Follows the forearm and not the hand, so the blade stays in line with the arm when the
      // wrist turns to aim.
      if (l.arms === 'blades')
        f.mesh(
          gem,
          loft([along(-0.12, 0.1), along(0.12, 0.14), along(0.46, 0.1)], {
            steps: 8,
            section: SECTION.sword,
            // Full width up to 0.6, then a straight taper: at 0.8 it is (1 - 0.8) / 0.4, half of
            // 0.05. The floor keeps the point from vanishing.
            width: (t) => 0.05 * (t > 0.6 ? Math.max(0.03, (1 - t) / 0.4) : 1),
            thick: () => 0.013,
            face: [d * q, q, 0],
          }),
          'fore' + n,
          20,
        );
    }
    // legs
    f.solid(
      dark,
      (s) => {
        s.cone(T, K, 0.085, 0.07, 'thigh' + n);
        s.cone(K, B, 0.07, 0.055, 'shin' + n, { k: 0.02 });
      },
      { cell: 0.02 },
    );
    box(main, plus(lerp3(T, K, 0.45), d * 0.03, 0, 0.035), [0.092, 0.12, 0.09], 'thigh' + n, [0, 0, d * 4], 0.03);
    // Tied to the shin, so the knee plate turns with the lower leg and leaves the thigh when the
    // knee bends.
    box(steel, plus(K, d * 0.005, 0.01, 0.07), [0.07, 0.07, 0.045], 'shin' + n, [-8, 0, 0], 0.024);
    f.solid(
      main,
      (s) => {
        s.box(plus(lerp3(K, B, 0.62), d * 0.01, 0, 0.01), [0.1, 0.14, 0.105], 0.035, 'shin' + n);
        // Widens the armour just above the ankle. It belongs to the shin, so the foot can pitch
        // beneath it.
        s.box(plus(lerp3(K, B, 0.9), d * 0.01, 0, -0.01), [0.12, 0.05, 0.125], 0.03, 'shin' + n, { k: 0.03 });
      },
      { cell: 0.017 },
    );
    box(glow, plus(lerp3(K, B, 0.55), d * 0.01, 0, 0.115), [0.022, 0.06, 0.012], 'shin' + n, [0, 0, 0], 0.006);
    f.solid(
      second,
      (s) => {
        s.box(plus(B, d * 0.01, -0.045, 0.05), [0.1, 0.04, 0.16], 0.03, 'foot' + n);
      },
      { cell: 0.017 },
    );
    box(steel, plus(B, d * 0.01, -0.05, 0.19), [0.085, 0.032, 0.05], 'foot' + n, [0, 0, 0], 0.016);
    // what stands on the back
    const P = plus(C, d * 0.2, 0.25, -0.16);
    if (l.pods === 'missiles') {
      box(second, P, [0.105, 0.085, 0.13], 'chest', [-12, 0, 0]);
      // Two rows of three: i % 3 picks the column, i < 3 the upper row. i = 4 is the middle of the
      // lower row at height -0.007. Odd and even colours make a chequered pattern.
      for (let i = 0; i < 6; i++)
        f.solid(
          i % 2 ? glow : trim,
          (s) =>
            s.ball(
              plus(P, ((i % 3) - 1) * 0.06, (i < 3 ? 0.032 : -0.032) + 0.025, 0.128),
              [0.022, 0.022, 0.03],
              'chest',
            ),
          { cell: 0.012, cover: false },
        );
    } else if (l.pods === 'cannons') {
      box(second, plus(P, 0, 0, -0.02), [0.07, 0.08, 0.12], 'chest');
      f.mesh(
        steel,
        loft([plus(P, 0, 0.03, 0), plus(P, 0, 0.05, 0.42)], {
          steps: 4,
          section: SECTION.fine,
          // The last 30 percent of the barrel is thicker and forms the muzzle.
          width: (t) => (t > 0.7 ? 0.052 : 0.038),
        }),
        'chest',
      );
      f.solid(glow, (s) => s.ball(plus(P, 0, 0.05, 0.42), 0.036, 'chest'), { cell: 0.012, cover: false });
    } else if (l.pods === 'fins') {
      // Later fins are smaller, lower and further back. The outline is flat; the move mirrors it
      // with d and sweeps it back by 0.3 of its width, so the first tip at 0.36 ends 0.108 behind
      // its root.
      for (let i = 0; i < 3; i++)
        f.mesh(
          i === 1 ? gem : main,
          move(
            plate(
              [
                [0, 0],
                [0.08, 0.05],
                [0.36 - i * 0.07, 0.5 - i * 0.14],
                [0.12, 0.16],
                [0, 0.1],
              ],
              0.03,
              0.01,
            ),
            (x, y, z) => plus(P, d * x - d * 0.04, y - 0.1 - i * 0.07, z - i * 0.03 - x * 0.3),
          ),
          'wing' + n,
          20,
        );
    }
    f.solid(steel, (s) => s.cone(plus(C, d * 0.11, 0.08, -0.2), plus(C, d * 0.13, -0.1, -0.24), 0.07, 0.06, 'chest'), {
      cell: 0.0165,
    });
    // A flame that starts just under the nozzle and narrows from 0.045 to 0.008.
    f.solid(
      glow,
      (s) => s.cone(plus(C, d * 0.13, -0.14, -0.245), plus(C, d * 0.135, -0.26, -0.26), 0.045, 0.008, 'chest'),
      { cell: 0.0145, cover: false },
    );
  }
  // The names go in the order of rig.bones, taken from the same rig that is returned.
  return { rig, mesh: f.join(rig.bones.map((b) => b.name)) };
}
