/** Triangles of a model on their way from the sculptor's mesh to the client's: fewer, and packed tightly. */
import type { Primitive } from '@gltf-transform/core';
import { MeshoptSimplifier } from 'meshoptimizer';
import { Box3, type Matrix4, Sphere, Vector3 } from 'three';
import type { ByteWriter } from './ByteWriter';

/** Vertices as plain numbers, in real metres. */
export interface Surface {
  count: number;
  position: Float32Array;
  normal: Float32Array;
  colour: Float32Array;
  uv: Float32Array;
  bones: Float32Array;
  weights: Float32Array;
  indices: Uint32Array;
}

/** Bytes of a vertex: place 12, normal 4, colour 4; figures add face picture 4, bones 4 and their pull 4. */
const STILL = 20;
const SKINNED = 32;

export function surfaceOf(prim: Primitive, toMetres: Matrix4): Surface {
  const count = prim.getAttribute('POSITION')!.getCount();
  const read = (name: string, size: number): Float32Array => {
    const from = prim.getAttribute(name);
    const out = new Float32Array(count * size);
    const one: number[] = [];
    for (let i = 0; from && i < count; i++) {
      from.getElement(i, one);
      for (let k = 0; k < size; k++) out[i * size + k] = one[k];
    }
    return out;
  };
  const position = read('POSITION', 3);
  const v = new Vector3();
  for (let i = 0; i < count; i++) {
    v.fromArray(position, i * 3).applyMatrix4(toMetres);
    // whole fractions of a millimetre pack far better than arbitrary numbers
    v.multiplyScalar(2048)
      .round()
      .divideScalar(2048)
      .toArray(position, i * 3);
  }
  return {
    count,
    position,
    normal: read('NORMAL', 3),
    colour: read('COLOR_0', 4),
    uv: read('TEXCOORD_0', 2),
    bones: read('JOINTS_0', 4),
    weights: read('WEIGHTS_0', 4),
    indices: new Uint32Array(prim.getIndices()!.getArray()!),
  };
}

/** How strongly a bone holds a vertex. */
function pull(s: Surface, vertex: number, bone: number): number {
  let sum = 0;
  for (let k = vertex * 4; k < vertex * 4 + 4; k++) if (s.bones[k] === bone) sum += s.weights[k];
  return sum;
}

/**
 * Leaves out triangles. Besides the shape, colour, shading, the drawn face and the pull of the bones decide
 * which may go: without the last, legs come through skirts.
 */
export function simplify(s: Surface, triangles: number, error: number, skinBones: number[] = []): Surface {
  if (s.indices.length / 3 <= triangles) return s;
  const bones = skinBones.slice(0, 23); // the simplifier takes at most 32 values a vertex
  const each = 9 + bones.length;
  const values = new Float32Array(s.count * each);
  for (let i = 0; i < s.count; i++) {
    const colour = s.colour.subarray(i * 4, i * 4 + 4).map(Math.sqrt);
    const place = s.uv.subarray(i * 2, i * 2 + 2);
    values.set(
      [...s.normal.subarray(i * 3, i * 3 + 3), ...colour, ...place, ...bones.map((b) => pull(s, i, b))],
      i * each,
    );
  }
  const weights = [0.25, 0.25, 0.25, 0.6, 0.6, 0.6, 1, 2, 2, ...bones.map(() => 0.1)];
  const flags = bones.length ? (['Prune'] as const) : [];
  const { indices: all, position } = s;
  const [indices] = MeshoptSimplifier.simplifyWithAttributes(
    all,
    position,
    3,
    values,
    each,
    weights,
    null,
    triangles * 3,
    error,
    [...flags],
  );
  return { ...s, indices };
}

const byte = (x: number): number => Math.round(Math.min(1, Math.max(0, x)) * 255);
/** Coarser steps than a byte has: nobody sees them, and many more vertices become equal. */
const normalSteps = (x: number): number => Math.round((Math.round(x * 31) / 31) * 127);
const colourSteps = (x: number): number => Math.round((Math.round(Math.sqrt(Math.min(1, x)) * 85) / 85) * 255);

/** One vertex as the graphics card reads it. */
function writeVertex(view: DataView, s: Surface, i: number, skinBones?: number[]): void {
  for (let k = 0; k < 3; k++) {
    view.setFloat32(k * 4, s.position[i * 3 + k], true);
    view.setInt8(12 + k, normalSteps(s.normal[i * 3 + k]));
    view.setUint8(16 + k, colourSteps(s.colour[i * 4 + k]));
  }
  view.setUint8(19, byte(s.colour[i * 4 + 3]));
  if (!skinBones) return;
  for (let k = 0; k < 2; k++) view.setUint16(20 + k * 2, Math.round(s.uv[i * 2 + k] * 4095) * 16, true);
  const shares = [0, 1, 2, 3].map((k) => (skinBones.includes(s.bones[i * 4 + k]) ? s.weights[i * 4 + k] : 0));
  const sum = shares.reduce((a, b) => a + b);
  const whole = shares.map((w) => Math.round((w / sum) * 15) * 17);
  // rounding must not lift a vertex off its place
  whole[shares.indexOf(Math.max(...shares))] += 255 - whole.reduce((a, b) => a + b);
  for (let k = 0; k < 4; k++) {
    view.setUint8(24 + k, whole[k] ? skinBones.indexOf(s.bones[i * 4 + k]) : 0);
    view.setUint8(28 + k, whole[k]);
  }
}

/** Writes the vertices in the order in which triangles need them, equal ones once. */
export function writeMesh(out: ByteWriter, s: Surface, skinBones?: number[]): void {
  const one = new Uint8Array(skinBones ? SKINNED : STILL);
  const view = new DataView(one.buffer);
  const known = new Map<string, number>();
  const placeOf = new Map<number, number>();
  const vertices: Uint8Array[] = [];
  const box = new Box3();
  const order = Uint32Array.from(s.indices, (i) => {
    let place = placeOf.get(i);
    if (place !== undefined) return place;
    writeVertex(view, s, i, skinBones);
    const key = String.fromCharCode(...one);
    place = known.get(key) ?? vertices.length;
    if (place === vertices.length) vertices.push(one.slice());
    known.set(key, place);
    placeOf.set(i, place);
    box.expandByPoint(new Vector3().fromArray(s.position, i * 3));
    return place;
  });
  if (vertices.length > 65535) throw new Error('too many vertices for one mesh');
  const { center, radius } = box.getBoundingSphere(new Sphere());
  const swing = skinBones ? 1.4 : 1; // limbs reach beyond the resting pose
  out
    .number(center.x)
    .number(center.y)
    .number(center.z)
    .number(radius * swing);
  out.array(new Uint8Array(Buffer.concat(vertices))).array(Uint16Array.from(order));
}
