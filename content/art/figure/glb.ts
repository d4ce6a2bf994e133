/** Writes a joined figure with its clips as a compact .glb. */
import { type Accessor, Document, Logger, type Node, NodeIO } from '@gltf-transform/core';
import { EXTMeshoptCompression, EXTTextureWebP, KHRMeshQuantization } from '@gltf-transform/extensions';
import { meshopt, resample } from '@gltf-transform/functions';
import { MeshoptDecoder, MeshoptEncoder } from 'meshoptimizer';
import type { Joined } from './figure';
import type { Skeleton } from './rig';

/**
 * `values` is flat: four numbers per entry in `times` for a rotation, three otherwise. Tracks that
 * hold the very same `times` array also share one time accessor in writeGlb.
 */
export interface Track {
  bone: string;
  path: 'rotation' | 'translation' | 'scale';
  times: Float32Array;
  values: Float32Array;
}
export interface Clip {
  name: string;
  tracks: Track[];
}

// Both modules get ready asynchronously, and the writers below hand the encoder to meshopt, so
// importing this module waits until they can be used.
await MeshoptEncoder.ready;
await MeshoptDecoder.ready;
const io = new NodeIO()
  .registerExtensions([EXTMeshoptCompression, EXTTextureWebP, KHRMeshQuantization])
  .registerDependencies({ 'meshopt.encoder': MeshoptEncoder, 'meshopt.decoder': MeshoptDecoder });

/** Scenery: no bones, no clips. */
export async function writeStill(name: string, mesh: Joined): Promise<Uint8Array> {
  const doc = new Document();
  const buf = doc.createBuffer();
  const acc = (type: 'VEC3' | 'VEC4' | 'SCALAR', a: Float32Array | Uint32Array): Accessor =>
    doc
      .createAccessor()
      .setType(type)
      .setArray(a as never)
      .setBuffer(buf);
  const prim = doc
    .createPrimitive()
    .setMaterial(doc.createMaterial('ground').setMetallicFactor(0))
    .setIndices(acc('SCALAR', mesh.idx))
    .setAttribute('POSITION', acc('VEC3', mesh.pos))
    .setAttribute('NORMAL', acc('VEC3', mesh.nor))
    .setAttribute('COLOR_0', acc('VEC4', mesh.col));
  doc.createScene(name).addChild(doc.createNode(name).setMesh(doc.createMesh(name).addPrimitive(prim)));
  doc.setLogger(new Logger(Logger.Verbosity.ERROR));
  await doc.transform(meshopt({ encoder: MeshoptEncoder, level: 'medium', quantizePosition: 14, quantizeColor: 10 }));
  return io.writeBinary(doc);
}

export async function writeGlb(
  name: string,
  mesh: Joined,
  rig: Skeleton,
  clips: Clip[],
  size: number,
  face?: Buffer,
): Promise<Uint8Array> {
  const doc = new Document();
  const buf = doc.createBuffer();
  const acc = (
    type: 'VEC2' | 'VEC3' | 'VEC4' | 'SCALAR' | 'MAT4',
    a: Float32Array | Uint16Array | Uint32Array,
  ): Accessor =>
    doc
      .createAccessor()
      .setType(type)
      .setArray(a as never)
      .setBuffer(buf);
  const mat = doc.createMaterial('body').setRoughnessFactor(0.85).setMetallicFactor(0);
  if (face) mat.setBaseColorTexture(doc.createTexture('face').setImage(new Uint8Array(face)).setMimeType('image/webp'));
  if (face) doc.createExtension(EXTTextureWebP).setRequired(true);
  // Sixteen-bit indices are used only below 65535 vertices: with 65534 the highest index is 65533,
  // which stays clear of 65535, the value glTF reserves for primitive restart.
  const prim = doc
    .createPrimitive()
    .setMaterial(mat)
    .setIndices(acc('SCALAR', mesh.pos.length / 3 < 65535 ? new Uint16Array(mesh.idx) : mesh.idx))
    .setAttribute('POSITION', acc('VEC3', mesh.pos))
    .setAttribute('NORMAL', acc('VEC3', mesh.nor))
    .setAttribute('COLOR_0', acc('VEC4', mesh.col))
    .setAttribute('TEXCOORD_0', acc('VEC2', mesh.uv))
    .setAttribute('JOINTS_0', acc('VEC4', mesh.joints))
    .setAttribute('WEIGHTS_0', acc('VEC4', mesh.weights));
  const nodes = new Map<string, Node>();
  const skin = doc.createSkin('rig');
  const ibm = new Float32Array(mesh.bones.length * 16);
  const scene = doc.createScene(name);
  // The size goes on one node above the bones, so bone offsets, inverse bind matrices and
  // translation keys can all stay in rig units.
  const top = doc.createNode(name).setScale([size, size, size]);
  scene.addChild(top);
  // Parents must come before their children here: a bone whose parent has no node yet falls back
  // to `top`, while its offset is still relative to that parent. Joint i, matrix i and name i also
  // have to stay in step.
  mesh.bones.forEach((b, i) => {
    const bone = rig.bones.find((q) => q.name === b)!;
    const p = bone.parent ? rig.at(bone.parent) : ([0, 0, 0] as const);
    const n = doc.createNode(b).setTranslation([bone.at[0] - p[0], bone.at[1] - p[1], bone.at[2] - p[2]]);
    nodes.set(b, n);
    (nodes.get(bone.parent) ?? top).addChild(n);
    skin.addJoint(n);
    // Column-major, with the translation in the last four numbers. Bones rest unrotated, so the
    // inverse bind is just minus the position: a bone at height 1.2 gets -1.2 at offset 13 of its
    // sixteen.
    ibm.set([1, 0, 0, 0, 0, 1, 0, 0, 0, 0, 1, 0, -bone.at[0], -bone.at[1], -bone.at[2], 1], i * 16);
  });
  skin.setInverseBindMatrices(acc('MAT4', ibm)).setSkeleton(nodes.get('root')!);
  top.addChild(doc.createNode('skin').setMesh(doc.createMesh('figure').addPrimitive(prim)).setSkin(skin));
  for (const c of clips) {
    const a = doc.createAnimation(c.name);
    // Keyed by array identity, not by content, so two equal but separate time arrays still get an
    // accessor each.
    const shared = new Map<Float32Array, Accessor>();
    for (const t of c.tracks) {
      const n = nodes.get(t.bone);
      // A clip may move bones this mesh doesn't carry; those tracks are dropped instead of
      // failing.
      if (!n) continue;
      let time = shared.get(t.times);
      if (!time) shared.set(t.times, (time = acc('SCALAR', t.times)));
      const s = doc
        .createAnimationSampler()
        .setInput(time)
        .setOutput(acc(t.path === 'rotation' ? 'VEC4' : 'VEC3', t.values))
        .setInterpolation('LINEAR');
      a.addSampler(s).addChannel(doc.createAnimationChannel().setSampler(s).setTargetNode(n).setTargetPath(t.path));
    }
  }
  doc.setLogger(new Logger(Logger.Verbosity.ERROR));
  // Resampling comes first: it removes keys that interpolation restores within the tolerance, so
  // meshopt packs only the keys that remain.
  await doc.transform(
    resample({ tolerance: 3e-3 }),
    meshopt({ encoder: MeshoptEncoder, level: 'high', quantizePosition: 13, quantizeColor: 10, quantizeTexcoord: 12 }),
  );
  return io.writeBinary(doc);
}
