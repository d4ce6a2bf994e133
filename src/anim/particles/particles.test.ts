/*
 * Checks particle systems in a scene, with a small object in place of the batch so that no
 * graphics card is needed. `emitter` builds a system from a file's settings and starts it, `pass`
 * lets frames go by, and the tests then look at its time, living particles, settings or bounds.
 * The systems share one scene, one timer and the device's frame counter. Shapes are also tried
 * directly, without a system.
 */
import { Box3 } from 'three/src/math/Box3.js';
import type { Frustum } from 'three/src/math/Frustum.js';
import { Vector3 } from 'three/src/math/Vector3.js';
import { beforeEach, expect, test } from 'vitest';
import { device } from '#engine/world/drawing/Device';
import type { ParticleProps } from '#engine/world/effects/ParticleProps';
import { Scene3D } from '#engine/world/scene/Scene3D';
import type { ParticleInfo } from './ParticleInfo';
import { Rand, Seed } from './Rand';
import { ShuriKenParticle3D2 } from './ShuriKenParticle3D2';
import { ShurikenParticleMaterial2 } from './ShurikenParticleMaterial2';
import { ShurikenParticleSystem2 } from './ShurikenParticleSystem2';
import { reachOf, readShape, startIn } from './shapes';

ShurikenParticleMaterial2.initShader('', '', '');
const scene = new Scene3D();
/**
 * `delta` is in milliseconds, while a system's `_currentTime` is in seconds.
 */
const timer = { delta: 0 };
scene.timer = timer as typeof scene.timer;
scene._addCamera = () => {};

/**
 * Whatever `props` contains wins over the settings here, even a value of undefined. Tests that
 * don't say otherwise count on a life of 5 s, room for 10 particles and a period of 1 s.
 */
function emitter(props: Partial<ParticleProps>): ShurikenParticleSystem2 {
  const sprite = scene.addChild(new ShuriKenParticle3D2());
  sprite._parse({ startLifetimeConstant: 5, maxParticles: 10, duration: 1, looping: true, ...props } as ParticleProps);
  const { particleSystem: system } = sprite;
  // stands in for the batch, which needs a graphics card
  const addBatchParticle = (_: unknown, info: ParticleInfo, _from: unknown, _to: unknown, time: number): boolean => {
    // Changes `info` in place, so that the particle is born at `time` and alive. Its life is the
    // constant one; a lifetime curve has no influence here.
    Object.assign(info, { startTimes: time, leftTimes: system.startLifetimeConstant, alive: true });
    return true;
  };
  system.batchRenderElement = { geometry: { addBatchParticle }, removeParticleInfos() {} } as never;
  system.play();
  return system;
}
/**
 * Lets one frame pass for each number of seconds. The counter must go up before `_prepareRender`,
 * because a system moves only once in a frame.
 */
function pass(system: ShurikenParticleSystem2, ...seconds: number[]): void {
  for (const step of seconds) {
    device.frame++;
    timer.delta = step * 1000;
    system._prepareRender();
  }
}
/**
 * With a rate of 0 nothing but the burst gives birth, and equal `min` and `max` leave its size no
 * chance.
 */
const burst = (time: number, count: number) => ({
  emissionRate: 0,
  enable: true,
  bursts: [{ time, min: count, max: count }],
});

// The speed is static, so a test that sets it would otherwise change the tests after it.
beforeEach(() => {
  ShurikenParticleSystem2.nxParticleSpeed = 1;
});

test('a system starts in the frame after play, and moves once a frame however many cameras look', () => {
  const system = emitter({ emission: burst(0, 3) });
  timer.delta = 100;
  // The frame counter hasn't moved since `play`, so these 100 ms don't count.
  system._prepareRender();
  expect(system._currentTime).toBe(0);
  pass(system, 0.1);
  system._prepareRender();
  expect(system._currentTime).toBeCloseTo(0.1);
  expect(system.aliveParticleCount).toBe(3);
});

// Each row has the seconds of a frame, the speed and the time expected. 0.1 s at speed 3 is 0.3 s,
// still under the limit of a third, so no row tells whether the limit comes before or after the
// speed.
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
  // The second step shows that the 20 particles without room don't follow later.
  pass(system, 0.1, 0.1);
  expect([system.maxParticles, system.aliveParticleCount]).toEqual([10, 10]);
});

test('a burst comes once a period, and only once when nothing loops', () => {
  const counts = [true, false].map((looping) => {
    const system = emitter({ looping, emission: burst(0.5, 1), startLifetimeConstant: 100 });
    // 24 steps make 2.4 s. The burst at 0.5 s returns at 1.5 s, and the one at 2.5 s isn't
    // reached, hence 2 with looping and 1 without. A life of 100 s keeps them all in the count.
    pass(system, ...Array.from({ length: 24 }, () => 0.1));
    return system.aliveParticleCount;
  });
  expect(counts).toEqual([2, 1]);
});

// The last number is a limit on the distance from the origin. For the cone's side it is the radius
// 1 plus the length 2; at 30 degrees particles really get to about 2.65.
test.each([
  ['a ball', { shapeType: 0, sphereRadius: 2 }, 2],
  ['the skin of half a ball', { shapeType: 1, hemiSphereRadius: 2, hemiSphereEmitFromShell: true }, 2],
  ['a cone', { shapeType: 2, coneRadius: 1, coneAngle: 0 }, 1],
  ['the side of a cone', { shapeType: 2, coneRadius: 1, coneAngle: 30, coneLength: 2, coneEmitType: 3 }, 3],
  ['a box', { shapeType: 3, boxX: 2, boxY: 0, boxZ: 0 }, 1],
  ['half of a circle', { shapeType: 7, circleRadius: 3, circleArc: 180 }, 3],
  ['a ball that throws anywhere', { shapeType: 0, sphereRadius: 1, randomDirection: true }, 1],
])('particles start within %s, and its bounds know where they may be', (_, props, radius) => {
  const rand = new Rand();
  const [position, direction] = [new Vector3(), new Vector3()];
  const [places, ways] = [new Box3(), new Box3()];
  const shape = readShape(props, Math.PI / 180);
  reachOf(shape, places, ways);
  for (let i = 0; i < 100; i++) {
    startIn(shape, position, direction, () => rand.getFloat());
    expect(position.length()).toBeLessThanOrEqual(radius + 1e-6);
    expect(direction.length()).toBeCloseTo(1);
    // Distances are never negative, so a sum of 0 means that both the place and the direction lie
    // in their boxes.
    expect(places.distanceToPoint(position) + ways.distanceToPoint(direction)).toBeCloseTo(0);
    if (props.shapeType === 7) expect(position.y).toBeGreaterThanOrEqual(-1e-6);
  }
});

test('a full system forgets what was due long ago, and a first burst counts against the rate', () => {
  const emission = { emissionRate: 10, enable: true, bursts: [{ time: 0, min: 5, max: 5 }] };
  const system = emitter({ emission, startLifetimeConstant: 100 });
  // After 0.55 s the rate makes 5.5 particles due, and the burst has already given 5. At 0.65 s it
  // is 6.5, so a sixth appears. The step of 0.15 s keeps both checks halfway between two births.
  pass(system, 0.1, 0.1, 0.1, 0.1, 0.15);
  expect(system.aliveParticleCount).toBe(5);
  pass(system, 0.1);
  expect(system.aliveParticleCount).toBe(6);
});

test('chance repeats itself for a given seed', () => {
  const draw = (): number[] => {
    const system = emitter({ autoRandomSeed: false, randomSeed: 7 });
    return [system.random(Seed.Color), system.random(Seed.Color), system.random(Seed.Size)];
  };
  expect(draw()).toEqual(draw());
  // Draws differ within one purpose as well as between two.
  expect(new Set(draw()).size).toBe(3);
});

test('both layouts of files lead to the same settings', () => {
  const older = emitter({
    renderMode: 2,
    startLifetimeType: 1,
    startLifetimeGradient: [{ key: 0, value: 3 }],
    startRotationConstant: 90,
    startSizeConstantSeparate: [1, 2, 3],
    maxParticles: 50,
    emission: burst(0.5, 2),
    shape: { shapeType: 2, coneAngle: 90, coneRadius: 2, enable: true },
    rotationOverLifetime: { angularVelocity: { type: 0, separateAxes: false, constant: 180 }, enable: true },
    textureSheetAnimation: { tiles: [4, 2], cycles: 1, frame: { type: 0, constant: 3 }, enable: true },
  });
  const sprite = scene.addChild(new ShuriKenParticle3D2());
  // The group `main` marks the newer layout. Its angles are radians, so the 90 and 180 degrees
  // above are pi / 2 and pi here.
  sprite._parse({
    main: {
      bases: { duration: 1, looping: true, maxParticles: 50, startLifetimeType: 1, startRotationConstant: Math.PI / 2 },
      vector3s: { startSizeConstantSeparate: [1, 2, 3] },
      gradientDataNumbers: { startLifeTimeGradient: [{ key: 0, value: 3 }] },
    },
    renderer: { bases: { renderMode: 2 } },
    emission: { bases: { emissionRate: 0, enable: true }, bursts: [{ time: 0.5, min: 2, max: 2 }] },
    shape: { bases: { angle: Math.PI / 2, radius: 2, enable: true }, shapeType: 2 },
    rotationOverLifetime: {
      bases: { enable: true },
      angularVelocity: { type: 0, separateAxes: false, constant: Math.PI },
    },
    textureSheetAnimation: {
      bases: { enable: true, cycles: 1 },
      vector2s: { tiles: [4, 2] },
      frame: { type: 0, constant: 3 },
    },
  });
  const { particleSystem: current } = sprite;
  expect(current.maxParticles).toBe(10);
  expect(current.startRotationConstant).toBeCloseTo(Math.PI / 2);
  // A single key at 0 holds to the end, so the curve is still 3 halfway.
  expect(current.startLifeTimeGradient.at(0.5)).toBe(3);
  expect(sprite.particleRenderer.renderMode).toBe(2);
  const names = ['startSizeConstantSeparate', 'emission', 'shape', 'rotationOverLifetime', 'textureSheetAnimation'];
  for (const name of names as (keyof typeof current)[]) expect(current[name], name).toEqual(older[name]);
});

test('what a file leaves out stays as usual, and two curves an axis never turn anything', () => {
  const system = emitter({
    emission: undefined,
    rotationOverLifetime: { angularVelocity: { type: 3, separateAxes: true }, enable: true },
  });
  expect([system.simulationSpeed, system.autoRandomSeed, system.randomSeed]).toEqual([1, true, 0]);
  expect(system.rotationOverLifetime).toBeUndefined();
  pass(system, 0.3, 0.3);
  expect(system.aliveParticleCount).toBe(0);
});

// Both corners are relative to the emitter. In a life of 5 s, flight covers 2 * 5 = 10, a fall
// with an acceleration of 1 covers 5 * 5 / 2 = 12.5, and the drift 1 * 5 = 5. A square with sides
// of 2 * sqrt(2) has its corners 2 from its centre, however it is turned.
test.each<[string, Partial<ParticleProps>, number[], number[]]>([
  ['its flight', { startSpeedConstant: 2 }, [0, 0, 0], [0, 0, 10]],
  ['its fall', { startSpeedConstant: 0, gravityModifier: 1 / 9.81 }, [0, -12.5, 0], [0, 0, 0]],
  [
    'what drives it off',
    {
      startSpeedConstant: 0,
      velocityOverLifetime: { velocity: { type: 0, constant: [1, -1, 0] }, space: 1, enable: true },
    },
    [0, -5, 0],
    [5, 0, 0],
  ],
  ['its size', { startSpeedConstant: 0, startSizeConstant: 2 * Math.SQRT2 }, [-2, -2, -2], [2, 2, 2]],
])('the bounds of a system hold a particle with %s', (_, props, min, max) => {
  // Size 0 keeps the particle's own extent out of the rows; the last row overrides it.
  const { owner } = emitter({ startSizeConstant: 0, ...props });
  owner.transform.localPosition = new Vector3(100, 0, 0);
  const { _boundingBox } = owner.particleSystem.bounds;
  _boundingBox.min.toArray().forEach((value, i) => void expect(value).toBeCloseTo(min[i]! + (i ? 0 : 100)));
  _boundingBox.max.toArray().forEach((value, i) => void expect(value).toBeCloseTo(max[i]! + (i ? 0 : 100)));
});

test('particles that stay in the world are still seen when their emitter has moved on', () => {
  const system = emitter({ simulationSpace: 0, startSpeedConstant: 0, emission: burst(0, 1) });
  pass(system, 0.1, 0.1);
  system.owner.transform.localPosition = new Vector3(50, 0, 0);
  expect(system.bounds._boundingBox.containsPoint(new Vector3(0, 0, 0))).toBe(true);
});

test('out of sight time goes on', () => {
  const frustum = (isSeen: boolean) => ({ intersectsBox: () => isSeen }) as unknown as Frustum;
  const system = emitter({ looping: false, emission: burst(0.2, 3), startLifetimeConstant: 1 });
  for (let i = 0; i < 5; i++) {
    device.frame++;
    timer.delta = 100;
    // two cameras that don't see it
    for (let camera = 0; camera < 2; camera++) system.owner._render._needRender(frustum(false));
  }
  // Looking from cameras that don't see it moves nothing yet.
  expect([system._currentTime, system.aliveParticleCount]).toEqual([0, 0]);
  pass(system, 0.1);
  // The 0.5 s out of sight and the new 0.1 s arrive together, beyond a third of a second. Counting
  // each camera would have given 1.1.
  expect(system._currentTime).toBeCloseTo(0.6);
  expect(system.aliveParticleCount).toBe(3);
  pass(system, 0.1);
  // The saved time is used up once and not added again.
  expect(system._currentTime).toBeCloseTo(0.7);
});
