import { Vector3 } from 'three/src/math/Vector3.js';
import { device } from '#engine/world/Device';
import type { ParticleShape } from '#engine/world/ParticleProps';
import type {
  ColorOverLifetime,
  RotationOverLifetime,
  SizeOverLifetime,
  TextureSheetAnimation,
  VelocityOverLifetime,
} from './modules';
import type { ModuleRecord } from './ParticleBatchRender';
import type { ParticleBatchRenderElement } from './ParticleBatchRenderElement';
import { ParticleSettings } from './ParticleSettings';
import { Rand } from './Rand';
import type { ShuriKenParticle3D2 } from './ShuriKenParticle3D2';
import { startIn } from './shapes';

/** The place of one particle; it is used again after the particle's death. */
export interface ParticleInfo {
  alive: boolean;
  startTimes: number;
  leftTimes: number;
  /** Slot in the shared vertices. */
  place: number | null;
  /** Record of a particle that is a mesh. */
  particleData: Float32Array | null;
}
interface Emission {
  emissionRate: number;
  bursts: readonly { time: number; min: number; max: number }[];
  enable: boolean;
}

/** Seeds of a system's random numbers, one for each thing that chance decides. */
export enum Seed {
  StartDelay = 2,
  Velocity = 9,
  Color,
  Size,
  Rotation,
  TextureSheet = 15,
  StartValues = 16,
  Shape,
}
const SEED_OFFSETS = [
  0x23571a3e, 0xc34f56fe, 0x13371337, 0x12460f3b, 0x6aed452e, 0xdec4aea1, 0x96aa4de3, 0x8d2c8431, 0xf3857f6f,
  0xe0fbd834, 0x13740583, 0x591bc05c, 0x40eb95e4, 0xbc524e5f, 0xaf502044, 0xa614b381, 0x1034e524, 0xfc524e5f,
];
const MOST = 10;
const LONGEST_STEP = 1 / 3;
/** Particles that are due but found no room are forgotten beyond this number. */
const BACKLOG = 15;

const position = new Vector3();
const direction = new Vector3();

/** Decides when particles are born and die. Everything between happens on the graphics card. */
export class ShurikenParticleSystem2 extends ParticleSettings {
  static readonly maxParticles = MOST;
  /** Effects of a battle keep up with its speed. */
  static nxParticleSpeed = 1;
  private static id = 0;

  readonly objId = ShurikenParticleSystem2.id++;
  simulationSpeed = 1;
  autoRandomSeed = true;
  randomSeed = 0;
  emission: Emission = { emissionRate: 10, bursts: [], enable: true };
  shape?: ParticleShape;

  batchRenderElement: ParticleBatchRenderElement | null = null;
  /** Slot in the batch. */
  index = -1;
  /** Modules that the batch has to read anew. */
  readonly changed = new Set<string>();
  /** What the batch holds for each module. */
  readonly records: Record<string, ModuleRecord | undefined> = {};

  _currentTime = 0;
  _particleInfos: ParticleInfo[] = [];
  aliveParticleCount = 0;
  private most = 1;
  private emissionTime = 0;
  private playStartDelay = 0;
  private emitted = 0;
  private burstsIndex = 0;
  private emitting = false;
  private playing = false;
  private paused = false;
  /** The frame in which the system was played or last moved on. */
  private frame = -1;
  private readonly rand = new Rand();
  private readonly seeds = new Uint32Array(SEED_OFFSETS.length);
  private velocity?: VelocityOverLifetime;
  private color?: ColorOverLifetime;
  private size?: SizeOverLifetime;
  private turn?: RotationOverLifetime;
  private sheet?: TextureSheetAnimation;

  constructor(readonly owner: ShuriKenParticle3D2) {
    super();
  }

  get maxParticles(): number {
    return this.most;
  }
  set maxParticles(count: number) {
    this.most = Math.min(MOST, count);
  }
  get isEmitting(): boolean {
    return this.emitting;
  }
  get isPlaying(): boolean {
    return this.playing;
  }
  get isPaused(): boolean {
    return this.paused;
  }
  get isAlive(): boolean {
    return this.playing || this.aliveParticleCount > 0;
  }

  get velocityOverLifetime(): VelocityOverLifetime | undefined {
    return this.velocity;
  }
  set velocityOverLifetime(module: VelocityOverLifetime | undefined) {
    this.velocity = module;
    this.changed.add('velocityLifeIndex');
  }
  get colorOverLifetime(): ColorOverLifetime | undefined {
    return this.color;
  }
  set colorOverLifetime(module: ColorOverLifetime | undefined) {
    this.color = module;
    this.changed.add('colorLifeIndex');
  }
  get sizeOverLifetime(): SizeOverLifetime | undefined {
    return this.size;
  }
  set sizeOverLifetime(module: SizeOverLifetime | undefined) {
    this.size = module;
    this.changed.add('sizeLifeIndex');
  }
  get rotationOverLifetime(): RotationOverLifetime | undefined {
    return this.turn;
  }
  set rotationOverLifetime(module: RotationOverLifetime | undefined) {
    this.turn = module?.angularVelocity && module;
    this.changed.add('rotationLifeIndex');
  }
  get textureSheetAnimation(): TextureSheetAnimation | undefined {
    return this.sheet;
  }
  set textureSheetAnimation(module: TextureSheetAnimation | undefined) {
    this.sheet = module;
    this.changed.add('textureAnimationFlag');
  }

  /** A number from 0 to 1 for one purpose. */
  random(seed: Seed): number {
    if (this.autoRandomSeed) return Math.random();
    const { rand, seeds } = this;
    rand.seed = seeds[seed]!;
    const value = rand.getFloat();
    seeds[seed] = rand.seed;
    return value;
  }

  play(): void {
    this.burstsIndex = 0;
    this.emitting = this.playing = true;
    this.paused = false;
    this.emissionTime = this.emitted = this._currentTime = 0;
    this.frame = device.frame;
    if (!this.autoRandomSeed) SEED_OFFSETS.forEach((offset, i) => void (this.seeds[i] = this.randomSeed + offset));
    // particles of the last run were born by another clock
    for (const info of this._particleInfos) info.alive = false;
    this.aliveParticleCount = 0;
    if (this.startDelayType > 1) throw new Error('Utils3D: startDelayType is invalid.');
    const { startDelayMin: low, startDelayMax: high } = this;
    this.playStartDelay = this.startDelayType ? low + (high - low) * this.random(Seed.StartDelay) : this.startDelay;
  }
  pause(): void {
    this.paused = true;
  }
  /** No new particles; those that live go on. */
  stop(): void {
    this.emitting = this.playing = false;
    this.burstsIndex = 0;
  }

  override _prepareRender(): boolean {
    // several cameras may draw the same moment
    if (this.frame === device.frame) return true;
    this.frame = device.frame;
    if (!this.isAlive || this.paused) return true;
    const seconds = (this.owner.scene?.timer.delta ?? 0) / 1000;
    const speed = this.simulationSpeed * (ShurikenParticleSystem2.nxParticleSpeed || 1);
    this.step(Math.min(LONGEST_STEP, seconds * speed));
    return true;
  }
  /** The batch draws. */
  override _render(): void {}

  private step(seconds: number): void {
    const { particleRenderer } = this.owner;
    if (particleRenderer.isMesh && !particleRenderer.mesh) return;
    this._currentTime += seconds;
    this.aliveParticleCount = 0;
    for (const info of this._particleInfos) {
      info.alive = this._currentTime - info.startTimes < info.leftTimes;
      if (info.alive) this.aliveParticleCount++;
    }
    if (this._currentTime >= this.playStartDelay && this.emission.enable && this.emitting) this.emitDue(seconds);
  }

  private emitDue(seconds: number): void {
    const last = this.emissionTime;
    this.emissionTime += seconds;
    let due = this.burst(last, this.emissionTime);
    const isOver = this.emissionTime > this.duration;
    if (isOver && this.looping) {
      this.emissionTime -= this.duration;
      this.burstsIndex = 0;
      due += this.burst(0, this.emissionTime);
    }
    const free = Math.min(this.most - this.aliveParticleCount, due);
    for (let i = 0; i < free; i++) this.emit(this._currentTime);
    if (isOver && !this.looping) {
      this.stop();
      return;
    }
    const { emissionRate } = this.emission;
    if (emissionRate <= 0) return;
    const wanted = (this._currentTime - this.playStartDelay) * emissionRate;
    if (wanted - this.emitted > BACKLOG) this.emitted = wanted;
    while (wanted - this.emitted >= 1 && this.emit(this._currentTime));
  }
  private burst(from: number, to: number): number {
    const { bursts } = this.emission;
    let count = 0;
    for (; this.burstsIndex < bursts.length; this.burstsIndex++) {
      const { time, min, max } = bursts[this.burstsIndex]!;
      if (time >= to) break;
      if (time >= from) count += min + Math.floor(this.random(Seed.StartValues) * (max - min + 1));
    }
    return count;
  }

  emit(time: number): boolean {
    if (this.aliveParticleCount >= this.most) return false;
    let info = this._particleInfos.find(({ alive }) => !alive);
    if (!info) {
      if (this._particleInfos.length >= this.most) return false;
      info = { alive: true, startTimes: 0, leftTimes: 0, place: null, particleData: null };
      this._particleInfos.push(info);
    }
    this.aliveParticleCount++;
    if (this.shape?.enable) startIn(this.shape, position, direction, () => this.random(Seed.Shape));
    else {
      position.set(0, 0, 0);
      direction.set(0, 0, 1);
    }
    return this.addParticle(info, position, direction, time);
  }
  addParticle(info: ParticleInfo, from: Vector3, to: Vector3, time: number): boolean {
    this.emitted++;
    return this.batchRenderElement?.geometry.addBatchParticle(this, info, from, to, time) ?? true;
  }

  removeParticleInfos(): void {
    this.batchRenderElement?.removeParticleInfos(this);
    this._particleInfos = [];
    this.aliveParticleCount = 0;
  }

  cloneTo(copy: ShurikenParticleSystem2): void {
    this.copySettings(copy);
    copy.maxParticles = this.most;
    copy.emission = this.emission;
    copy.shape = this.shape;
    copy.velocityOverLifetime = this.velocity;
    copy.colorOverLifetime = this.color;
    copy.sizeOverLifetime = this.size;
    copy.rotationOverLifetime = this.turn;
    copy.textureSheetAnimation = this.sheet;
  }

  override destroy(): void {
    super.destroy();
    this.stop();
    this.batchRenderElement?.removeGeometry(this);
  }
}
