/** Turns a built figure of `content/art` into the model files of the client. */
import { Matrix4 } from 'three/src/math/Matrix4.js';
import { Quaternion } from 'three/src/math/Quaternion.js';
import { Vector3 } from 'three/src/math/Vector3.js';
import { KeyframeType } from '#engine/world/animation/KeyframeNode';
import { VertexDeclaration } from '#engine/world/drawing/VertexDeclaration';
import { VertexMesh } from '#engine/world/drawing/VertexMesh';
import type { Json } from '#engine/world/files/ParseJsonByte';
import { ArtReader } from './ArtReader';
import { haloMesh } from './halo';
import { roughly } from './rough';
import { type ClipSource, writeClip } from './writeClip';
import { writeDocument } from './writeDocument';
import { type MeshSource, writeMesh } from './writeMesh';

/** Files by their path below the folder of the model. */
export type Files = Record<string, Uint8Array>;

export interface Figure {
  files: Files;
  /** The model document, for a place from which `folder` leads to the files. Ships have a `material` in common. */
  document(folder: string, mesh: 'body' | 'close', material?: string): Uint8Array;
}

/** Ships have no face, and no ground below on which their shadow could lie. */
export const shipMaterial = (): Uint8Array =>
  writeDocument({
    version: 'MATERIAL:02',
    props: { type: 'NxToonMaterial', painted: true, renderPassParams: { 2: false } },
  });

const SKINNED = new VertexDeclaration([
  [VertexMesh.MESH_POSITION0, 3],
  [VertexMesh.MESH_NORMAL0, 3, 'byte', true],
  [VertexMesh.MESH_COLOR0, 4, 'ubyte', true],
  [VertexMesh.MESH_TEXTURECOORDINATE0, 2, 'ushort', true],
  [VertexMesh.MESH_BLENDINDICES0, 4, 'ubyte'],
  [VertexMesh.MESH_BLENDWEIGHT0, 4, 'ubyte', true],
]);

const COLOUR_AT = 16;
const VERTEX_SIZE = 32;
/** Colours vertices anew by their brightness. What kind of surface they are stays. */
function paint(vertices: Uint8Array, tint: readonly string[]): void {
  const ramp = tint.map((colour) => [1, 3, 5].map((at) => Number.parseInt(colour.slice(at, at + 2), 16)));
  for (let at = COLOUR_AT; at < vertices.length; at += VERTEX_SIZE) {
    const bright = (vertices[at]! * 0.3 + vertices[at + 1]! * 0.59 + vertices[at + 2]! * 0.11) / 255;
    const place = bright * (ramp.length - 1);
    const from = Math.min(ramp.length - 2, Math.floor(place));
    for (const i of [0, 1, 2])
      vertices[at + i] = ramp[from]![i]! + (ramp[from + 1]![i]! - ramp[from]![i]!) * (place - from);
  }
}

/** Movements that aren't needed in fights. */
const NEVER_FIGHTING = ['stand', 'standby01'];
/** Movements for close views, where figures stand relaxed. */
const CALM: Readonly<Record<string, string>> = { stand: 'idle', standby01: 'standby01', show: 'show' };

const BONES_AT = 24;
/** Gives vertices without a bone that of the nearest one: they would stay at the world's origin. */
function hold(vertices: Uint8Array): void {
  const view = new DataView(vertices.buffer, vertices.byteOffset);
  const all = Array.from({ length: vertices.length / VERTEX_SIZE }, (_, i) => i * VERTEX_SIZE);
  const isHeld = (at: number): boolean => view.getUint32(at + BONES_AT + 4) > 0;
  const place = (at: number): Vector3 => new Vector3(...[0, 4, 8].map((offset) => view.getFloat32(at + offset, true)));
  const loose = all.filter((at) => !isHeld(at));
  if (!loose.length) return;
  const held = all.filter(isHeld).map((at) => ({ at, place: place(at) }));
  for (const at of loose) {
    const own = place(at);
    const nearest = held.reduce((a, b) => (b.place.distanceToSquared(own) < a.place.distanceToSquared(own) ? b : a));
    vertices.copyWithin(at + BONES_AT, nearest.at + BONES_AT, nearest.at + VERTEX_SIZE);
  }
}

interface Bone {
  name: string;
  parent: number;
  /** Place, turn and size at rest. */
  rest: number[];
}

const CHANNELS = [KeyframeType.Rotation, KeyframeType.Position, KeyframeType.Scale];

function readClip(reader: ArtReader, paths: string[][]): ClipSource {
  const clip: ClipSource = {
    name: reader.text(),
    seconds: reader.number(),
    frameRate: 60,
    loop: reader.number() === 1,
    events: Array.from(reader.array(Float32Array), (time) => ({ time, eventName: 'Attack' })),
    nodes: [],
  };
  for (let count = reader.number(); count > 0; count--) {
    const ownerPath = paths[reader.number()]!;
    const type = CHANNELS[reader.number()]!;
    const times = reader.array(Uint16Array);
    const values = reader.array<Float32Array | Int16Array>(type === KeyframeType.Rotation ? Int16Array : Float32Array);
    clip.nodes.push({ type, ownerPath, times, values });
  }
  return clip;
}

function readSkinned(reader: ArtReader, names: string[], rest: Matrix4[]): MeshSource {
  const centre = [reader.number(), reader.number(), reader.number()];
  // the art's radius includes room for limbs, which the client adds itself
  const radius = reader.number() / 1.4;
  const vertices = reader.array(Uint8Array).slice();
  hold(vertices);
  return {
    declaration: SKINNED,
    bounds: { centre, radius },
    vertices,
    indices: reader.array(Uint16Array),
    bones: names.map((name, i) => ({ name, inverseBindPose: rest[i]!.clone().invert() })),
  };
}

/** Where each bone stands while the figure rests. */
function worldMatrices(bones: readonly Bone[]): Matrix4[] {
  const out: Matrix4[] = [];
  for (const { parent, rest } of bones) {
    const own = new Matrix4().compose(
      new Vector3().fromArray(rest),
      new Quaternion().fromArray(rest, 3),
      new Vector3().fromArray(rest, 7),
    );
    out.push(parent < 0 ? own : own.premultiply(out[parent]!));
  }
  return out;
}

function boneNode(bones: readonly Bone[], index: number): Json {
  const { name, rest } = bones[index]!;
  const props = { name, position: rest.slice(0, 3), rotation: rest.slice(3, 7), scale: rest.slice(7, 10) };
  const below = bones.flatMap((bone, i) => (bone.parent === index ? [boneNode(bones, i)] : []));
  return { type: 'Sprite3D', props, child: below };
}

/**
 * Writes `name/...` with everything that the figure consists of. The model documents `name.lhdata` are made apart,
 * because the game looks for figures in several folders.
 * @param fig bones, moves, face and the light mesh for battles
 * @param close the full mesh, for views that show the figure large
 * @param tint colours of the battle mesh, from dark to bright
 */
export function convertFigure(name: string, fig: Uint8Array, close?: Uint8Array, tint?: readonly string[]): Figure {
  const reader = new ArtReader(fig);
  const names = reader.text().split(' ');
  const parents = reader.array(Int16Array);
  const rest = reader.array(Float32Array);
  const skin = [...reader.array(Uint8Array)];
  const bones = names.map((bone, i) => ({
    name: bone,
    parent: parents[i]!,
    rest: [...rest.slice(i * 10, i * 10 + 10)],
  }));
  const standing = worldMatrices(bones);
  const pathOf = (i: number): string[] => (i < 0 ? [] : [...pathOf(parents[i]!), names[i]!]);
  const paths = bones.map((_, i) => pathOf(i));

  const files: Files = {};
  const clips: string[] = [];
  for (let count = reader.number(); count > 0; count--) {
    const clip = readClip(reader, paths);
    files[`${name}/${clip.name}.lani`] = writeClip(clip);
    clips.push(clip.name);
  }
  const face = reader.array(Uint8Array);
  if (face.length) files[`${name}/face.webp`] = face.slice();
  files[`${name}/material.lmatdata`] = writeDocument({
    version: 'MATERIAL:02',
    props: {
      type: 'NxToonMaterial',
      name,
      painted: true,
      textures: face.length ? [{ name: 'mainTexture', path: 'face.webp' }] : [],
    },
  });
  const skinNames = skin.map((i) => names[i]!);
  const skinPoses = skin.map((i) => standing[i]!);
  const body = readSkinned(reader, skinNames, skinPoses);
  if (tint) paint(body.vertices, tint);
  files[`${name}/body.lm`] = writeMesh({ ...body, rough: roughly(body) });
  const large = close && readSkinned(new ArtReader(close), skinNames, skinPoses);
  if (large) files[`${name}/close.lm`] = writeMesh(large);
  // in battles the camera's bloom effect does this
  const halo = large && haloMesh(large);
  if (halo) {
    files[`${name}/halo.lm`] = writeMesh(halo);
    files[`${name}/halo.lmatdata`] = writeDocument({ version: 'MATERIAL:02', props: { type: 'HaloMaterial' } });
  }

  return {
    files,
    document(folder, mesh, material = `${name}/material`) {
      const path = folder + name;
      const skinned = (part: string, meshFile: string, look: string): Json => ({
        type: 'SkinnedMeshSprite3D2',
        props: {
          name: part,
          meshPath: `${path}/${meshFile}.lm`,
          rootBone: names[0]!,
          materials: [{ path: `${folder}${look}.lmatdata` }],
        },
      });
      const isCalm = mesh === 'close' && clips.includes('stand');
      const states = clips
        .filter((clip) => (isCalm ? clip in CALM : !NEVER_FIGHTING.includes(clip)))
        .map((clip) => ({ name: isCalm ? CALM[clip]! : clip, clipPath: `${path}/${clip}.lani` }));
      return writeDocument({
        version: 'HIERARCHY:01',
        data: {
          type: 'Sprite3D',
          props: { name },
          components: [{ type: 'Animator2', playOnWake: true, layers: [{ name: 'Base Layer', weight: 1, states }] }],
          child: [
            skinned('body', mesh, material),
            ...(halo && mesh === 'close' ? [skinned('halo', 'halo', `${name}/halo`)] : []),
            ...bones.flatMap((bone, i) => (bone.parent < 0 ? [boneNode(bones, i)] : [])),
          ],
        },
      });
    },
  };
}
