import { Box3 } from 'three/src/math/Box3.js';
import type { Quaternion } from 'three/src/math/Quaternion.js';
import { Sphere } from 'three/src/math/Sphere.js';
import { Vector3 } from 'three/src/math/Vector3.js';
import type { NumberCurve } from './curves';
import { Kind } from './modules';
import { GRAVITY } from './ParticleSettings';
import type { ShurikenParticleSystem2 } from './ShurikenParticleSystem2';
import { reachOf } from './shapes';

const STRETCHED = 1;
const places = new Box3();
const ways = new Box3();
const pushes = new Box3();
const other = new Box3();
const vector = new Vector3();

/** The box that no particle of a system leaves, whatever chance decides: cameras skip what they can't see. */
export class ParticleBounds {
  readonly _boundingBox = new Box3();
  readonly _boundingSphere = new Sphere();
  /** Of the box along the emitter's own axes, seen from the emitter. */
  readonly _boundingBoxCorners = Array.from({ length: 8 }, () => new Vector3());
  /** Where an emitter was while it gave birth to particles that then stay in the world. */
  readonly births = new Box3();

  _generateBoundingBox(system: ShurikenParticleSystem2): void {
    const { transform } = system.owner;
    const life = system._maxStartLifetime;
    const isWorld = system.simulationSpace === 0;
    const scale = system.scaleMode === 1 ? transform.localScale : transform.getWorldLossyScale();

    this.measureWays(system, life);
    const pushesWithWorld = !!system.velocityOverLifetime?.space;
    if (!pushesWithWorld) addRange(ways, pushes);
    if (system.scaleMode === 2) addRange(grow(places, scale), ways);
    else grow(addRange(places, ways), scale);

    this.turn(transform.rotation, isWorld);
    if (pushesWithWorld) addRange(this._boundingBox, pushes);
    const fall = 0.5 * GRAVITY * system.gravityModifier * life * life;
    this._boundingBox.min.y += Math.min(0, fall);
    this._boundingBox.max.y += Math.max(0, fall);
    this._boundingBox.expandByScalar(this.sizeOf(system, system.scaleMode === 2 ? vector.setScalar(1) : scale, life));

    other.setFromCenterAndSize(transform.position, vector.setScalar(0));
    addRange(this._boundingBox, isWorld ? other.union(this.births) : other);
    this._boundingBox.getBoundingSphere(this._boundingSphere);
  }

  /** Fills `places` with where particles start, `ways` with how far they fly and `pushes` with what drives them off. */
  private measureWays(system: ShurikenParticleSystem2, life: number): void {
    places.min.setScalar(0);
    places.max.setScalar(0);
    ways.min.set(0, 0, 1);
    ways.max.set(0, 0, 1);
    if (system.shape?.enable) reachOf(system.shape, places, ways);
    const { startSpeedConstant, startSpeedConstantMin, startSpeedConstantMax } = system;
    const isRandom = system.startSpeedType === Kind.TwoConstants;
    const speeds = isRandom ? [startSpeedConstantMin, startSpeedConstantMax] : [startSpeedConstant];
    spread(ways, Math.min(0, ...speeds) * life, Math.max(0, ...speeds) * life);

    pushes.min.setScalar(0);
    pushes.max.setScalar(0);
    const module = system.velocityOverLifetime;
    if (!module?.enable) return;
    const { constant, constantMin, constantMax, ...curves } = module.velocity;
    for (const triple of [constant, constantMin, constantMax]) {
      if (triple) pushes.expandByPoint(vector.fromArray(triple as number[]));
    }
    for (const [name, curve] of Object.entries(curves) as [string, NumberCurve][]) {
      const axis = name['gradient'.length]?.toLowerCase() as 'x' | 'y' | 'z';
      if (!name.startsWith('gradient') || !curve) continue;
      pushes.min[axis] = Math.min(pushes.min[axis], curve.min);
      pushes.max[axis] = Math.max(pushes.max[axis], curve.max);
    }
    pushes.min.multiplyScalar(life);
    pushes.max.multiplyScalar(life);
  }

  /** Particles in the world keep the turn that the emitter had at their birth, so any turn must fit. */
  private turn(rotation: Quaternion, isAnyTurn: boolean): void {
    const { min, max } = places;
    this._boundingBoxCorners.forEach((corner, i) => {
      corner.set(i & 1 ? max.x : min.x, i & 2 ? max.y : min.y, i & 4 ? max.z : min.z).applyQuaternion(rotation);
    });
    this._boundingBox.setFromPoints(this._boundingBoxCorners);
    if (!isAnyTurn) return;
    const furthest = Math.max(...this._boundingBoxCorners.map((corner) => corner.length()));
    this._boundingBox.min.setScalar(-furthest);
    this._boundingBox.max.setScalar(furthest);
  }

  /** How far the edge of the largest particle is from its centre. */
  private sizeOf(system: ShurikenParticleSystem2, { x, y, z }: Vector3, life: number): number {
    const { particleRenderer: renderer } = system.owner;
    const scale = Math.max(Math.abs(x), Math.abs(y), Math.abs(z));
    const size = getMaxStartSize(system) * getMaxSizeInGradient(system);
    if (renderer.isMesh) {
      const bounds = renderer.mesh?.bounds;
      return bounds ? (bounds.center.length() + bounds.radius) * size * scale : 0;
    }
    if (renderer.renderMode !== STRETCHED) return size * Math.SQRT1_2 * scale;
    const flight = Math.max(ways.min.length(), ways.max.length()) + Math.max(pushes.min.length(), pushes.max.length());
    const speed = (life && flight / life) * scale + Math.abs(GRAVITY * system.gravityModifier * life);
    const { stretchedBillboardLengthScale: longer, stretchedBillboardSpeedScale: faster } = renderer;
    return (size * (0.5 + Math.abs(longer)) + speed * Math.abs(faster)) * scale;
  }
}

function getMaxStartSize(system: ShurikenParticleSystem2): number {
  const isRandom = system.startSizeType === Kind.TwoConstants;
  const { startSizeConstantSeparate, startSizeConstantMinSeparate, startSizeConstantMaxSeparate } = system;
  let sizes = isRandom ? [system.startSizeConstantMin, system.startSizeConstantMax] : [system.startSizeConstant];
  if (system.threeDStartSize) {
    sizes = isRandom
      ? [...startSizeConstantMinSeparate, ...startSizeConstantMaxSeparate]
      : [...startSizeConstantSeparate];
  }
  return Math.max(...sizes.map(Math.abs));
}
function getMaxSizeInGradient({ sizeOverLifetime: module }: ShurikenParticleSystem2): number {
  if (!module?.enable) return 1;
  const { _type, _separateAxes, constantMin = 1, constantMax = 1, ...curves } = module.size;
  if (_type === 1) return Math.max(Math.abs(constantMin), Math.abs(constantMax));
  const used = Object.values(curves).filter((curve) => typeof curve === 'object');
  return Math.max(...used.map(({ min, max }) => Math.max(Math.abs(min), Math.abs(max))));
}

/** All sums of a point of one box and a point of the other. */
function addRange(box: Box3, range: Box3): Box3 {
  box.min.add(range.min);
  box.max.add(range.max);
  return box;
}
/** Negative scales turn a box inside out. */
function grow(box: Box3, scale: Vector3): Box3 {
  const [a, b] = [box.min.clone().multiply(scale), box.max.clone().multiply(scale)];
  box.min.copy(a).min(b);
  box.max.copy(a).max(b);
  return box;
}
/** All points of a box times any number between the two. */
function spread(box: Box3, low: number, high: number): void {
  const ends = [box.min, box.max].flatMap((end) => [end.clone().multiplyScalar(low), end.clone().multiplyScalar(high)]);
  box.setFromPoints(ends);
}
