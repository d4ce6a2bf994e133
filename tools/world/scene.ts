/** Turns the grounds of `content/art` into the scenes through which the party marches. */

import { VertexDeclaration } from '#engine/world/drawing/VertexDeclaration';
import { VertexMesh } from '#engine/world/drawing/VertexMesh';
import type { Json } from '#engine/world/files/ParseJsonByte';
import type { Ground } from '../../content/art/maps/grounds';
import { ArtReader } from './ArtReader';
import { boardsMesh } from './boards';
import { particleNodes } from './effect';
import type { Files } from './figure';
import { gateMesh } from './gates';
import type { Landmark } from './landmarks';
import { EYES, leaveOutHidden, SOLID } from './paintedMesh';
import { LIGHTNING, WEATHER } from './weather';
import { writeDocument } from './writeDocument';
import { writeMesh } from './writeMesh';

/** Colours of light and air, as the art gives them for each ground. */
export interface Air {
  fog: string;
  key: string;
  shade: string;
  rim: string;
}

/** Metres along which a ground repeats, and how often it is laid out to make one tile of the map: a minute's march. */
const GROUND_LENGTH = 12;
const REPEATS = 40;
/** What spans the way, in metres along the tile: two kinds of gates, and the landmark of the chapter. */
const SPANS = { gate: [18, 186, 204, 222, 396], other: [114, 300, 336], landmark: [62] };
/** Grounds with reflections, and where their mirror lies: around party and foes. */
const POLISHED: readonly Ground[] = ['mirror'];
const MIRROR = { position: [0, 0.015, 8], scale: [1.3, 1, 2.4] };
/** Under this sky there is lightning. */
const STORMY = 'chapter6';
/** Distance of the painted background. The fog ends a little before it, so that monsters come out of the fog. */
const DISTANCE = 38;
const AIR = [25, 44];
/** Metres that the picture of the clouds covers. */
const CLOUDS = 15;
/** The layer that mirrors leave out: they only show figures and the sky. */
const UNSEEN = 1;
/** Flat shadows lie at the height of the feet, so the ground is a little lower. */
const BELOW_FEET = -0.03;
/** The party marches towards +z; the art looks the other way. */
const TURNED = [0, 1, 0, 0];

const PICTURE = new VertexDeclaration([
  [VertexMesh.MESH_POSITION0, 3],
  [VertexMesh.MESH_TEXTURECOORDINATE0, 2],
]);

export function groundMesh(still: Uint8Array): Uint8Array {
  const reader = new ArtReader(still);
  const centre = [reader.number(), reader.number(), reader.number()];
  const radius = reader.number();
  const [vertices, indices] = leaveOutHidden(reader.array(Uint8Array), reader.array(Uint16Array), EYES.ground);
  return writeMesh({ declaration: SOLID, bounds: { centre, radius }, vertices, indices });
}

/** Round about the party: the painted distance, three times there and back, with its highest sky going on upwards. */
export function distanceMesh(): Uint8Array {
  const steps = 48;
  const radius = DISTANCE;
  const rows = [
    { height: 45, v: 0 },
    { height: 16, v: 0 },
    { height: -3.5, v: 1 },
  ];
  const values: number[] = [];
  const indices: number[] = [];
  for (let i = 0; i <= steps; i++) {
    // from the right over ahead to the left and behind
    const angle = (i / steps) * Math.PI * 1.5;
    const at = ((i / steps) * 3 + 0.5) % 2;
    for (const { height, v } of rows) {
      values.push(Math.cos(angle) * radius, height, Math.sin(angle) * radius, at > 1 ? 2 - at : at, v);
    }
    if (i < steps) for (const k of [0, 1, 3, 3, 1, 4, 1, 2, 4, 4, 2, 5]) indices.push(k + i * rows.length);
  }
  return writeMesh({
    declaration: PICTURE,
    bounds: { centre: [0, 20, 0], radius: radius * 1.3 },
    vertices: new Uint8Array(Float32Array.from(values).buffer),
    indices: Uint16Array.from(indices),
  });
}

/** A level square: the colour of the air where the ground ends, or what a polished ground mirrors. */
export function floorMesh(size: number): Uint8Array {
  const corners = [-size, 0, -size, 0, 0, size, 0, -size, 1, 0, -size, 0, size, 0, 1, size, 0, size, 1, 1];
  return writeMesh({
    declaration: PICTURE,
    bounds: { centre: [0, 0, 0], radius: size * 1.5 },
    vertices: new Uint8Array(Float32Array.from(corners).buffer),
    indices: Uint16Array.of(0, 2, 1, 1, 2, 3),
  });
}

const material = (props: Record<string, Json>): Uint8Array => writeDocument({ version: 'MATERIAL:02', props });
/** What the polished grounds need, below `distance/`. */
export const mirrorFiles = (): Files => ({
  'distance/mirror.lm': floorMesh(5),
  'distance/mirror.lmatdata': material({
    type: 'NxReflectionMaterial',
    vectors: [{ name: '_Color', value: [0.12, 1, 1, 0.34] }],
  }),
});

/** Neither outlines nor shadows. */
const PAINTED = { type: 'NxToonMaterial', painted: true, renderPassParams: { 1: false, 2: false } };

const colour = (hex: string): number[] => [1, 3, 5].map((at) => Number.parseInt(hex.slice(at, at + 2), 16) / 255);

/** Files that all scenes on a ground share, below `ground/`. */
export function groundFiles(kind: Ground, still: Uint8Array): Files {
  return {
    [`ground/${kind}.lm`]: groundMesh(still),
    [`ground/${kind}_gate.lm`]: gateMesh(kind, 0),
    [`ground/${kind}_other.lm`]: gateMesh(kind, 1),
    ...(kind === 'home' && { 'ground/home_boards.lm': boardsMesh() }),
    [`ground/${kind}.lmatdata`]: material(PAINTED),
    [`ground/${kind}_span.lmatdata`]: material({ ...PAINTED, hazy: true }),
  };
}

/** Clouds far below, on both sides of the way. They don't move, which shows that the party does. */
function seaMesh(): Uint8Array {
  const [wide, long] = [70, GROUND_LENGTH * REPEATS];
  const along = long / CLOUDS;
  const corners = [-wide, 0, 0, 0, 0, wide, 0, 0, 9, 0, -wide, 0, long, 0, along, wide, 0, long, 9, along];
  return writeMesh({
    declaration: PICTURE,
    bounds: { centre: [0, 0, long / 2], radius: Math.hypot(wide, long / 2) },
    vertices: new Uint8Array(Float32Array.from(corners).buffer),
    indices: Uint16Array.of(0, 2, 1, 1, 2, 3),
  });
}
export const seaFiles = (clouds: Uint8Array): Files => ({
  'distance/sea.lm': seaMesh(),
  'distance/clouds.webp': clouds,
});

/** Files that all scenes with the same distance share, below `distance/`. */
export function distanceFiles(name: string, picture: Uint8Array, air: Air): Files {
  return {
    [`distance/${name}.webp`]: picture,
    [`distance/${name}.lmatdata`]: material({
      type: 'NxUnlitNoFogMaterial',
      cull: 0,
      textures: [{ name: 'albedoTexture', path: `${name}.webp`, propertyParams: { wrapModeU: 1 } }],
    }),
    [`distance/${name}_sea.lmatdata`]: material({
      type: 'UnlitMaterial',
      textures: [{ name: 'albedoTexture', path: 'clouds.webp' }],
      vectors: [{ name: 'albedoColor', value: [...colour(air.fog).map((part) => Math.min(1, part * 1.06)), 1] }],
    }),
    [`distance/${name}_floor.lmatdata`]: material({
      type: 'NxUnlitNoFogMaterial',
      vectors: [{ name: 'albedoColor', value: [...colour(air.fog), 1] }],
    }),
  };
}

const mesh = (name: string, path: string, materialPath: string, props: Record<string, Json> = {}): Json => ({
  type: 'MeshSprite3D',
  props: { name, meshPath: path, materials: [{ path: materialPath }], ...props },
});

/** The scene document: "obj" holds those who act, its "move" what goes along with the camera, "map" the ground. */
export function sceneDocument(id: string, kind: Ground, distant: string, air: Air, landmark?: Landmark): Uint8Array {
  const ground = `../ground/${kind}`;
  const far = `../distance/${distant}`;
  const layers = kind === 'home' ? [ground, `${ground}_boards`] : [ground];
  const strips = Array.from({ length: REPEATS }, (_, i) =>
    // separate strips, so that those out of sight aren't drawn
    layers.map((layer) =>
      mesh('strip', `${layer}.lm`, `${ground}.lmatdata`, {
        position: [0, BELOW_FEET, i * GROUND_LENGTH],
        layer: UNSEEN,
        rotation: TURNED,
      }),
    ),
  ).flat();
  const distance = mesh('distance', '../distance/distance.lm', `${far}.lmatdata`);
  const floor = mesh('floor', '../distance/floor.lm', `${far}_floor.lmatdata`, {
    position: [0, -0.6, 0],
    layer: UNSEEN,
  });
  const weather = mesh('weather', '../weather/weather.lm', `../weather/${WEATHER[kind]}.lmatdata`);
  const lightning = particleNodes(LIGHTNING, { materials: '../../effect3d/sheet/', looping: true, scale: 1 });
  const mirror = mesh('reflection', '../distance/mirror.lm', '../distance/mirror.lmatdata', MIRROR);
  const move = {
    type: 'Sprite3D',
    props: { name: 'move' },
    child: [
      distance,
      floor,
      weather,
      ...(POLISHED.includes(kind) ? [mirror] : []),
      ...(distant === STORMY ? lightning : []),
    ],
  };
  const spans = Object.entries(landmark ? SPANS : { gate: SPANS.gate }).flatMap(([what, places]) =>
    places.map((z) =>
      mesh(what, `${ground}_${what === 'landmark' ? landmark : what}.lm`, `${ground}_span.lmatdata`, {
        position: [0, BELOW_FEET, z],
      }),
    ),
  );
  const sea = mesh('sea', '../distance/sea.lm', `${far}_sea.lmatdata`, {
    position: [0, -0.55, -GROUND_LENGTH / 2],
    layer: UNSEEN,
  });
  const hide = { type: 'Sprite3D', props: { name: 'hide' }, child: spans };
  const tile = {
    type: 'Sprite3D',
    props: { name: `${kind}_${GROUND_LENGTH * REPEATS}` },
    child: [...strips, sea, hide],
  };
  return writeDocument({
    version: 'SCENE3D:01',
    data: {
      type: 'Scene3D',
      props: { name: id },
      components: [
        { type: 'SceneMood', ...air, fogRange: AIR, keyDirection: [-0.5, 0.9, -0.35], rimDirection: [0.5, 0.4, 0.75] },
      ],
      child: [
        { type: 'Sprite3D', props: { name: 'obj' }, child: [move] },
        { type: 'Sprite3D', props: { name: 'map' }, child: [tile] },
      ],
    },
  });
}
