/*
 * Puts a particle system into the scene as a node and fills it from a file's properties. The
 * constructor ties system, renderer and transform together in one render element, through which
 * the system later finds its batch. Both file layouts end in the same reading step: the current
 * one is first turned into the older names, and a factor brings angles to radians. Activating the
 * node can start the system, and deactivating it removes its particles.
 */
import { MathUtils } from 'three/src/math/MathUtils.js';
import type { Mesh } from '#engine/world/drawing/Mesh';
import type { ParticleProps } from '#engine/world/effects/ParticleProps';
import type { Material } from '#engine/world/materials/Material';
import { RenderableSprite3D } from '#engine/world/scene/RenderableSprite3D';
import type { CloneMap, Sprite3D } from '#engine/world/scene/Sprite3D';
import { WorldLoader } from '#engine/world/WorldLoader';
import { type CurrentProps, inOlderNames, isCurrent } from './currentLayout';
import { ParticleRenderElement } from './ParticleRenderElement';
import { ParticleSettings } from './ParticleSettings';
import { readColor, readRotation, readSheet, readSize, readVelocity, scaled } from './readModules';
import { ShurikenParticleRenderer2 } from './ShurikenParticleRenderer2';
import { ShurikenParticleSystem2 } from './ShurikenParticleSystem2';
import { readShape } from './shapes';

const RENDERER = [
  'renderMode',
  'stretchedBillboardCameraSpeedScale',
  'stretchedBillboardSpeedScale',
  'stretchedBillboardLengthScale',
  'sortingFudge',
] as const;
/**
 * ParticleSettings doesn't declare these four, so the loop over its names can't be relied on for
 * them.
 */
const SYSTEM = ['maxParticles', 'simulationSpeed', 'autoRandomSeed', 'randomSeed'] as const;

/** A source of particles in a scene. */
export class ShuriKenParticle3D2 extends RenderableSprite3D<ShurikenParticleRenderer2> {
  readonly particleSystem = new ShurikenParticleSystem2(this);

  constructor(name = '') {
    super(name);
    // ParticleRenderElement casts its render and geometry back to the particle types, so exactly
    // these two must be set here.
    const element = new ParticleRenderElement();
    element.transform = this.transform;
    element.render = this._render;
    element.geometry = this.particleSystem;
    this._render._renderElements.push(element);
    this._render._refreshElements();
  }

  get particleRenderer(): ShurikenParticleRenderer2 {
    return this._render;
  }
  protected override _createRender(): ShurikenParticleRenderer2 {
    return new ShurikenParticleRenderer2(this);
  }

  /** Files come in two layouts. Copies of what was read are drawn together. */
  override _parse(props: ParticleProps | CurrentProps): void {
    super._parse(props);
    // Type is among the values that copySettings carries over, so a copy made with it has the id
    // of its template and not its own.
    this.particleSystem.Type = this.id;
    // Angles of the current layout are used as they are, hence the factor 1; the older layout has
    // degrees.
    if (isCurrent(props)) this.read(inOlderNames(props), 1);
    else this._parseOld(props);
  }
  _parseOld(props: ParticleProps): void {
    this.read(props, MathUtils.DEG2RAD);
  }

  /** `unit` turns the file's angles into radians. Missing values keep their defaults. */
  private read(props: ParticleProps, unit: number): void {
    const { particleSystem: system, _render: render } = this;
    const material = props.material && WorldLoader.getRes<Material>(props.material.path);
    // If the file names a material that isn't found, the node is switched off; if it names none,
    // the node stays as it was.
    if (material) render.sharedMaterial = material;
    else if (props.material) this.active = false; // bare squares are worse than nothing
    const mesh = props.meshPath && WorldLoader.getRes<Mesh>(props.meshPath);
    if (mesh) render.mesh = mesh;
    for (const name of RENDERER) copy(props, name, render);

    for (const [name, value] of Object.entries(props)) {
      // The files spell this name with a small t: startLifetimeGradientMin becomes
      // startLifeTimeGradientMin, the field's spelling. Without this the name would be unknown and
      // the value skipped.
      const own = name.replace('startLifetimeGradient', 'startLifeTimeGradient');
      if (!ParticleSettings.is(own) || value === undefined) continue;
      // Matches the Min, Max and Separate variants too, but not startRotationType, which is no
      // angle. In the older layout 90 becomes about 1.571.
      const isAngle = name.startsWith('startRotationConstant');
      Object.assign(system, { [own]: scaled(value, isAngle ? unit : 1) });
    }
    for (const name of SYSTEM) copy(props, name, system);
    // The order matters: defaults come first, the file's values replace them, and bursts is set
    // last so that it is a list even when the file has none.
    system.emission = { emissionRate: 0, enable: false, ...props.emission, bursts: props.emission?.bursts ?? [] };
    // Unlike the modules below, the shape is assigned even when the file has none, which clears an
    // earlier one.
    system.shape = props.shape && readShape(props.shape, unit);
    const { velocityOverLifetime, colorOverLifetime, sizeOverLifetime, rotationOverLifetime } = props;
    if (velocityOverLifetime) system.velocityOverLifetime = readVelocity(velocityOverLifetime);
    if (colorOverLifetime) system.colorOverLifetime = readColor(colorOverLifetime);
    if (sizeOverLifetime) system.sizeOverLifetime = readSize(sizeOverLifetime);
    if (rotationOverLifetime) system.rotationOverLifetime = readRotation(rotationOverLifetime, unit);
    if (props.textureSheetAnimation) system.textureSheetAnimation = readSheet(props.textureSheetAnimation);
  }

  protected override _onActive(): void {
    super._onActive();
    if (this.particleSystem.playOnAwake) this.particleSystem.play();
  }
  /** Removes all particles from the shared vertices, but keeps the place in the batch. */
  protected override _onInActive(): void {
    super._onInActive();
    if (this.particleSystem.isAlive) this.particleSystem.pause();
    this.particleSystem.removeParticleInfos();
  }
  protected override _cloneTo(copy: Sprite3D, clones: CloneMap): void {
    // The copy already has a system of its own, made with the node, so the values are written into
    // that one.
    this.particleSystem.cloneTo((copy as ShuriKenParticle3D2).particleSystem);
    super._cloneTo(copy, clones);
  }
  protected override _disposed(): void {
    this.particleSystem.destroy();
    super._disposed();
  }
}

function copy<K extends string>(from: Partial<Record<K, unknown>>, name: K, to: Record<K, unknown>): void {
  // Zero, false and an empty string are real values and are copied; only null and undefined leave
  // the target's default in place.
  const value = from[name];
  if (value !== undefined && value !== null) to[name] = value;
}
