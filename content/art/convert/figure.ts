/** Turns a sculpted figure (.glb) into the client's files: light battle figure and full mesh for close views. */
import type { Animation, Document, Node } from '@gltf-transform/core';
import { Matrix4 } from 'three';
import type { ClipInfo } from '../figure/clips';
import { ByteWriter } from './ByteWriter';
import { type Surface, simplify, surfaceOf, writeMesh } from './surface';

/** A fighter is drawn three times (body, outline, shadow), ten fighters at once. */
const BATTLE_TRIANGLES = 3000;
const CLOSE_TRIANGLES = 6500;
/** As many bone matrices fit into the uniforms of every phone. */
const MAX_SKIN_BONES = 24;
const CHANNELS = ['rotation', 'translation', 'scale'];

/** Bones that move vertices, the busiest first. */
function bonesWithSkin(s: Surface, joints: number): number[] {
  const load = new Float64Array(joints);
  s.weights.forEach((w, i) => {
    load[s.bones[i]] += w;
  });
  const busy = [...load.keys()].filter((j) => load[j] > 0.5);
  return busy.sort((a, b) => load[b] - load[a]).slice(0, MAX_SKIN_BONES);
}

function writeClip(out: ByteWriter, clip: Animation, facts: ClipInfo, nodes: Node[]): void {
  const channels = clip.listChannels().filter((c) => nodes.includes(c.getTargetNode()!));
  out
    .text(clip.getName())
    .number(facts.length)
    .number(facts.loop ? 1 : 0);
  out.array(Float32Array.from(facts.hits ?? [])).number(channels.length);
  for (const c of channels) {
    const keys = c.getSampler()!;
    const channel = CHANNELS.indexOf(c.getTargetPath()!);
    const output = keys.getOutput()!;
    const values: number[] = [];
    for (let i = 0; i < output.getCount(); i++) values.push(...output.getElement(i, []));
    out.number(nodes.indexOf(c.getTargetNode()!)).number(channel);
    out.array(Uint16Array.from(keys.getInput()!.getArray() as Float32Array, (t) => Math.round(t * 1000)));
    // steps of a thousandth are finer than any screen shows, and pack in half the room
    const rounded = (v: number, steps: number): number => Math.round(v * steps) / steps;
    if (channel) out.array(Float32Array.from(values, (v) => rounded(v, 2048)));
    else out.array(Int16Array.from(values, (v) => Math.round(rounded(v, 1024) * 32767)));
  }
}

/** `face` is the picture that the client lays on the head, with all its moods. */
export function convertFigure(
  doc: Document,
  clips: ClipInfo[],
  face: Uint8Array = new Uint8Array(0),
): { fig: Uint8Array; full: Uint8Array } {
  const root = doc.getRoot();
  const skin = root.listSkins()[0];
  const joints = skin.listJoints();
  // all nodes above and among the bones, parents first
  const nodes: Node[] = [];
  const walk = (n: Node): void => {
    if (!n.getMesh()) nodes.push(n);
    n.listChildren().forEach(walk);
  };
  root.listScenes()[0].listChildren().forEach(walk);

  // the .glb keeps small whole numbers and hides their scale in the bones: undo that
  const bind = new Matrix4().fromArray(skin.getInverseBindMatrices()!.getElement(0, []));
  const toMetres = new Matrix4().fromArray(joints[0].getWorldMatrix()).multiply(bind);
  const surface = surfaceOf(root.listMeshes()[0].listPrimitives()[0], toMetres);
  const skinBones = bonesWithSkin(surface, joints.length);

  const fig = new ByteWriter()
    .text(nodes.map((n) => n.getName()).join(' '))
    .array(Int16Array.from(nodes, (n) => nodes.indexOf(n.getParentNode() as Node)))
    .array(Float32Array.from(nodes.flatMap((n) => [...n.getTranslation(), ...n.getRotation(), ...n.getScale()])))
    .array(Uint8Array.from(skinBones, (j) => nodes.indexOf(joints[j])))
    .number(clips.length);
  for (const facts of clips) {
    writeClip(fig, root.listAnimations().find((a) => a.getName() === facts.name)!, facts, nodes);
  }
  fig.array(face);
  writeMesh(fig, simplify(surface, BATTLE_TRIANGLES, 1, skinBones), skinBones);

  const full = new ByteWriter();
  writeMesh(full, simplify(surface, CLOSE_TRIANGLES, 1, skinBones), skinBones);
  return { fig: fig.finish(), full: full.finish() };
}
