import { Vector3 } from 'three/src/math/Vector3.js';
import { beforeEach, expect, test } from 'vitest';
import { device } from '#engine/world/Device';
import type { ParticleProps } from '#engine/world/ParticleProps';
import { Scene3D } from '#engine/world/Scene3D';
import { EntryPool, hold, letGo } from './EntryPool';
import { Rand } from './Rand';
import { ShuriKenParticle3D2 } from './ShuriKenParticle3D2';
import { ShurikenParticleSystem2 } from './ShurikenParticleSystem2';
import { startIn } from './shapes';

const scene = new Scene3D();
const timer = { delta: 0 };
scene.timer = timer as typeof scene.timer;
scene._addCamera = () => {};

function emitter(props: Partial<ParticleProps>): ShurikenParticleSystem2 {
  const sprite = scene.addChild(new ShuriKenParticle3D2());
  sprite._parse({ startLifetimeConstant: 5, maxParticles: 10, duration: 1, looping: true, ...props } as ParticleProps);
  const { particleSystem: system } = sprite;
  // stands in for the batch, which needs a graphics card
  system.addParticle = (info, _from, _to, time) => {
    Object.assign(info, { startTimes: time, leftTimes: system.startLifetimeConstant, alive: true });
    return true;
  };
  system.play();
  return system;
}
function pass(system: ShurikenParticleSystem2, ...seconds: number[]): void {
  for (const step of seconds) {
    device.frame++;
    timer.delta = step * 1000;
    system._prepareRender();
  }
}
const burst = (time: number, count: number) => ({
  emissionRate: 0,
  enable: true,
  bursts: [{ time, min: count, max: count }],
});

beforeEach(() => {
  ShurikenParticleSystem2.nxParticleSpeed = 1;
});

test('a system starts in the frame after play, and moves once a frame however many cameras look', () => {
  const system = emitter({ emission: burst(0, 3) });
  timer.delta = 100;
  system._prepareRender();
  expect(system._currentTime).toBe(0);
  pass(system, 0.1);
  system._prepareRender();
  expect(system._currentTime).toBeCloseTo(0.1);
  expect(system.aliveParticleCount).toBe(3);
});

test.each([
  ['a long stall counts as a third of a second', 2, 1, 1 / 3],
  ['a battle at three times its speed', 0.1, 3, 0.3],
  ['no speed at all counts as the usual one', 0.1, 0, 0.1],
])('%s', (_, seconds, speed, expected) => {
  const system = emitter({ emission: burst(0, 1) });
  ShurikenParticleSystem2.nxParticleSpeed = speed;
  pass(system, seconds);
  expect(system._currentTime).toBeCloseTo(expected);
});

test('a system never holds more than ten particles', () => {
  const system = emitter({ maxParticles: 50, emission: burst(0, 30) });
  pass(system, 0.1, 0.1);
  expect([system.maxParticles, system.aliveParticleCount]).toEqual([10, 10]);
});

test('a burst comes once a period, and only once when nothing loops', () => {
  const counts = [true, false].map((looping) => {
    const system = emitter({ looping, emission: burst(0.5, 1), startLifetimeConstant: 100 });
    pass(system, ...Array.from({ length: 24 }, () => 0.1));
    return system.aliveParticleCount;
  });
  expect(counts).toEqual([2, 1]);
});

test('equal values share a slot; it is used anew only when nobody holds it', () => {
  const pool = new EntryPool(new Float32Array(4), 2);
  const first = pool.take([1, 2]);
  hold(first, 'a');
  expect(pool.take([1, 2])).toBe(first);
  hold(pool.take([3, 4]), 'b');
  expect(() => pool.take([5, 6])).toThrow('getInfoIndex出错了');
  letGo(first, 'a');
  expect(pool.take([5, 6]).index).toBe(0);
  pool.write();
  expect([...pool.array]).toEqual([5, 6, 3, 4]);
});

test.each([
  ['a ball', { shapeType: 0, sphereRadius: 2 }, 2],
  ['a cone', { shapeType: 2, coneRadius: 1, coneAngle: 0 }, 1],
  ['a circle', { shapeType: 7, circleRadius: 3 }, 3],
])('particles start within %s', (_, shape, radius) => {
  const rand = new Rand();
  const [position, direction] = [new Vector3(), new Vector3()];
  for (let i = 0; i < 50; i++) {
    startIn({ ...shape, enable: true }, position, direction, () => rand.getFloat());
    expect(position.length()).toBeLessThanOrEqual(radius + 1e-6);
    expect(direction.length()).toBeCloseTo(1);
  }
});
