/*
 * Draws a scene as seen from one place, in two steps that belong together. _collect brings the
 * matrices up to date, leaves their product in the context and sorts the elements of visible
 * objects into a solid and a see-through queue. _draw then clears and renders these queues into
 * the interface, a texture or the target of a post process. Each _draw needs a fresh _collect
 * before it, because drawing may flip the context's viewProjection in place. The matrix getters go
 * through refresh, which returns early while placement and lens are unchanged.
 */
import { WebGPUCoordinateSystem } from 'three/src/constants.js';
import { Frustum } from 'three/src/math/Frustum.js';
import { MathUtils } from 'three/src/math/MathUtils.js';
import { Matrix4 } from 'three/src/math/Matrix4.js';
import { Vector3 } from 'three/src/math/Vector3.js';
import { Vector4 } from 'three/src/math/Vector4.js';
import { stage } from '#engine/stage/Stage';
import { type Area, device } from '#engine/world/drawing/Device';
import type { RenderTexture } from '#engine/world/drawing/RenderTexture';
import { Shader3D } from '#engine/world/drawing/Shader3D';
import { ShaderData } from '#engine/world/drawing/ShaderData';
import type { PostProcess } from '#engine/world/effects/PostProcess';
import { Material } from '#engine/world/materials/Material';
import type { RenderContext } from './RenderContext';
import { RenderQueue } from './RenderQueue';
import type { Scene3D } from './Scene3D';
import { type CloneMap, type NodeProps, Sprite3D } from './Sprite3D';

/**
 * The order counts: drawQueues clears with a colour for the flags up to Sky.
 */
export enum CameraClearFlags {
  SolidColor = 0,
  Sky = 1,
  DepthOnly = 2,
  Nothing = 3,
}

/** What files say about a camera under the same names, and what copies take over. */
const SETTINGS = [
  'aspectRatio',
  'nearPlane',
  'farPlane',
  'fieldOfView',
  'orthographic',
  'orthographicVerticalSize',
  'clearFlag',
  'renderingOrder',
  'cullingMask',
  'enableRender',
] as const;
type Settings = Pick<Camera, (typeof SETTINGS)[number]>;

interface CameraProps extends NodeProps, Partial<Settings> {
  clearColor?: number[];
  /** Shares of the scene's place: left, top, width, height. */
  viewport?: number[];
}

const VIEW = Shader3D.propertyNameToID('u_View');
const PROJECTION = Shader3D.propertyNameToID('u_Projection');
const VIEW_PROJECTION = Shader3D.propertyNameToID('u_ViewProjection');
const POSITION = Shader3D.propertyNameToID('u_CameraPos');
const DIRECTION = Shader3D.propertyNameToID('u_CameraDirection');
const UP = Shader3D.propertyNameToID('u_CameraUp');
/**
 * Negates y after projection, so a point at 0.5 lands at -0.5.
 */
const UPSIDE_DOWN = new Matrix4().makeScale(1, -1, 1);
/**
 * Holds the flipped projection while drawing, so that the camera's own matrix stays upright for
 * the next reader.
 */
const turned = new Matrix4();

/** Looks along its own -z. Depth runs from 0 to 1; the shaders turn it into what WebGL expects. */
export class Camera extends Sprite3D {
  /**
   * Shared by all cameras, so two drawings never carry the same number. BaseRender._update
   * compares it with the number it saw last and fills its matrices once for each drawing.
   */
  private static mark = 0;

  /** Degrees from bottom to top. */
  fieldOfView = 60;
  orthographic = false;
  /** Height of what an orthographic camera sees. */
  orthographicVerticalSize = 10;
  /**
   * With null, drawQueues clears to 0, 0, 0, 0.
   */
  clearColor: Vector4 | null = new Vector4(0.3922, 0.5843, 0.9294, 1);
  /** Lower ones draw first. */
  renderingOrder = 0;
  /** One bit a layer. */
  cullingMask = 0x7fffffff;
  enableRender = true;
  /**
   * With null, the camera draws into the interface.
   */
  renderTarget: RenderTexture | null = null;
  postProcess: PostProcess | null = null;
  /** Draws only solid things, without outlines and shadows. */
  isPlain = false;
  /** Share of the scene's place that the camera fills; y counts from the top. */
  normalizedViewport = new Vector4(0, 0, 1, 1);
  readonly _shaderValues = new ShaderData();

  private readonly opaque = new RenderQueue(false);
  private readonly transparent = new RenderQueue(true);
  private readonly frustum = new Frustum();
  private readonly view = new Matrix4();
  private readonly projection = new Matrix4();
  /**
   * Projection times view: takes a point of the world straight to clip space.
   */
  private readonly both = new Matrix4();
  private readonly eye = new Vector3();
  private readonly forward = new Vector3();
  private readonly up = new Vector3();
  private clearing = CameraClearFlags.SolidColor;
  private ownProjection: Matrix4 | null = null;
  /**
   * The values from which the matrices were last built. While it is empty no comparison can
   * succeed, so the next refresh builds them.
   */
  private lens: (number | boolean)[] = [];
  /**
   * The one object that the viewport getter refills and returns; copy the numbers to keep them
   * past the next read.
   */
  private readonly place: Area = { x: 0, y: 0, width: 1, height: 1 };

  constructor(
    /** Width by height; 0 takes that of the viewport. */
    public aspectRatio = 0,
    public nearPlane = 0.3,
    public farPlane = 1000,
  ) {
    super();
  }

  get clearFlag(): CameraClearFlags {
    return this.clearing;
  }
  set clearFlag(flag: CameraClearFlags) {
    // A numeric enum has its numbers as keys too, so 0 to 3 pass and 7 throws before the old flag
    // is touched.
    if (!(flag in CameraClearFlags)) throw new Error('Scene3D:camera clearFlag invalid.');
    this.clearing = flag;
  }

  /** In real pixels of the surface that is drawn to, from the top left. */
  get viewport(): Area {
    const { x, y, z, w } = this.normalizedViewport;
    const { renderTarget: target, place } = this;
    const whole = target ?? this.scene?.place;
    // Without a texture or a scene there is nothing to measure, so the last area is returned, at
    // first one pixel by one.
    if (!whole) return place;
    // A texture starts at 0,0, while the scene's place has its own offset. Shares 0, 0.5, 1, 0.5
    // of an 800 by 600 texture give x 0, y 300, width 800, height 300.
    place.x = (target ? 0 : (whole as Area).x) + x * whole.width;
    place.y = (target ? 0 : (whole as Area).y) + y * whole.height;
    place.width = z * whole.width;
    place.height = w * whole.height;
    return place;
  }

  addLayer(layer: number): void {
    // Layer 3 sets the bit with the value 8. Shifts wrap at 32, so layers must stay within 0 to
    // 31.
    this.cullingMask |= 1 << layer;
  }
  removeLayer(layer: number): void {
    this.cullingMask &= ~(1 << layer);
  }
  removeAllLayers(): void {
    this.cullingMask = 0;
  }

  get projectionMatrix(): Matrix4 {
    // Reading may rebuild the matrices. The result is the camera's own object, which later
    // refreshes overwrite.
    this.refresh();
    return this.projection;
  }
  /** A matrix that was set stays until null is set. */
  set projectionMatrix(matrix: Matrix4 | null) {
    // Takes effect at the next refresh. The matrix is kept by reference, so later changes to it
    // count as well.
    this.ownProjection = matrix;
  }
  get projectionViewMatrix(): Matrix4 {
    this.refresh();
    return this.both;
  }

  /** Updates the matrices after a change. */
  private refresh(): void {
    const { width, height } = this.viewport;
    const { nearPlane: near, farPlane: far, orthographic, orthographicVerticalSize, fieldOfView, ownProjection } = this;
    // The lower limit of 1 avoids a division by zero when the viewport has no height.
    const aspect = this.aspectRatio || width / Math.max(1, height);
    // The world version stands in for the whole placement, which saves comparing sixteen numbers.
    const lens = [this.transform.worldVersion, aspect, near, far, orthographic, orthographicVerticalSize, fieldOfView];
    // A matrix set from outside can change in place without a trace here, so with one the work is
    // done each time.
    if (!ownProjection && lens.every((value, i) => value === this.lens[i])) return;
    // Forgetting the lens makes the first refresh after the return to null build the projection
    // again.
    this.lens = ownProjection ? [] : lens;

    // Half the height of the view at the near plane. With 60 degrees and near 0.3 it is 0.3 *
    // tan(30°), about 0.173; an orthographic size of 10 gives 5.
    const up = orthographic ? orthographicVerticalSize / 2 : near * Math.tan((fieldOfView * MathUtils.DEG2RAD) / 2);
    const right = up * aspect;
    if (ownProjection) this.projection.copy(ownProjection);
    else if (orthographic) {
      // The WebGPU convention gives depth from 0 to 1. The frustum below must be told the same, or
      // its near plane would be wrong.
      this.projection.makeOrthographic(-right, right, up, -up, near, far, WebGPUCoordinateSystem);
    } else this.projection.makePerspective(-right, right, up, -up, near, far, WebGPUCoordinateSystem);
    this.eye.setFromMatrixPosition(this.transform.worldMatrix);
    // The inverse of the camera's placement moves the world in front of a camera at the origin.
    this.view.copy(this.transform.worldMatrix).invert();
    this.both.multiplyMatrices(this.projection, this.view);
    this.frustum.setFromProjectionMatrix(this.both, WebGPUCoordinateSystem);
  }

  /** Where a point of the world appears, from 0,0 at the viewport's top left to 1,1; z is its depth. */
  worldToNormalizedViewportPoint(position: Vector3, out = new Vector3()): Vector3 {
    // applyMatrix4 also divides by w, which leaves x and y between -1 and 1 for points in view.
    out.copy(position).applyMatrix4(this.projectionViewMatrix);
    // Clip space has y pointing up, the viewport down: a y of 1 becomes 0 and -1 becomes 1. An x
    // of 0 lands in the middle, at 0.5.
    return out.set(out.x * 0.5 + 0.5, 0.5 - out.y * 0.5, out.z);
  }
  /** The same in real pixels of the screen. */
  worldToViewportPoint(position: Vector3, out = new Vector3()): Vector3 {
    const { x, y, width, height } = this.viewport;
    this.worldToNormalizedViewportPoint(position, out);
    // In a viewport at 100,50 of 200 by 100, the point 0.5,0.5 becomes 200,100.
    return out.set(x + out.x * width, y + out.y * height, out.z);
  }

  /** The same on the stage, where the interface puts names and bars. */
  worldToStagePoint(position: Vector3, out = new Vector3()): Vector3 {
    this.worldToViewportPoint(position, out);
    const { resolution } = device.pixi;
    // Real pixels divided by the resolution are page pixels: 300 at resolution 2 is 150.
    const { x, y } = stage.fromPage(out.x / resolution, out.y / resolution);
    return out.set(x, y, out.z);
  }

  /** Collects what the camera sees; false when drawing would change nothing, as in empty scenes of the interface. */
  _collect(scene: Scene3D, context: RenderContext): boolean {
    context.camera = this;
    context.updateMark = ++Camera.mark;
    // Reading the getter refreshes the eye and the frustum too, so it must come before their use
    // below. The context gets a copy, which drawQueues may flip.
    context.viewProjection.copy(this.projectionViewMatrix);
    context.cameraPosition.copy(this.eye);
    this.opaque.clear();
    this.transparent.clear();
    for (const render of scene._renders) {
      // The layer test needs no geometry, so it comes before the costlier question of visibility.
      if (!(this.cullingMask & (1 << render.owner!.layer))) continue;
      if (!render._needRender(this.frustum, context)) continue;
      render.isRender = true;
      // Measured to the middle of the bounds, not to their nearest point.
      render._distanceForSort = render.bounds.center.distanceTo(context.cameraPosition);
      for (const element of render._renderElements) {
        const shader = element.material?._shader;
        // Elements without shader or geometry stay out of the queues, and RenderElement relies on
        // this when it draws without checking.
        if (!shader || !element.geometry) continue;
        element.renderSubShader = shader.subShaders[0]!;
        const isTransparent = element.material!.renderQueue >= Material.RENDERQUEUE_TRANSPARENT;
        element.addToRenderQueue(context, isTransparent ? this.transparent : this.opaque);
      }
    }
    return this.opaque.elements.length + this.transparent.elements.length > 0;
  }

  /** Draws what was collected: into the interface, which the device has open, or into a texture. */
  _draw(context: RenderContext): void {
    const { renderTarget, postProcess, viewport } = this;
    // An active post process supplies a target of its own, even when the camera has a texture.
    const target = postProcess?.isActive ? postProcess._begin(viewport) : renderTarget;
    if (!target) {
      device.enter(device.areaOf(viewport));
      this.drawQueues(context);
      return;
    }
    device.openTarget(target.target);
    // Coordinates start again at 0,0 within a texture, wherever the viewport lies on the surface.
    device.enter({ x: 0, y: 0, width: target.width, height: target.height });
    this.drawQueues(context);
    device.closeTarget();
    // The two differ just when the post process supplied the target. It finishes after that target
    // is closed and brings the result to the viewport or the camera's texture.
    if (target !== renderTarget) postProcess!._finish(viewport, renderTarget);
  }

  private drawQueues(context: RenderContext): void {
    const { viewProjection } = context;
    const values = this._shaderValues;
    // SolidColor and Sky both clear with the colour. Nothing matches neither branch, so what was
    // drawn before stays.
    if (this.clearFlag <= CameraClearFlags.Sky) device.clear(this.clearColor?.toArray() ?? [0, 0, 0, 0]);
    else if (this.clearFlag === CameraClearFlags.DepthOnly) device.clear();
    // Must happen before the queues are rendered, since objects build their u_MvpMatrix from this
    // matrix.
    if (device.invertY) viewProjection.premultiply(UPSIDE_DOWN);
    values.set(VIEW, this.view);
    // Flipped in the same way, so that u_Projection times u_View still equals u_ViewProjection.
    values.set(PROJECTION, device.invertY ? turned.multiplyMatrices(UPSIDE_DOWN, this.projection) : this.projection);
    values.set(VIEW_PROJECTION, viewProjection);
    values.set(POSITION, this.eye);
    values.set(DIRECTION, this.transform.getForward(this.forward));
    values.set(UP, this.transform.getUp(this.up));
    // Solid things go first, so that see-through ones can blend over them.
    this.opaque._render(context);
    if (!this.isPlain) this.transparent._render(context);
  }

  protected override _onActive(): void {
    this.scene!._addCamera(this);
  }
  protected override _onInActive(): void {
    // Unlike on activation, the scene may be null here.
    this.scene?._removeCamera(this);
  }

  override _parse(props: CameraProps): void {
    super._parse(props);
    // Settings that the file leaves out keep their values.
    this.take(props);
    if (props.clearColor) this.clearColor = new Vector4().fromArray(props.clearColor);
    if (props.viewport) this.normalizedViewport.fromArray(props.viewport);
  }
  protected override _cloneTo(copy: Sprite3D, clones: CloneMap): void {
    const camera = copy as Camera;
    // A camera has the same names as a file's settings, so it can serve as the source. Render
    // target, post process, isPlain and a projection that was set are not handed over here.
    camera.take(this);
    // Cloned, because a shared vector would let one camera change the other's colour.
    camera.clearColor = this.clearColor?.clone() ?? null;
    camera.normalizedViewport.copy(this.normalizedViewport);
    super._cloneTo(copy, clones);
  }
  private take(settings: Partial<Settings>): void {
    // Testing for undefined lets 0 and false through. Object.assign runs setters, so clearFlag is
    // checked here too.
    for (const name of SETTINGS) if (settings[name] !== undefined) Object.assign(this, { [name]: settings[name] });
  }
}
