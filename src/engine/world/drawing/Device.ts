import {
  BufferImageSource,
  CubeTextureSource,
  type RenderTarget,
  State,
  type TextureSource,
  type WebGLRenderer,
} from 'pixi.js';
import { StateCache } from './StateCache';

type Context = WebGLRenderingContext &
  Pick<WebGL2RenderingContext, 'createVertexArray' | 'bindVertexArray' | 'deleteVertexArray'>;

/** A part of the drawing surface in real pixels, counted as the graphics card does. */
export interface Area {
  x: number;
  y: number;
  width: number;
  height: number;
}

/**
 * The WebGL context that the 3D layer shares with PixiJS. `begin` takes it over in the middle of a frame, `end` hands
 * it back. Both lean on inner parts of PixiJS, hence its exact version in package.json and the pictures in test/world.
 */
export class Device {
  gl!: Context;
  pixi!: WebGLRenderer;
  isWebGL2 = false;
  /** Goes up when a lost context was restored: everything on the graphics card must be created again. */
  generation = 0;
  /** Counts frames, so that work shared by several cameras is done once. */
  frame = 0;
  readonly state = new StateCache();
  /** Textures are drawn upside down, which also turns the triangles round. */
  invertY = false;
  /** Stand in for pictures that a material lacks. */
  white!: TextureSource;
  blackCube!: TextureSource;

  init(pixi: WebGLRenderer): void {
    this.pixi = pixi;
    this.gl = pixi.gl;
    this.isWebGL2 = pixi.context.webGLVersion === 2;
    const dot = (value: number): TextureSource =>
      new BufferImageSource({ resource: new Uint8Array([value, value, value, 255]), width: 1, height: 1 });
    this.white = dot(255);
    const faces = { left: dot(0), right: dot(0), top: dot(0), bottom: dot(0), front: dot(0), back: dot(0) };
    this.blackCube = new CubeTextureSource({ faces });
    pixi.runners.contextChange.add({
      contextChange: () => {
        this.gl = pixi.gl;
        this.generation++;
      },
    });
    pixi.runners.prerender.add({ prerender: () => this.frame++ });
  }

  /** Textures get a depth buffer only when a scene is drawn into them. */
  begin(isScene = true): void {
    const { renderTarget: targets, state } = this.pixi;
    if (isScene && !targets.renderTarget.isRoot) targets.ensureDepthStencil();
    state.set(State.default2d);
    state.setBlendMode('normal');
    this.invertY = targets.isFrontFaceInverted();
    const masks = targets.getGpuRenderTarget(targets.renderTarget).maskStackIndex;
    this.state.begin(this.gl, masks, this.invertY);
  }

  /** Turns a place on the screen, counted from the top left, into one on the surface that PixiJS draws to right now. */
  areaOf({ x, y, width, height }: Area): Area {
    const target = this.pixi.renderTarget.renderTarget;
    if (target.isRoot) return { x, y: target.pixelHeight - y - height, width, height }; // counts from the bottom
    const { offset } = this.pixi.globalUniforms.globalUniformData; // a filter's texture starts at its container
    const scale = target.resolution / this.pixi.resolution;
    return {
      x: x * scale - offset.x * target.resolution,
      y: y * scale - offset.y * target.resolution,
      width: width * scale,
      height: height * scale,
    };
  }

  /** Draws into a texture until `closeTarget`. */
  openTarget(target: RenderTarget, isScene = true): void {
    this.pixi.renderTarget.push({ target, clear: false });
    this.begin(isScene);
  }
  closeTarget(): void {
    this.end();
    this.pixi.renderTarget.finishRenderPass(); // smoothed edges get into the texture only now
    this.pixi.renderTarget.pop();
  }

  /** Nothing is drawn outside the area. */
  enter(area: Area): void {
    const { gl } = this;
    const x = Math.round(area.x);
    const y = Math.round(area.y);
    const width = Math.max(0, Math.round(area.x + area.width) - x);
    const height = Math.max(0, Math.round(area.y + area.height) - y);
    gl.viewport(x, y, width, height);
    gl.enable(gl.SCISSOR_TEST);
    gl.scissor(x, y, width, height);
  }

  /** Clears depth inside the entered area, and the picture too when a colour is given. */
  clear(colour?: readonly number[]): void {
    const { gl } = this;
    this.state.allowDepthWrite();
    this.state.clearMarks();
    if (!colour) {
      gl.clear(gl.DEPTH_BUFFER_BIT);
      return;
    }
    const [r, g, b, a] = colour as [number, number, number, number];
    gl.clearColor(r * a, g * a, b * a, a);
    gl.clear(gl.DEPTH_BUFFER_BIT | gl.COLOR_BUFFER_BIT);
    gl.clearColor(0, 0, 0, 0);
    this.pixi.renderTarget.adaptor.resetState(); // from here on PixiJS believes in this colour
  }

  /** Restores the states that the 3D layer has changed. PixiJS' own reset would make it bind all textures again. */
  end(): void {
    const { pixi, gl } = this;
    const { viewport, renderTarget } = pixi.renderTarget;
    const target = pixi.renderTarget.getGpuRenderTarget(renderTarget);
    gl.disable(gl.SCISSOR_TEST);
    this.state.end();
    pixi.shader.resetState();
    pixi.geometry.resetState();
    pixi.buffer.resetState();
    pixi.stencil.resetState();
    pixi.stencil.setStencilMode(target.stencilMode, target.stencilReference);
    const bottom = renderTarget.isRoot ? renderTarget.pixelHeight - viewport.height - viewport.y : viewport.y;
    gl.viewport(viewport.x, bottom, viewport.width, viewport.height);
  }
}
export const device = new Device();
