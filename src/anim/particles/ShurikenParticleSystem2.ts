import { Vector3 } from 'three/src/math/Vector3.js';
import { device } from '#engine/world/drawing/Device';
import type { ParticleBatchRenderElement } from './ParticleBatchRenderElement';
import { ParticleBounds } from './ParticleBounds';
import type { ParticleInfo } from './ParticleInfo';
import { ParticleModules } from './ParticleModules';
import { Rand, Seed } from './Rand';
import type { ShuriKenParticle3D2 } from './ShuriKenParticle3D2';
import { startIn } from './shapes';

interface Emission {
  /** Particles a second. */
  emissionRate: number;
  bursts: readonly { time: number; min: number; max: number }[];
  enable: boolean;
}

/** When there is no room, at most so many due particles are created later. */
const BACKLOG = 15;

const position = new Vector3();
const direction = new Vector3();

/** Decides when particles are born and die. Everything between happens on the graphics card. */
export class ShurikenParticleSystem2 extends ParticleModules {
  static readonly maxParticles = 10;
  /** Seconds that a system moves on at most in a frame. */
  static readonly _maxElapsedTime = 1 / 3;
  static readonly _RANDOMOFFSET = [
    0x23571a3e, 0xc34f56fe, 0x13371337, 0x12460f3b, 0x6aed452e, 0xdec4aea1, 0x96aa4de3, 0x8d2c8431, 0xf3857f6f,
    0xe0fbd834, 0x13740583, 0x591bc05c, 0x40eb95e4, 0xbc524e5f, 0xaf502044, 0xa614b381, 0x1034e524, 0xfc524e5f,
  ];
  /** Effects of a battle keep up with its speed. */
  static nxParticleSpeed = 1;
  private static id = 0;

  readonly objId = ShurikenParticleSystem2.id++;
  simulationSpeed = 1;
  autoRandomSeed = true;
  randomSeed = 0;
  emission: Emission = { emissionRate: 10, bursts: [], enable: true };

  batchRenderElement: ParticleBatchRenderElement | null = null;
  /** Slot in the batch. */
  index = -1;
  /** Seconds since `play`, at the system's own speed. */
  _currentTime = 0;
  /** Seconds since the present round of births began. */
  _emissionTime = 0;
  _particleInfos: ParticleInfo[] = [];
  aliveParticleCount = 0;
  private _bufferMaxParticles = 1;
  private _playStartDelay = 0;
  /** Particles that were born since `play`. */
  private _frameRateTime = 0;
  private _burstsIndex = 0;
  private _isEmitting = false;
  private _isPlaying = false;
  private _isPaused = false;
  /** The frame in which the system was played or last moved on. */
  private _startUpdateLoopCount = -1;
  /** Seconds that passed out of sight, and the last frame that was counted. */
  private unseen = 0;
  private unseenFrame = -1;
  private readonly _rand = new Rand();
  private readonly _randomSeeds = new Uint32Array(ShurikenParticleSystem2._RANDOMOFFSET.length);
  private readonly ownBounds = new ParticleBounds();
  /** The emitter's transform for which the bounds were measured, and the one that the batch has. */
  private boundsVersion = -1;
  private areBoundsStale = true;
  _placeVersion = -1;

  constructor(readonly owner: ShuriKenParticle3D2) {
    super();
  }

  get maxParticles(): number {
    return this._bufferMaxParticles;
  }
  set maxParticles(count: number) {
    this._bufferMaxParticles = Math.min(ShurikenParticleSystem2.maxParticles, count);
  }
  get isEmitting(): boolean {
    return this._isEmitting;
  }
  get isPlaying(): boolean {
    return this._isPlaying;
  }
  get isPaused(): boolean {
    return this._isPaused;
  }
  get isAlive(): boolean {
    return this._isPlaying || this.aliveParticleCount > 0;
  }

  /** Where particles may be seen. Settings changed in the middle of a run count from the next `play`. */
  get bounds(): ParticleBounds {
    const { ownBounds } = this;
    const { worldVersion } = this.owner.transform;
    if (this.areBoundsStale) ownBounds.measure(this);
    if (this.areBoundsStale || this.boundsVersion !== worldVersion) ownBounds._generateBoundingBox(this);
    this.areBoundsStale = false;
    this.boundsVersion = worldVersion;
    return ownBounds;
  }
  override _boundsChanged(): void {
    this.areBoundsStale = true;
  }

  /** A number from 0 to 1 for one purpose. */
  random(seed: Seed): number {
    if (this.autoRandomSeed) return Math.random();
    const { _rand, _randomSeeds } = this;
    _rand.seed = _randomSeeds[seed]!;
    const value = _rand.getFloat();
    _randomSeeds[seed] = _rand.seed;
    return value;
  }

  play(): void {
    // their times belong to the clock that now starts again
    this.removeParticleInfos();
    this._burstsIndex = 0;
    this._isEmitting = this._isPlaying = true;
    this._isPaused = false;
    this._emissionTime = this._frameRateTime = this._currentTime = 0;
    this._startUpdateLoopCount = device.frame;
    this.unseen = 0;
    if (!this.autoRandomSeed) {
      ShurikenParticleSystem2._RANDOMOFFSET.forEach((offset, i) => {
        this._randomSeeds[i] = this.randomSeed + offset;
      });
    }
    this._boundsChanged();
    this._placeVersion = -1;
    if (![0, 1].includes(this.startDelayType)) throw new Error('Utils3D: startDelayType is invalid.');
    const { startDelayMin: low, startDelayMax: high } = this;
    this._playStartDelay = this.startDelayType ? low + (high - low) * this.random(Seed.StartDelay) : this.startDelay;
  }
  pause(): void {
    this._isPaused = true;
  }
  /** Creates no more particles; existing ones live on. */
  stop(): void {
    this._isEmitting = this._isPlaying = false;
    this._burstsIndex = 0;
  }

  override _prepareRender(): boolean {
    // several cameras may draw the same frame
    if (this._startUpdateLoopCount !== device.frame) this._updateEmission();
    return true;
  }
  /** Drawn by the batch. */
  override _render(): void {}

  private _updateEmission(): void {
    this._startUpdateLoopCount = device.frame;
    const seconds = this.step;
    // another camera may not have seen it for a while, so that time is counted here
    const missed = this.unseen - (this.unseenFrame === device.frame ? seconds : 0);
    this.unseen = 0;
    if (!this.isAlive || this._isPaused) return;
    if (missed > 0) this.catchUp(missed);
    this._updateParticles(seconds);
  }
  /** What this frame adds to the system's clock. */
  private get step(): number {
    const seconds = (this.owner.scene?.timer.delta ?? 0) / 1000;
    const speed = this.simulationSpeed * (ShurikenParticleSystem2.nxParticleSpeed || 1);
    return Math.min(ShurikenParticleSystem2._maxElapsedTime, seconds * speed);
  }
  /**
   * Out of sight time passes without cost. It is caught up when the system is seen again, or the lights of a film would
   * fall behind its pictures.
   */
  _passUnseen(): void {
    if (this._startUpdateLoopCount === device.frame || this.unseenFrame === device.frame || this._isPaused) return;
    this.unseenFrame = device.frame;
    this.unseen += this.step;
  }
  private catchUp(missed: number): void {
    const { _maxElapsedTime: most } = ShurikenParticleSystem2;
    // earlier particles would be gone by now
    const longest = this._playStartDelay + this.duration + this._maxStartLifetime;
    for (let left = Math.min(missed, longest); left > 0; left -= most) this._updateParticles(Math.min(left, most));
  }
  private _updateParticles(seconds: number): void {
    const { particleRenderer } = this.owner;
    if (particleRenderer.isMesh && !particleRenderer.mesh) return;
    this._currentTime += seconds;
    this._retireActiveParticles();
    if (this._currentTime < this._playStartDelay) return;
    if (this.emission.enable && this._isEmitting) this._advanceTime(seconds, this._currentTime);
  }
  private _retireActiveParticles(): void {
    this.aliveParticleCount = 0;
    for (const info of this._particleInfos) {
      info.alive = this._currentTime - info.startTimes < info.leftTimes;
      if (info.alive) this.aliveParticleCount++;
    }
    if (!this.aliveParticleCount) this.ownBounds.births.makeEmpty();
  }

  private _advanceTime(elapsedTime: number, emitTime: number): void {
    const last = this._emissionTime;
    this._emissionTime += elapsedTime;
    let due = this._burst(last, this._emissionTime);
    const isOver = this._emissionTime > this.duration;
    if (isOver && this.looping) {
      this._emissionTime -= this.duration;
      this._burstsIndex = 0;
      due += this._burst(0, this._emissionTime);
    }
    const free = Math.min(this.maxParticles - this.aliveParticleCount, due);
    for (let i = 0; i < free; i++) this.emit(emitTime);
    if (isOver && !this.looping) {
      this.stop();
      return;
    }
    const { emissionRate } = this.emission;
    if (emissionRate <= 0) return;
    const target = (emitTime - this._playStartDelay) * emissionRate;
    if (target - this._frameRateTime > BACKLOG) this._frameRateTime = target;
    while (target - this._frameRateTime >= 1 && this.emit(emitTime));
  }
  /** How many particles the bursts between two moments release. */
  private _burst(from: number, to: number): number {
    const { bursts } = this.emission;
    let count = 0;
    for (; this._burstsIndex < bursts.length; this._burstsIndex++) {
      const { time, min, max } = bursts[this._burstsIndex]!;
      if (time >= to) break;
      if (time >= from) count += min + Math.floor(this.random(Seed.StartValues) * (max - min + 1));
    }
    return count;
  }

  /** One particle, unless the system is full. */
  emit(time: number): boolean {
    if (this.aliveParticleCount >= this.maxParticles) return false;
    let info = this._particleInfos.find(({ alive }) => !alive);
    if (!info) {
      if (this._particleInfos.length >= this.maxParticles) return false;
      info = { alive: true, startTimes: 0, leftTimes: 0, place: null, particleData: null };
      this._particleInfos.push(info);
    }
    this.aliveParticleCount++;
    if (this.shape?.enable) startIn(this.shape, position, direction, () => this.random(Seed.Shape));
    else {
      position.set(0, 0, 0);
      direction.set(0, 0, 1);
    }
    this.addParticle(info, position, direction, time);
    return true;
  }
  addParticle(info: ParticleInfo, from: Vector3, to: Vector3, time: number): void {
    this._frameRateTime++;
    if (this.simulationSpace === 0) {
      this.ownBounds.births.expandByPoint(this.owner.transform.position);
      this.boundsVersion = -1;
    }
    this.batchRenderElement?.geometry.addBatchParticle(this, info, from, to, time);
  }

  removeParticleInfos(): void {
    this.batchRenderElement?.removeParticleInfos(this);
    this._particleInfos = [];
    this.aliveParticleCount = 0;
  }

  /**
   * Copies settings and modules. A copy of a playing system starts from the beginning, with its own speed and seeds.
   */
  cloneTo(copy: ShurikenParticleSystem2): void {
    this.copySettings(copy);
    copy.maxParticles = this.maxParticles;
    copy.emission = { ...this.emission };
    this.copyModules(copy);
    if (this._isPlaying) copy.play();
    if (this._isPaused) copy.pause();
  }

  override destroy(): void {
    if (this.destroyed) return;
    super.destroy();
    this.stop();
    this.batchRenderElement?.removeGeometry(this);
  }
}
