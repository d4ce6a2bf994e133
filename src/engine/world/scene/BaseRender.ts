import type { Frustum } from 'three/src/math/Frustum.js';
import { Matrix4 } from 'three/src/math/Matrix4.js';
import { Sphere } from 'three/src/math/Sphere.js';
import { Vector4 } from 'three/src/math/Vector4.js';
import { Shader3D } from '#engine/world/drawing/Shader3D';
import { ShaderData } from '#engine/world/drawing/ShaderData';
import type { Material } from '#engine/world/materials/Material';
import type { RenderContext } from './RenderContext';
import { RenderElement } from './RenderElement';
import type { Sprite3D } from './Sprite3D';
import type { Transform3D } from './Transform3D';

const WORLD = Shader3D.propertyNameToID('u_WorldMat');
const MVP = Shader3D.propertyNameToID('u_MvpMatrix');
const LIGHTMAP = Shader3D.propertyNameToID('u_LightMap');
const LIGHTMAP_PLACE = Shader3D.propertyNameToID('u_LightmapScaleOffset');
const LIGHTMAP_DEFINE = Shader3D.getDefineByName('LIGHTMAP');
const mvp = new Matrix4();

/** Draws a 3D object: its geometries with their materials, and the values that only this object has. */
export class BaseRender {
  static readonly _defaultLightmapScaleOffset = new Vector4(1, 1, 0, 0);

  readonly _shaderValues = new ShaderData();
  _renderElements: RenderElement[] = [];
  _distanceForSort = 0;
  /** Metres by which a see-through object counts as further away. */
  sortingFudge = 0;
  /** Whether a camera has seen it in the latest frame. */
  isRender = false;
  lightmapScaleOffset = BaseRender._defaultLightmapScaleOffset.clone();

  private readonly world = new Float32Array(16);
  private readonly mvp = new Float32Array(16);
  private readonly sphere = new Sphere();
  private materials: Material[] = [];
  private lightmap = -1;
  private mark = -1;

  constructor(public owner: Sprite3D | null) {
    this._shaderValues.set(WORLD, this.world);
    this._shaderValues.set(MVP, this.mvp);
  }

  get sharedMaterial(): Material | undefined {
    return this.materials[0];
  }
  set sharedMaterial(material: Material) {
    this.sharedMaterials = [material, ...this.materials.slice(1)];
  }
  get sharedMaterials(): Material[] {
    return this.materials.slice();
  }
  /** With more materials than the mesh has parts, the first part is drawn once more for each further one. */
  set sharedMaterials(materials: Material[]) {
    if (!materials) throw new Error("BaseRender: shadredMaterials value can't be null.");
    for (const material of materials) material?._addReference();
    for (const material of this.materials) material?._removeReference();
    this.materials = materials.slice();
    this._refreshElements();
  }

  get lightmapIndex(): number {
    return this.lightmap;
  }
  set lightmapIndex(index: number) {
    this.lightmap = index;
    this._applyLightmap();
  }

  /** The sphere around the object in the world; an endless one is always seen. */
  get bounds(): Sphere {
    const own = this._localBounds;
    if (!own || own.radius === Infinity) return this.sphere.set(this.owner!.transform.position, Infinity);
    return this.sphere.copy(own).applyMatrix4(this.owner!.transform.worldMatrix);
  }
  protected get _localBounds(): Sphere | undefined {
    return undefined;
  }

  _needRender(frustum: Frustum, _context: RenderContext): boolean {
    const { bounds } = this;
    return bounds.radius === Infinity || frustum.intersectsSphere(bounds);
  }

  /** Once for each camera that draws the object. */
  _update(context: RenderContext, transform: Transform3D | null): void {
    if (this.mark === context.updateMark) return;
    this.mark = context.updateMark;
    this._renderUpdate(context, transform);
    this._renderUpdateWithCamera(context, transform);
  }

  _renderUpdate(_context: RenderContext, transform: Transform3D | null): void {
    transform?.worldMatrix.toArray(this.world as unknown as number[]);
    this._shaderValues.version++; // the arrays change in place
  }

  _renderUpdateWithCamera(context: RenderContext, transform: Transform3D | null): void {
    if (!transform) return;
    mvp.multiplyMatrices(context.viewProjection, transform.worldMatrix).toArray(this.mvp as unknown as number[]);
  }

  /** Sets the part of the baked light's picture that belongs to this object. */
  _applyLightmap(): void {
    const texture = this.owner?.scene?.lightmaps[this.lightmap];
    this._shaderValues.setTexture(LIGHTMAP, texture);
    this._shaderValues.set(LIGHTMAP_PLACE, this.lightmapScaleOffset);
    this._shaderValues.setDefine(LIGHTMAP_DEFINE, !!texture);
  }

  /** Updates the elements after geometry or materials have changed. */
  _refreshElements(): void {}

  protected _setElement(index: number, geometry: RenderElement['geometry'], material: Material | undefined): void {
    const element = (this._renderElements[index] ??= new RenderElement());
    element.transform = this.owner!.transform;
    element.render = this;
    element.geometry = geometry;
    element.material = material ?? null;
  }

  _cloneTo(copy: BaseRender): void {
    copy.sharedMaterials = this.materials;
    copy.lightmapScaleOffset.copy(this.lightmapScaleOffset);
    copy.lightmapIndex = this.lightmap;
    copy.sortingFudge = this.sortingFudge;
    this._shaderValues.defines.cloneTo(copy._shaderValues.defines);
  }

  _destroy(): void {
    for (const element of this._renderElements) element.destroy();
    for (const material of this.materials) if (material && !material.destroyed) material._removeReference();
    this._shaderValues.destroy();
    this._renderElements = [];
    this.materials = [];
    this.owner = null;
  }
}
