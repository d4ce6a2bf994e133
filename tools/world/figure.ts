/** Turns a built figure of `content/art` into the model files of the client. */
import { Matrix4 } from 'three/src/math/Matrix4.js';
import { Quaternion } from 'three/src/math/Quaternion.js';
import { Vector3 } from 'three/src/math/Vector3.js';
import { KeyframeType } from '#engine/world/KeyframeNode';
import type { Json } from '#engine/world/ParseJsonByte';
import { VertexDeclaration } from '#engine/world/VertexDeclaration';
import { VertexMesh } from '#engine/world/VertexMesh';
import { type ClipSource, writeClip } from './writeClip';
import { writeDocument } from './writeDocument';
import { writeMesh } from './writeMesh';

/** Files by their path below the folder of the model. */
export type Files = Record<string, Uint8Array>;

/** Ground and scenery. */
export const STILL = new VertexDeclaration([
  [VertexMesh.MESH_POSITION0, 3],
  [VertexMesh.MESH_NORMAL0, 3, 'byte', true],
  [VertexMesh.MESH_COLOR0, 4, 'ubyte', true],
]);
const SKINNED = new VertexDeclaration([
  [VertexMesh.MESH_POSITION0, 3],
  [VertexMesh.MESH_NORMAL0, 3, 'byte', true],
  [VertexMesh.MESH_COLOR0, 4, 'ubyte', true],
  [VertexMesh.MESH_TEXTURECOORDINATE0, 2, 'ushort', true],
  [VertexMesh.MESH_BLENDINDICES0, 4, 'ubyte'],
  [VertexMesh.MESH_BLENDWEIGHT0, 4, 'ubyte', true],
]);

type Typed = Uint8Array | Int16Array | Uint16Array | Float32Array;
type TypedClass<T extends Typed> = {
  new (buffer: ArrayBuffer, offset: number, length: number): T;
  BYTES_PER_ELEMENT: number;
};

/** Reads the art's own files: arrays behind their lengths, padded to four bytes. */
class ArtReader {
  private at = 0;
  private readonly buffer: ArrayBuffer;
  constructor(file: Uint8Array) {
    this.buffer = new Uint8Array(file).buffer;
  }
  number(): number {
    this.at += 4;
    return new DataView(this.buffer).getFloat32(this.at - 4, true);
  }
  array<T extends Typed>(type: TypedClass<T>): T {
    const length = this.number();
    const data = new type(this.buffer, this.at, length);
    this.at += Math.ceil((length * type.BYTES_PER_ELEMENT) / 4) * 4;
    return data;
  }
  text(): string {
    return new TextDecoder().decode(this.array(Uint8Array));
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
    frameRate: 45,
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

function convertMesh(reader: ArtReader, declaration: VertexDeclaration, bones: string[], rest: Matrix4[]): Uint8Array {
  const centre = [reader.number(), reader.number(), reader.number()];
  // the art adds room for swinging limbs, which the client does too
  const radius = reader.number() / (bones.length ? 1.4 : 1);
  return writeMesh({
    declaration,
    bounds: { centre, radius },
    vertices: reader.array(Uint8Array),
    indices: reader.array(Uint16Array),
    bones: bones.map((name, i) => ({ name, inverseBindPose: rest[i]!.clone().invert() })),
  });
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
 * @param fig bones, moves, face and the light mesh for battles
 * @param close the full mesh, for views that show the figure large
 */
export function convertFigure(name: string, fig: Uint8Array, close?: Uint8Array): Files {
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
  const paths = bones.map(({ name: bone, parent }) => [parent, bone] as const);
  const pathOf = (i: number): string[] => (i < 0 ? [] : [...pathOf(paths[i]![0]), paths[i]![1]]);

  const files: Files = {};
  const states: Json[] = [];
  for (let count = reader.number(); count > 0; count--) {
    const clip = readClip(
      reader,
      bones.map((_, i) => pathOf(i)),
    );
    files[`${name}/${clip.name}.lani`] = writeClip(clip);
    states.push({ name: clip.name, clipPath: `${name}/${clip.name}.lani` });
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
  const model = (mesh: string): Uint8Array =>
    writeDocument({
      version: 'HIERARCHY:01',
      data: {
        type: 'Sprite3D',
        props: { name },
        components: [{ type: 'Animator2', playOnWake: true, layers: [{ name: 'Base Layer', weight: 1, states }] }],
        child: [
          {
            type: 'SkinnedMeshSprite3D2',
            props: {
              name: 'body',
              meshPath: `${name}/${mesh}`,
              rootBone: names[0]!,
              materials: [{ path: `${name}/material.lmatdata` }],
            },
          },
          ...bones.flatMap((bone, i) => (bone.parent < 0 ? [boneNode(bones, i)] : [])),
        ],
      },
    });
  files[`${name}/body.lm`] = convertMesh(reader, SKINNED, skinNames, skinPoses);
  files[`${name}.lhdata`] = model('body.lm');
  if (close) files[`${name}/close.lm`] = convertMesh(new ArtReader(close), SKINNED, skinNames, skinPoses);
  return files;
}
