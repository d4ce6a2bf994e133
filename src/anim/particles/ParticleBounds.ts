/*
 * Works out how far particles can get, in two stages. measure turns the settings into ranges for
 * start, flight, push, fall and size; _generateBoundingBox combines these with the emitter's
 * scale, rotation and position. The first has to run before the second, as the ranges start as
 * empty boxes, and again whenever settings change. Ranges are added up as if each reached its
 * extreme at once, so the box may be larger than needed.
 */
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
const ONE = new Vector3(1, 1, 1);
/**
 * Working space shared by all instances: turn reads what _generateBoundingBox has left here, so
 * nothing in between may overwrite it.
 */
const reach = new Box3();
const vector = new Vector3();

/** A box that contains all particles of a system, whatever chance decides. Cameras skip boxes out of sight. */
export class ParticleBounds {
  readonly _boundingBox = new Box3();
  readonly _boundingSphere = new Sphere();
  /** Of the box along the emitter's own axes, seen from the emitter. */
  readonly _boundingBoxCorners = Array.from({ length: 8 }, () => new Vector3());
  /** Where the emitter was while it created particles that then stay in the world. */
  readonly births = new Box3();

  /** Follows from the settings alone: where particles start, how far they fly, and what drives them off. */
  private readonly places = new Box3();
  /**
   * First a range of directions, then, at the end of measureWays, one of distances.
   */
  private readonly ways = new Box3();
  private readonly pushes = new Box3();
  /**
   * Signed height, along the world's y axis.
   */
  private fall = 0;
  /** Metres from a particle's centre to its edge, and how much further flight and fall draw it out. */
  private size = 0;
  private drawnByFlight = 0;
  private drawnByFall = 0;

  /** After a change of the settings. */
  measure(system: ShurikenParticleSystem2): void {
    const life = system._maxStartLifetime;
    this.measureWays(system, life);
    this.measurePushes(system, life);
    this.fall = 0.5 * GRAVITY * system.gravityModifier * life * life;
    // Comes last, because stretching is derived from the ways, pushes and fall measured above.
    this.measureSize(system, life);
  }

  /** After the emitter moved. */
  _generateBoundingBox(system: ShurikenParticleSystem2): void {
    const { _boundingBox: box, places, ways, pushes, fall } = this;
    const { transform } = system.owner;
    const isInWorld = system.simulationSpace === 0;
    const isShapeOnly = system.scaleMode === 2;
    const scale = system.scaleMode === 1 ? transform.localScale : transform.getWorldLossyScale();
    const pushesWithWorld = !!system.velocityOverLifetime?.space;

    // The order decides what is scaled. With starts from -1 to 1, ways from 0 to 5 and a scale of
    // 2, scaling only the shape gives -2 to 7; scaling everything gives -2 to 12.
    reach.copy(places);
    if (isShapeOnly) grow(reach, scale);
    addRange(reach, ways);
    if (!pushesWithWorld) addRange(reach, pushes);
    if (!isShapeOnly) grow(reach, scale);
    this.turn(transform.rotation, isInWorld);

    // Pushes along the world's axes must not turn with the emitter, so they are added after the
    // rotation, as is the fall.
    if (pushesWithWorld) addRange(box, pushes);
    box.min.y += Math.min(0, fall);
    box.max.y += Math.max(0, fall);
    const { x, y, z } = isShapeOnly ? ONE : scale;
    const largest = Math.max(Math.abs(x), Math.abs(y), Math.abs(z));
    // Flight was measured without scale, so it is scaled once for its speed and again with the
    // size. For size 0.5, drawnByFlight 0.1, no fall and a scale of 2, the margin is (0.5 + 0.2) *
    // 2 = 1.4.
    box.expandByScalar((this.size + this.drawnByFlight * largest + this.drawnByFall) * largest);

    const { position } = transform;
    // A box of a single point, so adding it just moves the result. With births included it becomes
    // a range, and the result covers particles left behind at earlier places.
    reach.min.copy(position);
    reach.max.copy(position);
    addRange(box, isInWorld ? reach.union(this.births) : reach);
    box.getBoundingSphere(this._boundingSphere);
  }

  private measureWays(system: ShurikenParticleSystem2, life: number): void {
    const { places, ways } = this;
    places.min.setScalar(0);
    places.max.setScalar(0);
    // Without a shape, particles fly straight along z.
    ways.min.set(0, 0, 1);
    ways.max.set(0, 0, 1);
    if (system.shape?.enable) reachOf(system.shape, places, ways);
    const { startSpeedConstant, startSpeedConstantMin, startSpeedConstantMax } = system;
    const isRandom = system.startSpeedType === Kind.TwoConstants;
    const speeds = isRandom ? [startSpeedConstantMin, startSpeedConstantMax] : [startSpeedConstant];
    // Zero is included because a particle starts out with no distance covered. Speeds of 2 to 5
    // over a life of 3 along z give 0 to 15, and a speed of -2 would extend that to -6. Clones are
    // needed, as both ends are used twice.
    const ends = [Math.min(0, ...speeds), Math.max(0, ...speeds)].flatMap((speed) =>
      [ways.min, ways.max].map((end) => end.clone().multiplyScalar(speed * life)),
    );
    ways.setFromPoints(ends);
  }

  private measurePushes({ velocityOverLifetime: module }: ShurikenParticleSystem2, life: number): void {
    const { pushes } = this;
    pushes.min.setScalar(0);
    pushes.max.setScalar(0);
    if (!module?.enable) return;
    const { constant, constantMin, constantMax, ...curves } = module.velocity;
    for (const triple of [constant, constantMin, constantMax]) {
      if (triple) pushes.expandByPoint(vector.fromArray(triple as number[]));
    }
    for (const [name, curve] of Object.entries(curves) as [string, NumberCurve][]) {
      // The letter right after "gradient" names the axis, so a name beginning with gradientX gives
      // x. Other names may give nonsense here, but the next line skips them.
      const axis = name['gradient'.length]?.toLowerCase() as 'x' | 'y' | 'z';
      if (!name.startsWith('gradient') || !curve) continue;
      pushes.min[axis] = Math.min(pushes.min[axis], curve.min);
      pushes.max[axis] = Math.max(pushes.max[axis], curve.max);
    }
    // As if the extreme speed lasted a whole life: -1 to 2 over 3 seconds becomes -3 to 6.
    pushes.min.multiplyScalar(life);
    pushes.max.multiplyScalar(life);
  }

  private measureSize(system: ShurikenParticleSystem2, life: number): void {
    const { particleRenderer: renderer } = system.owner;
    const size = getMaxStartSize(system) * getMaxSizeInGradient(system);
    const bounds = renderer.mesh?.bounds;
    // A mesh turns about its origin, so its reach is the distance to the centre of its bounds plus
    // their radius. For a flat particle it is half the diagonal of a square: size 2 gives about
    // 1.41.
    if (renderer.isMesh) this.size = bounds ? (bounds.center.length() + bounds.radius) * size : 0;
    else this.size = size * Math.SQRT1_2;
    this.drawnByFlight = this.drawnByFall = 0;
    // Also keeps a life of 0 out of the divisions below.
    if (renderer.renderMode !== STRETCHED || !life) return;
    this.size += size * Math.abs(renderer.stretchedBillboardLengthScale);
    const { ways, pushes } = this;
    const flight = Math.max(ways.min.length(), ways.max.length()) + Math.max(pushes.min.length(), pushes.max.length());
    const faster = Math.abs(renderer.stretchedBillboardSpeedScale);
    this.drawnByFlight = (flight / life) * faster;
    // The fall is half of acceleration times life squared, so twice the fall divided by life is
    // the speed at the end.
    this.drawnByFall = Math.abs((2 * this.fall) / life) * faster;
  }

  /**
   * Particles that stay in the world keep the emitter's rotation from their birth, so the box must hold for any
   * rotation.
   */
  private turn(rotation: Quaternion, isAnyTurn: boolean): void {
    const { _boundingBox: box, _boundingBoxCorners: corners } = this;
    const { min, max } = reach;
    box.makeEmpty();
    for (let i = 0; i < 8; i++) {
      // The three bits of i pick the ends: 5 takes the largest x, the smallest y and the largest
      // z. Corners are turned in place and stay that way for later readers.
      const corner = corners[i]!.set(i & 1 ? max.x : min.x, i & 2 ? max.y : min.y, i & 4 ? max.z : min.z);
      box.expandByPoint(corner.applyQuaternion(rotation));
    }
    if (!isAnyTurn) return;
    // A rotation doesn't change a corner's distance from the emitter, so a cube that reaches this
    // far on each side holds for all of them.
    const furthest = Math.max(...corners.map((corner) => corner.length()));
    box.min.setScalar(-furthest);
    box.max.setScalar(furthest);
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
  // Sizes count without their sign: -3 and 2 give 3.
  return Math.max(...sizes.map(Math.abs));
}
function getMaxSizeInGradient({ sizeOverLifetime: module }: ShurikenParticleSystem2): number {
  if (!module?.enable) return 1;
  const { _type, _separateAxes, constantMin = 1, constantMax = 1, ...curves } = module.size;
  if (_type === 1) return Math.max(Math.abs(constantMin), Math.abs(constantMax));
  // Leaves out plain values among the remaining fields. All curves count, whether or not their
  // axis is in use, which can only make the box larger.
  const used = Object.values(curves).filter((curve) => typeof curve === 'object');
  return Math.max(...used.map(({ min, max }) => Math.max(Math.abs(min), Math.abs(max))));
}

/** All sums of a point of one box and a point of the other. */
function addRange(box: Box3, range: Box3): void {
  // 0 to 1 and 2 to 5 make 2 to 6.
  box.min.add(range.min);
  box.max.add(range.max);
}
/** Negative scales would swap the corners of a box. */
function grow({ min, max }: Box3, scale: Vector3): void {
  min.multiply(scale);
  max.multiply(scale);
  // Keeps the old lower end, which the next line overwrites. Scaling 1 to 3 by -1 gives -1 and -3,
  // sorted into -3 to -1.
  vector.copy(min);
  min.min(max);
  max.max(vector);
}
