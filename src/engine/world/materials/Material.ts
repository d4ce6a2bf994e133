/*
 * Holds what a draw needs to know of a surface: a shader found by name, its values and defines, a
 * place in the drawing order and switches for single passes. Settings that subclasses keep in
 * _shaderValues are carried over by cloneTo without code of their own. Until a shader is set,
 * getPassNum gives 0.
 */
import { Shader3D } from '#engine/world/drawing/Shader3D';
import { ShaderData } from '#engine/world/drawing/ShaderData';
import { Resource } from '#engine/world/Resource';

/** A shader with its settings, shared by everything that looks alike. */
export class Material extends Resource {
  static readonly RENDERQUEUE_OPAQUE = 2000;
  static readonly RENDERQUEUE_ALPHATEST = 2450;
  static readonly RENDERQUEUE_TRANSPARENT = 3000;
  private static readonly ALPHATEST = Shader3D.getDefineByName('ALPHATEST');

  name = '';
  readonly _shaderValues = new ShaderData();
  /** Lower ones are drawn first; from `RENDERQUEUE_TRANSPARENT` on, far things come before near ones. */
  renderQueue: number = Material.RENDERQUEUE_OPAQUE;
  /** Switched passes by their index; all others are on. */
  renderPassParams?: Record<number, boolean>;
  _shader?: Shader3D;

  setShaderName(name: string): void {
    this._shader = Shader3D.find(name);
    if (!this._shader) throw new Error(`Material: unknown shader ${name}.`);
  }

  get alphaTest(): boolean {
    return this._shaderValues.hasDefine(Material.ALPHATEST);
  }
  set alphaTest(on: boolean) {
    this._shaderValues.setDefine(Material.ALPHATEST, on);
  }

  setRenderPass(index: number, on: boolean): void {
    this.renderPassParams ??= {};
    this.renderPassParams[index] = on;
  }
  getRenderPass(index: number): boolean {
    // Only a missing entry means on; a stored false survives the ??.
    return this.renderPassParams?.[index] ?? true;
  }
  getPassNum(): number {
    return this._shader?.subShaders[0]?._passes.length ?? 0;
  }

  clone(): Material {
    // The constructor of the subclass runs without arguments and sets its defaults, before cloneTo
    // copies the settings over.
    const copy = new (this.constructor as new () => Material)();
    this.cloneTo(copy);
    return copy;
  }
  cloneTo(copy: Material): void {
    copy.name = this.name;
    copy._shader = this._shader;
    copy.renderQueue = this.renderQueue;
    // A copy of the record, so that switching a pass on one material leaves the other alone.
    copy.renderPassParams = this.renderPassParams && { ...this.renderPassParams };
    this._shaderValues.cloneTo(copy._shaderValues);
  }

  protected override disposeResource(): void {
    this._shaderValues.destroy();
  }
}
