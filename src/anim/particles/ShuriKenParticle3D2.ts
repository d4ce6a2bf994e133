import type { Mesh } from '#engine/world/Mesh';
import type { ParticleProps } from '#engine/world/ParticleProps';
import { RenderableSprite3D } from '#engine/world/RenderableSprite3D';
import type { CloneMap, Sprite3D } from '#engine/world/Sprite3D';
import { WorldLoader } from '#engine/world/WorldLoader';
import { NumberCurve } from './curves';
import { radians, readColor, readRotation, readSize, readVelocity } from './modules';
import { ParticleSettings } from './ParticleSettings';
import type { ShurikenParticleMaterial2 } from './ShurikenParticleMaterial2';
import { ParticleRenderElement, ShurikenParticleRenderer2 } from './ShurikenParticleRenderer2';
import { ShurikenParticleSystem2 } from './ShurikenParticleSystem2';

const RENDERER = [
  'renderMode',
  'stretchedBillboardCameraSpeedScale',
  'stretchedBillboardSpeedScale',
  'stretchedBillboardLengthScale',
] as const;

/** A source of particles in a scene. */
export class ShuriKenParticle3D2 extends RenderableSprite3D<ShurikenParticleRenderer2> {
  readonly particleSystem = new ShurikenParticleSystem2(this);

  constructor(name = '') {
    super(name);
    const element = new ParticleRenderElement();
    element.transform = this.transform;
    element.render = this._render;
    element.geometry = this.particleSystem;
    this._render._renderElements.push(element);
  }

  get particleRenderer(): ShurikenParticleRenderer2 {
    return this._render;
  }
  protected override _createRender(): ShurikenParticleRenderer2 {
    return new ShurikenParticleRenderer2(this);
  }

  override _parse(props: ParticleProps): void {
    super._parse(props);
    const { particleSystem: system, _render: render } = this;
    const material = props.material && WorldLoader.getRes<ShurikenParticleMaterial2>(props.material.path);
    if (material) render.sharedMaterial = material;
    if (props.meshPath) render.mesh = WorldLoader.getRes<Mesh>(props.meshPath) ?? null;
    for (const name of RENDERER) render[name] = props[name];
    render.sortingFudge = props.sortingFudge ?? 0;

    const target = system as unknown as Record<string, unknown>;
    for (const [name, value] of Object.entries(props)) {
      if (!ParticleSettings.is(name)) continue;
      const isAngle = name.startsWith('startRotationConstant');
      target[name] = !isAngle ? value : Array.isArray(value) ? value.map(radians) : radians(value as number);
    }
    for (const end of ['', 'Min', 'Max']) {
      const keys = (props as unknown as Record<string, unknown>)[`startLifetimeGradient${end}`];
      if (Array.isArray(keys)) target[`startLifeTimeGradient${end}`] = new NumberCurve(keys);
    }
    system.Type = this.id;
    system.maxParticles = props.maxParticles;
    system.simulationSpeed = props.simulationSpeed ?? 1;
    system.autoRandomSeed = props.autoRandomSeed ?? true;
    system.randomSeed = props.randomSeed ?? 0;
    system.emission = { emissionRate: 0, enable: false, ...props.emission, bursts: props.emission?.bursts ?? [] };
    system.shape = props.shape;
    const { velocityOverLifetime, colorOverLifetime, sizeOverLifetime, rotationOverLifetime } = props;
    if (velocityOverLifetime) system.velocityOverLifetime = readVelocity(velocityOverLifetime);
    if (colorOverLifetime) system.colorOverLifetime = readColor(colorOverLifetime);
    if (sizeOverLifetime) system.sizeOverLifetime = readSize(sizeOverLifetime);
    if (rotationOverLifetime) system.rotationOverLifetime = readRotation(rotationOverLifetime);
  }

  protected override _onActive(): void {
    super._onActive();
    if (this.particleSystem.playOnAwake) this.particleSystem.play();
  }
  /** A batch belongs to one scene, and nothing may stay behind in it. */
  protected override _onInActive(): void {
    super._onInActive();
    this.particleSystem.pause();
    this.particleSystem.batchRenderElement?.removeGeometry(this.particleSystem);
  }

  override _create(): ShuriKenParticle3D2 {
    return new ShuriKenParticle3D2();
  }
  protected override _cloneTo(copy: Sprite3D, clones: CloneMap): void {
    this.particleSystem.cloneTo((copy as ShuriKenParticle3D2).particleSystem);
    super._cloneTo(copy, clones);
  }
  protected override _disposed(): void {
    this.particleSystem.destroy();
    super._disposed();
  }
}
