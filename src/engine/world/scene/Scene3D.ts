import { Color } from 'three/src/math/Color.js';
import { Matrix4 } from 'three/src/math/Matrix4.js';
import { Vector3 } from 'three/src/math/Vector3.js';
import { type Timer, timer } from '#engine/stage/Timer';
import type { Animator } from '#engine/world/animation/Animator';
import type { BaseTexture } from '#engine/world/drawing/BaseTexture';
import { type Area, device } from '#engine/world/drawing/Device';
import { Shader3D } from '#engine/world/drawing/Shader3D';
import { ShaderData } from '#engine/world/drawing/ShaderData';
import { WorldLoader } from '#engine/world/WorldLoader';
import type { BaseRender } from './BaseRender';
import { type Camera, CameraClearFlags } from './Camera';
import type { LightSprite } from './LightSprite';
import type { RenderContext } from './RenderContext';
import { SceneView } from './SceneView';
import type { Script3D } from './Script3D';
import { type NodeProps, Sprite3D } from './Sprite3D';
import type { Transform3D } from './Transform3D';

const TIME = Shader3D.propertyNameToID('u_Time');
const FOG_START = Shader3D.propertyNameToID('u_FogStart');
const FOG_RANGE = Shader3D.propertyNameToID('u_FogRange');
const FOG_COLOR = Shader3D.propertyNameToID('u_FogColor');
const FOG = Shader3D.getDefineByName('FOG');
const REFLECTION = Shader3D.propertyNameToID('u_ReflectTexture');
const REFLECTION_INTENSITY = Shader3D.propertyNameToID('u_ReflectIntensity');
const AMBIENT = Shader3D.propertyNameToID('u_AmbientColor');

interface SceneProps extends NodeProps {
  lightmaps?: { path: string }[];
  reflectionTexture?: string;
  reflection?: string;
  reflectionIntensity?: number;
  ambientColor?: number[];
  enableFog?: boolean;
  fogStart?: number;
  fogRange?: number;
  fogColor?: number[];
}

/**
 * A 3D scene. Its `view` goes into the interface like any picture, so masks, filters and whatever lies above work on it.
 * It fills the stage; with `setSize` it gets a place of its own among the 2D objects.
 */
export class Scene3D extends Sprite3D {
  /** What every new scene starts with: light and air. */
  static readonly defaults = new ShaderData();

  readonly view = new SceneView(this);
  /** Pictures of baked light, which objects name by number. */
  lightmaps: (BaseTexture | undefined)[] = [];
  /** Where one is set, meshes are only drawn around it, `killRange` metres (usually 100) to each side. */
  RoleTransform?: Transform3D;
  killRange?: number;
  /** Scripts and moves follow this clock. */
  timer: Timer = timer;
  /** Length of the latest step, in seconds. */
  delta = 0;
  private time = 0;

  readonly _shaderValues = new ShaderData();
  readonly _renders = new Set<BaseRender>();
  readonly _scripts = new Set<Script3D>();
  readonly _lights = new Set<LightSprite>();
  readonly _animators = new Set<Animator>();
  private readonly cameras: Camera[] = [];
  private isUpdating = false;
  private lastFrame = -1;
  private readonly context: RenderContext = {
    scene: this,
    camera: null as never,
    cameraPosition: new Vector3(),
    viewProjection: new Matrix4(),
    updateMark: 0,
    renderElement: null,
    shader: null,
  };

  constructor(name = '') {
    super(name);
    Scene3D.defaults.cloneTo(this._shaderValues);
    this.scene = this;
    this.activeInHierarchy = true;
    this.fogColor = new Color(0.7, 0.7, 0.7);
    this.ambientColor = new Color(0.212, 0.227, 0.259);
  }

  /** Gives the scene a place in interface units; its top left is where the view stands. */
  setSize(width: number, height: number): void {
    this.view.setArea(width, height);
  }
  /** Where the scene is drawn, in real pixels from the top left of the surface. */
  get place(): Area {
    return this.view.area;
  }

  set enableFog(on: boolean) {
    this._shaderValues.setDefine(FOG, on);
  }
  set fogStart(value: number) {
    this._shaderValues.set(FOG_START, value);
  }
  set fogRange(value: number) {
    this._shaderValues.set(FOG_RANGE, value);
  }
  set fogColor(value: Color) {
    this._shaderValues.set(FOG_COLOR, value.toArray());
  }
  set ambientColor(value: Color) {
    this._shaderValues.set(AMBIENT, value.toArray());
  }

  get reflection(): BaseTexture | undefined {
    return this._shaderValues.getTexture(REFLECTION);
  }
  set reflection(texture: BaseTexture | undefined) {
    if (texture !== this.reflection) this._shaderValues.setTexture(REFLECTION, texture);
  }

  set reflectionIntensity(value: number) {
    this._shaderValues.set(REFLECTION_INTENSITY, value);
  }

  _addCamera(camera: Camera): void {
    this.cameras.push(camera);
  }
  _removeCamera(camera: Camera): void {
    this.cameras.splice(this.cameras.indexOf(camera), 1);
  }

  /** Scripts and animators call this when they join: a scene without them costs nothing between its drawings. */
  _wake(): void {
    if (this.isUpdating) return;
    this.isUpdating = true;
    this.timer.frameLoop(1, this, this.update);
  }

  private update(): void {
    if (!this._scripts.size && !this._animators.size) {
      this.isUpdating = false;
      this.timer.clear(this, this.update);
      return;
    }
    if (this.view.isOnStage) this._step(this.timer.delta / 1000);
  }

  _step(seconds: number): void {
    this.delta = seconds;
    this.pass(seconds);
    for (const script of this._scripts) script._update();
    for (const animator of this._animators) animator._update();
    for (const script of this._scripts) script.onLateUpdate();
  }

  /** Pictures that move over surfaces follow this clock. */
  private pass(seconds: number): void {
    this.time += seconds;
    this._shaderValues.set(TIME, this.time);
  }

  /** Called by the view when its turn in the interface comes. */
  _draw(): void {
    if (this.lastFrame !== device.frame) {
      this.lastFrame = device.frame;
      if (!this.isUpdating) this.pass(this.timer.delta / 1000);
      for (const render of this._renders) render.isRender = false;
    }
    if (this.cameras.length > 1) this.cameras.sort((a, b) => a.renderingOrder - b.renderingOrder);
    // in reverse, so that the first light of a kind is uploaded last and stays
    if (this._lights.size) for (const light of [...this._lights].reverse()) light._upload(this._shaderValues);
    let isOpen = false;
    for (const camera of this.cameras) {
      if (!camera.enableRender) continue;
      const isFilled = camera._collect(this, this.context);
      // depth needs to be cleared only behind another camera
      const isClearing = camera.clearFlag <= (isOpen ? CameraClearFlags.DepthOnly : CameraClearFlags.Sky);
      if (!isFilled && !isClearing) continue;
      const isTexture = !!camera.renderTarget || !!camera.postProcess?.isActive;
      if (isTexture && isOpen) device.end();
      if (!isTexture && !isOpen) device.begin();
      isOpen = !isTexture;
      camera._draw(this.context);
    }
    if (isOpen) device.end();
  }

  override destroy(): void {
    if (this.destroyed) return;
    this.timer.clear(this, this.update);
    super.destroy();
    for (const lightmap of this.lightmaps) lightmap?._removeReference();
    this._shaderValues.destroy();
    if (!this.view.destroyed) this.view.destroy();
  }

  override _parse(props: SceneProps): void {
    super._parse(props);
    for (const { path } of props.lightmaps ?? []) {
      const lightmap = WorldLoader.getRes<BaseTexture>(path);
      lightmap?._addReference();
      this.lightmaps.push(lightmap);
    }
    const reflection = props.reflectionTexture ?? props.reflection;
    if (reflection) this.reflection = WorldLoader.getRes<BaseTexture>(reflection);
    if (props.ambientColor) this.ambientColor = new Color().fromArray(props.ambientColor);
    this.reflectionIntensity = props.reflectionIntensity ?? 1;
    if (!props.enableFog) return;
    this.enableFog = true;
    this.fogStart = props.fogStart ?? 0;
    this.fogRange = props.fogRange ?? 1000;
    if (props.fogColor) this.fogColor = new Color().fromArray(props.fogColor);
  }
  override _refreshActive(): void {
    this._spreadActive(this, this.active);
  }
}
