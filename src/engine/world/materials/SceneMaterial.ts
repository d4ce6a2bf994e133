/*
 * Turns the mode number of a material into a whole set of states: renderMode looks it up in modes,
 * and applyMode assigns the entries to the material. Subclasses can swap the table by overriding
 * modes. Since a mode holds renderQueue and alphaTest too, setting one replaces what was set there
 * before.
 */
import { RenderState } from '#engine/world/drawing/RenderState';
import { Material } from './Material';
import { StateMaterial, type States } from './StateMaterial';

type Mode = Partial<States> & { renderQueue: number; alphaTest: boolean };

const solid: Mode = {
  renderQueue: Material.RENDERQUEUE_OPAQUE,
  alphaTest: false,
  cull: RenderState.CULL_BACK,
  blend: RenderState.BLEND_DISABLE,
  depthTest: RenderState.DEPTHTEST_LESS,
  depthWrite: true,
};
const seeThrough: Mode = {
  ...solid,
  renderQueue: Material.RENDERQUEUE_TRANSPARENT,
  blend: RenderState.BLEND_ENABLE_ALL,
  blendSrc: RenderState.BLENDPARAM_SRC_ALPHA,
  blendDst: RenderState.BLENDPARAM_ONE_MINUS_SRC_ALPHA,
  depthWrite: false,
};

/** Solid, with holes, see-through, and light that only adds. */
export const SCENE_MODES = [
  solid,
  { ...solid, renderQueue: Material.RENDERQUEUE_ALPHATEST, alphaTest: true },
  seeThrough,
  { ...seeThrough, blendDst: RenderState.BLENDPARAM_ONE },
] as const satisfies Mode[];

/** A surface whose mode, as files give it, says how it meets what lies behind. */
export abstract class SceneMaterial extends StateMaterial {
  static readonly RENDERMODE_OPAQUE = 0;
  static readonly RENDERMODE_CUTOUT = 1;
  /**
   * Typed as number, not the literal 2, so that a subclass can override it with 3.
   */
  static readonly RENDERMODE_TRANSPARENT: number = 2;
  static readonly RENDERMODE_ADDTIVE = 3;

  protected get modes(): readonly Mode[] {
    return SCENE_MODES;
  }
  set renderMode(value: number) {
    const mode = this.modes[value];
    if (!mode) throw new Error(`${this.constructor.name} : renderMode value error.`);
    this.applyMode(mode);
  }
  protected applyMode(mode: Mode): void {
    // Assigning runs the setters, which write the states to the shader values. The solid mode has
    // no blend factors, so older ones stay, without effect while blending is disabled.
    Object.assign(this, mode);
  }
}
