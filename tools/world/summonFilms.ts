/**
 * The films of a summoning. The eye glides to a gate that gathers light; its colour tells what comes. Then it opens, and
 * a card falls out for each hero.
 */
import type { Json } from '#engine/world/files/ParseJsonByte';
import type { Effect } from '../../content/art/fx/effects';
import { effectDocument, type Manner, particleNodes } from './effect';
import type { Files } from './figure';
import { joinedMesh } from './paintedMesh';
import { arrival, CARD_WAITS, card, FLIGHT, flight } from './summon/cards';
import { gateNodes, innerRing, outerRing, rocks, skyMesh } from './summon/gate';
import { animator, clip, solid } from './summon/motions';
import { APPROACH, approach, CAMERA, drift, FALL, GATE, LONGEST, passed, told } from './summon/passage';
import { BLUE, FAR, GOLD, LENS, SKY, SPACE, type Tint, VIOLET } from './summon/space';
import { writeDocument } from './writeDocument';

/** The first in the middle, nine around. */
const PLACES: [number, number][] = [
  [0, 0],
  [-1.12, 2.3],
  [0, 2.3],
  [1.12, 2.3],
  [1.12, 0.77],
  [1.12, -0.77],
  [0.6, -2.3],
  [-0.6, -2.3],
  [-1.12, -0.77],
  [-1.12, 0.77],
];

/**
 * Builds one whole scene. Its animator plays `summon/<name>.lani`, so `summonFilms` must write a
 * clip under the same name beside it. The camera has to be called `CAMERA`, since the tracks of
 * `approach` and `drift` look for their node by that name.
 */
function film(name: string, effect: Effect, gate: Json[], manner: Manner): Uint8Array {
  // The places are children of the camera, so they keep their spot on the screen while it glides
  // or sways. At ten metres a lens of 40 degrees shows about 3.6 up and down, which leaves room
  // around the rows at 2.3.
  const places = PLACES.map(([x, y], i): Json => {
    // Names count from one with two digits: the first entry becomes 01, the tenth 10.
    const place = String(i + 1).padStart(2, '0');
    return { type: 'Sprite3D', props: { name: place, position: [x, y, FAR] } };
  });
  const camera: Json = {
    type: 'Camera',
    props: { name: CAMERA, clearFlag: 0, clearColor: SPACE, fieldOfView: LENS, farPlane: 100 },
    child: places,
  };
  // `looping` comes after the spread so that it wins over the manner handed in. The sky goes on
  // for as long as the film is shown, while the film's own effect keeps the manner of the caller.
  const sky = particleNodes({ length: 1.2, parts: SKY }, { ...manner, looping: true });
  return writeDocument({
    version: 'HIERARCHY:01',
    data: {
      type: 'Sprite3D',
      props: { name },
      components: [animator(`summon/${name}.lani`)],
      child: [camera, ...gate, ...sky, ...particleNodes(effect, manner)],
    },
  });
}

/** The first is for heroes of one, two and three stars, so its card shows none. */
const LIGHTS: [name: string, colour: Tint, dark: string, stars: number, size: number][] = [
  ['bai', BLUE, '#16265c', 0, 1.1],
  ['cai', VIOLET, '#2e1458', 4, 1.22],
  ['huang', GOLD, '#5c2408', 5, 1.36],
];
/**
 * Returns 24 files by path: nine that the films share or consist of, and five for each of the
 * three lights. Documents refer to meshes and clips by path only, so a file renamed here must be
 * renamed in the `solid` or `animator` call that names it, too.
 */
export function summonFilms(materials: string): Files {
  const manner: Manner = { materials, looping: false, scale: 1 };
  const files: Files = {
    'summon/solid.lmatdata': writeDocument({
      version: 'MATERIAL:02',
      props: { type: 'NxToonMaterial', painted: true, renderPassParams: { 2: false } },
    }),
    'summon/outer.lm': joinedMesh(outerRing),
    'summon/inner.lm': joinedMesh(innerRing),
    'summon/rocks.lm': joinedMesh(rocks),
    'summon/sky.lm': skyMesh(),
    'summon/UI_zhdh.lani': clip({ name: 'film', seconds: APPROACH, nodes: approach }),
    'summon/zhaohuan_02.lani': clip({ name: 'film', seconds: LONGEST, nodes: drift }),
    'UI_zhdh.lhdata': film('UI_zhdh', GATE, gateNodes(FAR, 1), manner),
    'zhaohuan_02.lhdata': film('zhaohuan_02', FALL, gateNodes(FAR * 2.5, 2.1), manner),
  };
  // The index in `LIGHTS` is also the rank that `told` takes, so the order matters: 0 gets no
  // bolts, 1 gets them, 2 also gets the stars behind the gate. The cast holds only while there are
  // three entries.
  LIGHTS.forEach(([name, colour, dark, stars, size], great) => {
    files[`zhaohuan_01_${name}.lhdata`] = effectDocument(
      `zhaohuan_01_${name}`,
      told(colour, great as 0 | 1 | 2),
      manner,
    );
    files[`zhaohuan_03_${name}.lhdata`] = effectDocument(`zhaohuan_03_${name}`, passed(colour), manner);
    files[`summon/card_${name}.lm`] = joinedMesh(card(colour, dark, stars));
    // The clip outlasts the wait and the flight together by 0.4 seconds.
    files[`summon/card_${name}.lani`] = clip({ name: 'film', seconds: CARD_WAITS + FLIGHT + 0.4, nodes: flight(size) });
    // The card's mesh and clip are the two files written just above, found again by the same name.
    // It starts at a thousandth of its size, so it is practically unseen at first. Only the light
    // with five stars passes `true` to `arrival`.
    files[`zhaohuan_02_${name}.lhdata`] = writeDocument({
      version: 'HIERARCHY:01',
      data: {
        type: 'Sprite3D',
        props: { name: `zhaohuan_02_${name}` },
        components: [animator(`summon/card_${name}.lani`)],
        child: [
          solid('card', `card_${name}`, { scale: [0.001, 0.001, 0.001] }),
          ...particleNodes(arrival(colour, size, stars === 5), manner),
        ],
      },
    });
  });
  return files;
}
