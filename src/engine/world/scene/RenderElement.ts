/*
 * Joins one geometry with one material and draws them for the current camera. A camera puts the
 * element into a queue; _render then prepares it once and goes through the passes of its
 * sub-shader. Preparation updates the object's matrices and merges the switches, from which
 * _renderPass picks the program. The context carries the current element and shader along to the
 * geometry.
 */
import { DefineDatas } from '#engine/world/drawing/DefineDatas';
import { device } from '#engine/world/drawing/Device';
import type { GeometryElement } from '#engine/world/drawing/GeometryElement';
import { Shader3D } from '#engine/world/drawing/Shader3D';
import type { ShaderPass } from '#engine/world/drawing/ShaderPass';
import type { SubShader } from '#engine/world/drawing/SubShader';
import type { Material } from '#engine/world/materials/Material';
import type { BaseRender } from './BaseRender';
import type { RenderContext } from './RenderContext';
import type { RenderQueue } from './RenderQueue';
import type { Transform3D } from './Transform3D';

/** A geometry with a material, the unit in which cameras draw. */
export class RenderElement {
  transform: Transform3D | null = null;
  render!: BaseRender;
  geometry: GeometryElement | null = null;
  material: Material | null = null;
  /**
   * Set by the camera while collecting, before the element enters a queue.
   */
  renderSubShader!: SubShader;
  /** Switches of scene, object and material together. */
  private readonly defines = new DefineDatas();

  /** A camera sees the element. */
  addToRenderQueue(_context: RenderContext, queue: RenderQueue): void {
    queue.elements.push(this);
  }

  getInvertFront(): boolean {
    // Without a transform the front faces stay as they are.
    return this.transform?._isFrontFaceInvert ?? false;
  }

  /** Draws all passes that the material has switched on. */
  _render(context: RenderContext): void {
    // A geometry that has nothing ready to draw ends the work before any pass.
    if (!this._prepare(context)) return;
    for (const pass of this.renderSubShader._passes) this._renderPass(context, pass);
  }

  /** Once for each camera, before the first pass. */
  _prepare(context: RenderContext): boolean {
    const { defines, render } = this;
    context.renderElement = this;
    // Several elements can share one render; its update mark makes the calls after the first
    // return at once.
    render._update(context, this.transform);
    if (!this.geometry!._prepareRender(context)) return false;
    // Starts from the scene's switches and adds those of object and material, so the merged set
    // has to be built anew for each drawing.
    context.scene._shaderValues.defines.cloneTo(defines);
    defines.addDefineDatas(render._shaderValues.defines);
    defines.addDefineDatas(this.material!._shaderValues.defines);
    return true;
  }

  _renderPass(context: RenderContext, pass: ShaderPass): void {
    const { render, geometry } = this;
    const material = this.material!;
    if (!material.getRenderPass(pass.index)) return;
    context.renderElement = this;
    // The merged switches choose the variant of the program.
    const shader = pass.withCompile(this.defines, material._shader);
    // Binding comes before the uploads, and without a bound program the pass is left out.
    if (!shader.bind()) return;
    context.shader = shader;
    shader.upload(Shader3D.PERIOD_SCENE, context.scene._shaderValues);
    shader.upload(Shader3D.PERIOD_SPRITE, render._shaderValues);
    // The object's values serve two periods, so they are uploaded for both.
    shader.upload(Shader3D.PERIOD_CUSTOM, render._shaderValues);
    shader.upload(Shader3D.PERIOD_CAMERA, context.camera._shaderValues);
    shader.upload(Shader3D.PERIOD_MATERIAL, material._shaderValues);
    device.state.uploadRenderStateBlendDepth(pass, material._shaderValues);
    // A transform that mirrors the object reverses the winding of its triangles, so culling has to
    // know.
    device.state.uploadCull(pass, material._shaderValues, this.getInvertFront());
    // mirrors and shadows get the rough mesh
    const isRough = context.camera.isPlain || pass.isBlended(material._shaderValues);
    // A geometry without a rough form is drawn in full.
    ((isRough && geometry!._rough) || geometry!)._render(context);
  }

  /**
   * Lets go of the references without destroying geometry or material, which others may still use.
   */
  destroy(): void {
    this.geometry = null;
    this.material = null;
    this.transform = null;
  }
}
