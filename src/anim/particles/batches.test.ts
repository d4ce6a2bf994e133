/** Which systems are drawn together, and what the particle programs are told about them. */
import { Vector4 } from 'three/src/math/Vector4.js';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { device } from '#engine/world/drawing/Device';
import { Mesh } from '#engine/world/drawing/Mesh';
import { VertexDeclaration } from '#engine/world/drawing/VertexDeclaration';
import { VertexMesh } from '#engine/world/drawing/VertexMesh';
import type { ParticleProps } from '#engine/world/effects/ParticleProps';
import type { RenderContext } from '#engine/world/scene/RenderContext';
import { RenderQueue } from '#engine/world/scene/RenderQueue';
import { Scene3D } from '#engine/world/scene/Scene3D';
import { NewParticlePackage } from '#render/NewParticlePackage';
import { addReference, EntryPool, removeReference } from './EntryPool';
import { ParticleBatchGeometry } from './ParticleBatchGeometry';
import { ParticleBatchRender } from './ParticleBatchRender';
import type { ParticleBatchRenderElement } from './ParticleBatchRenderElement';
import { ParticleDynamicBatchManager } from './ParticleDynamicBatchManager';
import { ShuriKenParticle3D2 } from './ShuriKenParticle3D2';
import { ShurikenParticleMaterial2 } from './ShurikenParticleMaterial2';

// Runs before any test builds a material, since materials refer to the program by name.
ShurikenParticleMaterial2.initShader('', '', '');
/**
 * Taken once and read by all tests, so this relies on the manager changing these arrays in place.
 */
const { batchRenderList1: flat, batchRenderList4: meshes } = ParticleDynamicBatchManager.instance;
const queue = new RenderQueue(true);
/**
 * Stands in for the scene's clock: `draw` sets `delta` in milliseconds, and each system reads it
 * through its scene.
 */
const timer = { delta: 0, clear() {} };
let scene: Scene3D;
let drawing = 0;

/**
 * Every context gets a new mark, so each `show` counts as a drawing of its own.
 */
const context = (): RenderContext => ({ updateMark: ++drawing }) as RenderContext;
/**
 * A life of 9 seconds outlasts the short frames drawn here, so no particle dies by age. `props`
 * come last and override these defaults.
 */
function template(props: ParticleProps = {}): ShuriKenParticle3D2 {
  const sprite = new ShuriKenParticle3D2();
  sprite._parse({ maxParticles: 10, startLifetimeConstant: 9, ...props });
  return sprite;
}
/**
 * Clones of one template can share a batch; a second call of `template` makes a system of another
 * kind.
 */
const copies = (of: ShuriKenParticle3D2, count: number): ShuriKenParticle3D2[] =>
  Array.from({ length: count }, () => scene.addChild(of.clone() as ShuriKenParticle3D2));
function show(...sprites: ShuriKenParticle3D2[]): void {
  const now = context();
  for (const { _render } of sprites) _render._renderElements[0]!.addToRenderQueue(now, queue);
}
/**
 * A slot that was left stays as a gap, so `[null, x, y]` gives `[1, 2]`.
 */
const slots = (batch: ParticleBatchRenderElement): number[] =>
  batch.geometryList.flatMap((system, i) => (system ? [i] : []));
/** Draws a frame of the batch without a graphics card. */
function draw(batch: ParticleBatchRenderElement, seconds = 0.1): void {
  // A system moves on once per frame number, so without this step a second `draw` would not
  // advance it.
  device.frame++;
  timer.delta = seconds * 1000;
  const now = { renderElement: batch } as unknown as RenderContext;
  // Switches and places are written before the particles move on.
  batch.render._renderUpdate(now);
  batch.geometry._prepareRender(now);
}

beforeEach(() => {
  scene = new Scene3D();
  scene.timer = timer as unknown as Scene3D['timer'];
  queue.clear();
});
// The scene goes first, because the lists can be empty only after its systems have left. The
// limits are then set back, as the first test changes them.
afterEach(() => {
  scene.destroy();
  Object.assign(NewParticlePackage, { maxTypeParticle: 1, maxParticleNum: 3 });
  expect([flat.length, meshes.length]).toEqual([0, 0]); // batches go with their last member
});

// Eight systems at three a batch make 3, 3 and 2; at six a batch they make 6 and 2. The first and
// last sizes grow with `maxParticleNum`, the last being ten particles for each system (3 × 10 =
// 30, 6 × 10 = 60). The four between grow threefold with `maxTypeParticle`.
test.each([
  ['1', 1, 3, [15, 4, 5, 12, 52, 30], [3, 3, 2]],
  ['2', 3, 6, [30, 12, 15, 36, 156, 60], [6, 2]],
])('WebGL %s decides how much a batch holds', (_, maxTypeParticle, maxParticleNum, sizes, shares) => {
  Object.assign(NewParticlePackage, { maxTypeParticle, maxParticleNum });
  // Read after the limits are set, since the sizes have to follow them.
  const { c_MaxCount2, c_MaxCount4, c_MaxCount5, c_MaxCount6, c_MaxCount10 } = ParticleBatchRender;
  const { batchMaxParticles } = ParticleBatchGeometry;
  expect([c_MaxCount2, c_MaxCount4, c_MaxCount5, c_MaxCount6, c_MaxCount10, batchMaxParticles]).toEqual(sizes);
  show(...copies(template(), 8));
  expect(flat.map(({ totalNum }) => totalNum)).toEqual(shares);
  // Each batch is queued once, however many of its systems were shown.
  expect(queue.elements).toEqual(flat);
});

test('another template, scene, tint or order of drawing means another batch', () => {
  const [first] = copies(template(), 1);
  const [tinted, nearer] = copies(template(), 2);
  // With the same `Type`, the tinted and the nearer system differ from the first in just one
  // respect each. The stranger keeps its own type.
  tinted!.particleSystem.Type = nearer!.particleSystem.Type = first!.particleSystem.Type;
  tinted!._render.sharedMaterial = Object.assign(new ShurikenParticleMaterial2(), { color: new Vector4(1, 0, 0, 1) });
  nearer!._render.sortingFudge = 1;
  const [stranger] = copies(template(), 1);
  const elsewhere = new Scene3D();
  const away = elsewhere.addChild(first!.clone() as ShuriKenParticle3D2);
  show(first!, tinted!, nearer!, stranger!, away);
  expect(flat).toHaveLength(5);
  // `afterEach` destroys just the common scene, so this one has to release its batch here.
  elsewhere.destroy();
});

test('a slot that was left goes to the next one; the material is that of a member', () => {
  const [a, b, c, d] = copies(template(), 4);
  // Another object with the same look, so `looksLike` holds and b joins the batch of a.
  b!._render.sharedMaterial = new ShurikenParticleMaterial2();
  show(a!, b!, c!);
  const [batch] = flat;
  a!.destroy();
  expect(slots(batch!)).toEqual([1, 2]);
  // When a leaves, the batch must stop using a's material and take that of b, the first member
  // left.
  expect(batch!.material).toBe(b!._render.sharedMaterial);
  show(d!);
  expect(d!.particleSystem.index).toBe(0);
});

test('a system that a batch does not hold is let go without harm to the others', () => {
  const [a, b] = copies(template(), 2);
  show(a!);
  // The index of b is -1 as it was never shown, so removal must not touch the slot of a.
  flat[0]!.removeGeometry(b!.particleSystem);
  expect([slots(flat[0]!), b!.particleSystem.index, b!.particleSystem.batchRenderElement]).toEqual([[0], -1, null]);
});

test('a system whose look changes moves to a batch that suits it', () => {
  const [a, b] = copies(template(), 2);
  show(a!, b!);
  // `renderQueue` is part of the compared look, so b moves to a second batch and gets slot 0
  // there.
  b!._render.sharedMaterial = Object.assign(new ShurikenParticleMaterial2(), { renderQueue: 3001 });
  show(a!, b!);
  expect(flat.map(slots)).toEqual([[0], [0]]);
  const place = new VertexDeclaration([
    [VertexMesh.MESH_POSITION0, 3],
    [VertexMesh.MESH_TEXTURECOORDINATE0, 2],
  ]);
  // Five vertices are one more than a flat particle has, so the system needs a mesh batch; with
  // four it would stay flat.
  const mesh = new Mesh(place, new Uint8Array(place.vertexStride * 5), Uint16Array.of(0, 1, 2));
  // Mode 4 is set while the mesh is still missing, which already takes b out of its flat batch.
  // That batch is then empty and goes, so one flat batch remains.
  Object.assign(b!._render, { renderMode: 4, mesh });
  show(b!);
  expect([flat.length, meshes.length]).toEqual([1, 1]);
});

test('out of the scene, a system leaves no particles behind but keeps its place', () => {
  // Rate 0 and a burst with equal bounds give exactly four particles in the first frame, whatever
  // the random numbers are.
  const emission = { emissionRate: 0, enable: true, bursts: [{ time: 0, min: 4, max: 4 }] };
  const [a, b] = copies(template({ emission }), 2);
  show(a!, b!);
  const batch = flat[0]!;
  draw(batch);
  const geometry = batch.geometry as ParticleBatchGeometry;
  // A particle has four corners of 51 floats, 204 in all, and 14 is the birth time in its first
  // corner. The first four belong to a, the next four to b.
  const births = (): number[] => Array.from({ length: 8 }, (_, i) => geometry._vertices[i * 204 + 14]!);
  expect(births().every((time) => time > 0.001)).toBe(true);
  a!.removeSelf();
  // A birth time of 0 marks an empty slot, so the particles of a are gone while those of b stay.
  expect(births().map((time) => time > 0)).toEqual([false, false, false, false, true, true, true, true]);
  expect([a!.particleSystem.index, batch.totalNum]).toEqual([0, 2]);
  // No longer in the scene, a would not be destroyed with it and would keep its batch alive.
  a!.destroy();
});

test('a particle born at the very start of the clock is no empty slot', () => {
  const emission = { emissionRate: 0, enable: true, bursts: [{ time: 0, min: 1, max: 1 }] };
  const [a] = copies(template({ emission }), 1);
  show(a!);
  // The clock stands at 0.0001 when the particle is born, yet the stored time must lie above 0.001
  // to be told from an empty slot's 0.
  draw(flat[0]!, 0.0001);
  expect((flat[0]!.geometry as ParticleBatchGeometry)._vertices[14]).toBeGreaterThan(0.001);
});

test('equal values share a slot; it is used anew only when nobody holds it', () => {
  // Four floats at two an entry leave room for two entries.
  const pool = new EntryPool(new Float32Array(4), 2);
  const first = pool.getInfoIndex([1, 2]);
  addReference(first, 'a');
  // The very same object comes back, so its holders are counted together.
  expect(pool.getInfoIndex([1, 2])).toBe(first);
  addReference(pool.getInfoIndex([3, 4]), 'b');
  // Both slots are held, by a and by b, so a third pair finds no room.
  expect(() => pool.getInfoIndex([5, 6])).toThrow('getInfoIndex出错了');
  removeReference(first, 'a');
  // Slot 0 has lost its last holder and takes the new pair, while `[3, 4]` stays in slot 1.
  expect(pool.getInfoIndex([5, 6]).index).toBe(0);
  pool.writeMap();
  expect([...pool.array]).toEqual([5, 6, 3, 4]);
});

/** A curve of its own for each number. */
const curve = (value: number) => [
  { key: 0, value },
  { key: 1, value: value + 1 },
];
const AXES = ['XMin', 'YMin', 'ZMin', 'XMax', 'YMax', 'ZMax'] as const;
/**
 * `sixCurves(0)` starts its curves at 0 to 5, all different, so equal values can't save room in
 * the pool.
 */
const sixCurves = (from: number) =>
  Object.fromEntries(AXES.map((axis, i) => [`gradient${axis}`, curve(from + i)])) as object;
const colour = (value: number) => ({ alphas: curve(value), rgbs: [{ key: 0, value: [value, 0, 0] }] });

test('modules are switched by code, and copies of one template share their curves', () => {
  const [a, b] = copies(
    template({
      velocityOverLifetime: { velocity: { type: 3, ...sixCurves(0) }, space: 1, enable: true },
      sizeOverLifetime: { size: { type: 0, separateAxes: false, gradient: curve(7) }, enable: true },
      textureSheetAnimation: { tiles: [4, 2], cycles: 1, frame: { type: 1, overTime: curve(0) }, enable: true },
    }),
    2,
  );
  show(a!, b!);
  const { render } = flat[0]!;
  draw(flat[0]!);
  // Copied into an array, because `subarray` is a view that later draws would change.
  const switches = [...render.opens.subarray(0, 10)];
  // Each system has ten values, two for each of five modules: first the switch, then a second
  // number. A switch of -1 means off; here velocity has type 3, size type 0 and the texture sheet
  // type 1.
  expect(switches.filter((_, i) => i % 2 === 0)).toEqual([3, -1, 0, -1, 1]);
  expect([...render.opens.subarray(10, 20)]).toEqual(switches);
  // the second description comes first, and the first leads to it
  expect([...render.datainfoMap.array.subarray(0, 8)]).toEqual([3, 4, 5, 1, 0, 1, 2, 0]);
  // Tiles of 4 by 2 are stored as 1/4 and 1/2, followed by the one cycle.
  expect([...render.constMap.array.subarray(0, 3)]).toEqual([0.25, 0.5, 1]);

  const size = a!.particleSystem.sizeOverLifetime!;
  size.enable = false;
  draw(flat[0]!);
  expect(render.opens[4]).toBe(-1);
  size.enable = true;
  draw(flat[0]!);
  // Switched on again, the module gets back both its type and its second value.
  expect([...render.opens.subarray(4, 6)]).toEqual(switches.slice(4, 6));
  b!.destroy();
  // The values of b start at 10, as it sits in slot 1; once it is destroyed all five of its
  // modules are off.
  expect([10, 12, 14, 16, 18].map((at) => render.opens[at])).toEqual([-1, -1, -1, -1, -1]);
});

test('a module that finds no room is off and leaves nothing behind; the others work', () => {
  const warn = vi.spyOn(console, 'warn').mockImplementation(() => {});
  const [a] = copies(
    template({
      velocityOverLifetime: { velocity: { type: 3, ...sixCurves(0) }, space: 0, enable: true },
      colorOverLifetime: { color: { type: 3, gradientMin: colour(20), gradientMax: colour(30) }, enable: true },
      sizeOverLifetime: { size: { type: 2, separateAxes: true, ...sixCurves(40) }, enable: true },
    }),
    1,
  );
  show(a!);
  const { render } = flat[0]!;
  draw(flat[0]!);
  // The second frame shows that the module without room stays off and is not reported again.
  draw(flat[0]!);
  // Velocity and colour hold eight of the thirteen entries, so the six size curves don't fit into
  // the five that remain.
  expect([0, 2, 4].map((at) => render.opens[at])).toEqual([3, 3, -1]);
  expect(warn).toHaveBeenCalledTimes(1);
  // five of the thirteen curves are free again
  for (let i = 0; i < 5; i++) addReference(render.gradientMap.getInfoIndex([i, 99]), 'test');
  // Five new entries fitted and a sixth does not, so the failed module kept none of the curves it
  // had begun to place.
  expect(() => render.gradientMap.getInfoIndex([5, 99])).toThrow();
  warn.mockRestore();
});
