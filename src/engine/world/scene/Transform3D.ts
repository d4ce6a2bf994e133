/*
 * Keeps position, rotation and scale relative to a parent, and derives matrices and world values
 * from them. Each local setter marks the matrices as stale and passes this down to the transforms
 * below; reading `worldMatrix` brings the chain above up to date first. World setters convert
 * their value through the parent and end in the local ones, so there is one path for changes. The
 * constants at module level are scratch space shared by all transforms, so their contents hold
 * only until the next call that uses them.
 */
import { Euler } from 'three/src/math/Euler.js';
import { MathUtils } from 'three/src/math/MathUtils.js';
import { Matrix4 } from 'three/src/math/Matrix4.js';
import { Quaternion } from 'three/src/math/Quaternion.js';
import { Vector3 } from 'three/src/math/Vector3.js';
import type { Sprite3D } from './Sprite3D';

const UP = new Vector3(0, 1, 0);
/**
 * Only read, never written: `UP` and this one are shared by all transforms.
 */
const NO_TURN = new Quaternion();
const euler = new Euler();
const turn = new Quaternion();
const vector = new Vector3();
const matrix = new Matrix4();

/**
 * Place of a 3D object. Matrices are worked out when somebody reads them, so what stands still costs nothing.
 * The vectors that getters hand out are the transform's own: assign them back after changing them.
 */
export class Transform3D {
  /** The bone whose movement this transform follows. */
  _dummy: Sprite3D | null = null;
  /** Goes up each time the world matrix changes. */
  worldVersion = 0;

  private readonly _localPosition = new Vector3();
  private readonly _localRotation = new Quaternion();
  private readonly _localRotationEuler = new Vector3();
  private readonly _localScale = new Vector3(1, 1, 1);
  private readonly _localMatrix = new Matrix4();
  private readonly _worldMatrix = new Matrix4();
  private readonly _position = new Vector3();
  private readonly _rotation = new Quaternion();
  private readonly _lossyScale = new Vector3(1, 1, 1);
  /**
   * May start as false, because the identity matrices already match the starting values.
   */
  private localStale = false;
  /** When this is true, it is true for everything below as well. */
  private worldStale = false;

  private parentTransform: Transform3D | null = null;
  /**
   * The other side of `parentTransform`. Only `_setParent` changes the two, and always together,
   * so each transform is found in its parent's list.
   */
  private readonly below: Transform3D[] = [];

  /** Moves with another transform, even if their objects aren't parent and child. Local values are kept. */
  _setParent(parent: Transform3D | null): void {
    if (parent === this.parentTransform) return;
    const siblings = this.parentTransform?.below;
    siblings?.splice(siblings.indexOf(this), 1);
    this.parentTransform = parent;
    parent?.below.push(this);
    // As local values are kept, the object jumps: local (1, 0, 0) below a parent at (0, 0, 60) is
    // now at (1, 0, 60) in the world.
    this.worldChanged();
  }

  get localPosition(): Vector3 {
    return this._localPosition;
  }
  set localPosition(value: Vector3) {
    // Copying leaves the caller's vector independent, and assigning the transform's own vector
    // back still marks it as changed.
    this._localPosition.copy(value);
    this.localChanged();
  }
  get localPositionX(): number {
    return this._localPosition.x;
  }
  set localPositionX(value: number) {
    this._localPosition.x = value;
    this.localChanged();
  }
  get localPositionY(): number {
    return this._localPosition.y;
  }
  set localPositionY(value: number) {
    this._localPosition.y = value;
    this.localChanged();
  }
  get localPositionZ(): number {
    return this._localPosition.z;
  }
  set localPositionZ(value: number) {
    this._localPosition.z = value;
    this.localChanged();
  }

  get localRotation(): Quaternion {
    return this._localRotation;
  }
  set localRotation(value: Quaternion) {
    // Unit length matters, since `invert` on a quaternion merely conjugates it.
    this._localRotation.copy(value).normalize();
    this.localChanged();
  }

  /** Degrees: x is pitch, y is yaw, z is roll. */
  get localRotationEuler(): Vector3 {
    // Angles are worked out anew from the quaternion, so they can differ from those set: a pitch
    // of 100 reads back as 80, with yaw and roll half a turn each. The order must match the one in
    // `toEuler`.
    euler.setFromQuaternion(this._localRotation, 'YXZ');
    return this._localRotationEuler.set(euler.x, euler.y, euler.z).multiplyScalar(MathUtils.RAD2DEG);
  }
  set localRotationEuler(degrees: Vector3) {
    this._localRotation.setFromEuler(toEuler(degrees));
    this.localChanged();
  }
  get localRotationEulerY(): number {
    return this.localRotationEuler.y;
  }
  set localRotationEulerY(value: number) {
    // The getter's vector already holds pitch and roll; only yaw is replaced before it goes back
    // through the setter.
    this.localRotationEuler = this.localRotationEuler.setY(value);
  }

  get localScale(): Vector3 {
    return this._localScale;
  }
  set localScale(value: Vector3) {
    this._localScale.copy(value);
    this.localChanged();
  }

  get localMatrix(): Matrix4 {
    if (this.localStale) {
      this._localMatrix.compose(this._localPosition, this._localRotation, this._localScale);
      this.localStale = false;
    }
    return this._localMatrix;
  }
  set localMatrix(value: Matrix4) {
    this._localMatrix.copy(value);
    value.decompose(this._localPosition, this._localRotation, this._localScale);
    // The given matrix is kept as it is, including skew that position, rotation and scale can't
    // express. The next local setter rebuilds it from those three and drops the skew.
    this.localStale = false;
    this.worldChanged();
  }

  get worldMatrix(): Matrix4 {
    if (this.worldStale) {
      const { parentTransform: parent, localMatrix } = this;
      // Reading the parent's getter refreshes everything above first, so a fresh matrix never has
      // a stale one over it.
      if (parent) this._worldMatrix.multiplyMatrices(parent.worldMatrix, localMatrix);
      else this._worldMatrix.copy(localMatrix);
      this.worldStale = false;
    }
    return this._worldMatrix;
  }
  set worldMatrix(value: Matrix4) {
    if (this.parentTransform) {
      // Local is the inverse of the parent's world matrix times the value. The shared `matrix` may
      // be passed on, as the setter copies it.
      this.localMatrix = matrix.copy(this.parentTransform.worldMatrix).invert().multiply(value);
    } else this.localMatrix = value;
  }

  get position(): Vector3 {
    return this._position.setFromMatrixPosition(this.worldMatrix);
  }
  set position(value: Vector3) {
    if (this.parentTransform) {
      this.localPosition = vector.copy(value).applyMatrix4(matrix.copy(this.parentTransform.worldMatrix).invert());
    } else this.localPosition = value;
  }

  get rotation(): Quaternion {
    this._rotation.copy(this._localRotation);
    // Multiplies rotations only, so scales and mirroring above don't distort the result. Nothing
    // is cached: each read walks up the whole chain.
    for (let at = this.parentTransform; at; at = at.parentTransform) this._rotation.premultiply(at._localRotation);
    return this._rotation;
  }
  set rotation(value: Quaternion) {
    const above = this.parentTransform ? turn.copy(this.parentTransform.rotation).invert() : NO_TURN;
    this.localRotation = this._rotation.multiplyQuaternions(above, value);
  }

  /** World scale along the object's own axes, without the skew of rotated parents. */
  getWorldLossyScale(): Vector3 {
    if (!this.parentTransform) return this._lossyScale.copy(this._localScale);
    // Taking the rotation out of the world matrix leaves the scale on the diagonal. A child with a
    // yaw of 90 degrees below a parent scaled (2, 1, 1) gets (1, 1, 2).
    matrix.makeRotationFromQuaternion(turn.copy(this.rotation).invert()).multiply(this.worldMatrix);
    const e = matrix.elements;
    return this._lossyScale.set(e[0]!, e[5]!, e[10]!);
  }

  /** Mirrored by an odd number of negative scales. */
  get _isFrontFaceInvert(): boolean {
    let inverted = false;
    for (let at: Transform3D | null = this; at; at = at.parentTransform) {
      const { x, y, z } = at._localScale;
      // Two negative factors cancel, within one scale as well as between parent and child.
      if (x * y * z < 0) inverted = !inverted;
    }
    return inverted;
  }

  /** Forward is -z. */
  getForward(out: Vector3): Vector3 {
    // Not normalized: with a world scale of 2 the vector has length 2.
    const e = this.worldMatrix.elements;
    return out.set(-e[8]!, -e[9]!, -e[10]!);
  }
  getUp(out: Vector3): Vector3 {
    const e = this.worldMatrix.elements;
    return out.set(e[4]!, e[5]!, e[6]!);
  }

  translate(way: Vector3, isLocal = true): void {
    // The way is turned but not scaled. After a yaw of 90 degrees, (0, 0, -1) moves the object by
    // -1 along its parent's x.
    if (isLocal) this.localPosition = this._localPosition.add(vector.copy(way).applyQuaternion(this._localRotation));
    else this.position = this.position.add(way);
  }

  /** Turns the object's -z to the target. */
  lookAt(target: Vector3, up: Vector3 = UP): void {
    // `Matrix4.lookAt` points +z from the target to the eye, which leaves -z facing the target.
    this.rotation = new Quaternion().setFromRotationMatrix(matrix.lookAt(this.position, target, up));
  }

  private localChanged(): void {
    this.localStale = true;
    this.worldChanged();
  }

  private worldChanged(): void {
    this.worldVersion++;
    // Everything below is stale already, so repeated changes cost little. Transforms below don't
    // count up `worldVersion` again until their matrix has been read.
    if (this.worldStale) return;
    this.worldStale = true;
    for (const transform of this.below) transform.worldChanged();
  }
}

/**
 * Returns the shared `euler`, so the result has to be used at once.
 */
const toEuler = (degrees: Vector3): Euler =>
  euler.set(degrees.x * MathUtils.DEG2RAD, degrees.y * MathUtils.DEG2RAD, degrees.z * MathUtils.DEG2RAD, 'YXZ');
