/*
 * Holds the optional modules of a particle system and keeps track of which were replaced.
 * Assigning a module other than the shape raises its own flag and the common one, and modules that
 * can move or enlarge particles also report changed bounds. The modules that are on are summed up
 * as a bit mask, read afresh from the modules at each call. Copying goes through the same setters,
 * so a copy starts with its flags raised.
 */
import type {
  ColorOverLifetime2,
  RotationOverLifetime,
  SizeOverLifetime,
  TextureSheetAnimation,
  VelocityOverLifetime2,
} from './modules';
import type { ModuleRecord } from './ParticleBatchRender';
import { ParticleSettings } from './ParticleSettings';
import type { Shape } from './shapes';

/** What changes the particles of a system while they live, and what its batch holds for that. */
export abstract class ParticleModules extends ParticleSettings {
  /** A module was replaced: the programs need new values. */
  _openChanged = true;
  /**
   * One flag for each module, raised together with _openChanged. They start as true, so a new
   * system counts as changed even if no module was ever assigned.
   */
  _velocityOverLifetimeChanged = true;
  _colorOverLifetimeChanged = true;
  _sizeOverLifetimeChanged = true;
  _rotationOverLifetimeChanged = true;
  _textureAnimationChanged = true;
  velocityLifeIndex?: ModuleRecord;
  colorLifeIndex?: ModuleRecord;
  sizeLifeIndex?: ModuleRecord;
  rotationLifeIndex?: ModuleRecord;
  textureAnimationFlag?: ModuleRecord;

  private _shape?: Shape;
  private _velocityOverLifetime?: VelocityOverLifetime2;
  private _colorOverLifetime?: ColorOverLifetime2;
  private _sizeOverLifetime?: SizeOverLifetime;
  private _rotationOverLifetime?: RotationOverLifetime;
  private _textureSheetAnimation?: TextureSheetAnimation;

  /** Called when particles may be seen in other places than before. */
  abstract _boundsChanged(): void;

  get shape(): Shape | undefined {
    return this._shape;
  }
  /**
   * The shape has neither a flag nor a bit in _modulesOn; replacing it only reports new bounds.
   */
  set shape(shape: Shape | undefined) {
    this._shape = shape;
    this._boundsChanged();
  }
  get velocityOverLifetime(): VelocityOverLifetime2 | undefined {
    return this._velocityOverLifetime;
  }
  set velocityOverLifetime(module: VelocityOverLifetime2 | undefined) {
    this._velocityOverLifetime = module;
    this._velocityOverLifetimeChanged = this._openChanged = true;
    this._boundsChanged();
  }
  get colorOverLifetime(): ColorOverLifetime2 | undefined {
    return this._colorOverLifetime;
  }
  set colorOverLifetime(module: ColorOverLifetime2 | undefined) {
    this._colorOverLifetime = module;
    // Colour doesn't change where a particle can be seen, so the bounds stay as they are.
    this._colorOverLifetimeChanged = this._openChanged = true;
  }
  get sizeOverLifetime(): SizeOverLifetime | undefined {
    return this._sizeOverLifetime;
  }
  set sizeOverLifetime(module: SizeOverLifetime | undefined) {
    this._sizeOverLifetime = module;
    this._sizeOverLifetimeChanged = this._openChanged = true;
    this._boundsChanged();
  }
  get rotationOverLifetime(): RotationOverLifetime | undefined {
    return this._rotationOverLifetime;
  }
  set rotationOverLifetime(module: RotationOverLifetime | undefined) {
    // A module without angularVelocity is not kept: the getter then returns undefined and its bit
    // stays 0.
    this._rotationOverLifetime = module?.angularVelocity && module;
    this._rotationOverLifetimeChanged = this._openChanged = true;
  }
  get textureSheetAnimation(): TextureSheetAnimation | undefined {
    return this._textureSheetAnimation;
  }
  set textureSheetAnimation(module: TextureSheetAnimation | undefined) {
    this._textureSheetAnimation = module;
    this._textureAnimationChanged = this._openChanged = true;
  }

  /** One bit for each module that is on. */
  get _modulesOn(): number {
    // With only velocity and size on, this gives 1 | 4 = 5. A missing module counts as off.
    return (
      (this._velocityOverLifetime?.enable ? 1 : 0) |
      (this._colorOverLifetime?.enable ? 2 : 0) |
      (this._sizeOverLifetime?.enable ? 4 : 0) |
      (this._rotationOverLifetime?.enable ? 8 : 0) |
      (this._textureSheetAnimation?.enable ? 16 : 0)
    );
  }

  /**
   * ParticleSettings collects its names in its constructor, before the fields of this class exist,
   * so copySettings doesn't reach the modules and they are copied here.
   */
  protected copyModules(copy: ParticleModules): void {
    // Only the top level of the shape is copied; objects inside it are shared by both systems.
    copy.shape = this.shape && { ...this.shape };
    copy.velocityOverLifetime = this.velocityOverLifetime?.clone();
    copy.colorOverLifetime = this.colorOverLifetime?.clone();
    copy.sizeOverLifetime = this.sizeOverLifetime?.clone();
    copy.rotationOverLifetime = this.rotationOverLifetime?.clone();
    copy.textureSheetAnimation = this.textureSheetAnimation?.clone();
  }
}
