import { Quaternion } from 'three/src/math/Quaternion.js';
import { Vector3 } from 'three/src/math/Vector3.js';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { type CameraEntry, cameraEntries } from '#core/tables/c_camera';
import { timer } from '#engine/stage/Timer';
import { Tween } from '#engine/stage/Tween';
import type { Camera } from '#engine/world/scene/Camera';
import type { Sprite3D } from '#engine/world/scene/Sprite3D';
import { AIUtils } from '../ai/AIUtils';
import type { Format } from '../fighters/Format';
import type { HeadObject } from '../fighters/HeadObject';
import { PosUtil } from '../PosUtil';
import { CameraLens } from './CameraLens';
import { WALK_POSITION, WALK_ROTATION } from './GameCamera';

declare module '#core/events/Dispatcher' {
  interface Events {
    [LocalEventName.BloomEffectUpdate]: [bloom: CameraEntry['bloom']];
    [LocalEventName.ShowHideFightObj]: [isVisible: boolean];
  }
}

interface Pose {
  position: Vector3;
  rotation: Quaternion;
}

const FIGHT: Pose = {
  position: new Vector3(0, 10.54, -11.02),
  rotation: new Quaternion(-0.0019344527849712231, 0.9756131054784414, 0.21932003564795172, 0.008605130708806372),
};
/**
 * Bosses and duels are seen from the side, so that fighters don't hide them: the camera turns around a point between
 * both sides and comes closer.
 */
const ASIDE = { near: 0.88, between: new Vector3(0, 0, 11), aim: new Vector3(1, 0, 10.5) };
/** From as far aside as a duel, the front row of a party would stand right before its back row. */
const BESIDE = { duel: turned(0.42), party: turned(0.16) };
const TURN_TIME = 2000;
const BACK_TIME = 500;
/** Share of the way to the middle of all fighters that the camera goes in a second. */
const DRIFT = 1.5;
/** Metres from the camera to a fight. */
const DISTANCE = 20;
/** How far the camera moves towards a fighter, as a share of the way. */
const CLOSER = 0.2;
/** The same to the side: all the way would push the fighter's target off a phone's screen. */
const ACROSS = 0.5;

/** Where the camera stands on the map, and how it moves: along the march, above a fight, closer to who acts. */
export class CameraPoses {
  /** The camera is closer than usual for a while; texts over heads must follow. */
  isCameraAction = false;
  private readonly walk: Pose = { position: WALK_POSITION.clone(), rotation: WALK_ROTATION.clone() };
  private fight = FIGHT;
  private isAside = false;
  private hasRow = false;
  private readonly lens: CameraLens;
  private turning?: Tween;

  constructor(private readonly camera: Camera) {
    this.lens = new CameraLens(camera);
  }

  /** Stands as the march through a map is seen. */
  enter(map: string): void {
    const row = cameraEntries.get(map);
    this.hasRow = !!row;
    if (row) {
      const [[x, y, z], [rx, ry, rz, rw]] = row.camera.map((list) => list.map((value) => value * 0.001)) as [
        [number, number, number],
        [number, number, number, number],
      ];
      this.walk.position.set(x, y, z);
      this.walk.rotation.set(-Math.abs(rx), Math.abs(ry), Math.abs(rz), Math.abs(rw));
      this.lens.fieldOfView = row.fieldOfView * 0.1;
      if (row.bloom) Dispatcher.raise(LocalEventName.BloomEffectUpdate, row.bloom);
    }
    this.stand(this.walk);
  }
  /** Keeps all in sight who still stand, and their middle in that of the screen. */
  follow(sides: Iterable<Format>): void {
    if (this.isCameraAction) return;
    const standing = [...sides].flatMap(({ members }) => [...members.values()].filter(({ isStanding }) => isStanding));
    if (standing.length && !AIUtils.isMoveX) this.drift(standing);
    this.lens.follow(standing);
  }
  private drift(fighters: readonly HeadObject[]): void {
    const { position, rotation } = this.fight;
    const back = rotation.clone().invert();
    const aside = fighters.map(({ transform }) => {
      const { x, z } = transform.position;
      const seen = this.wayTo(new Vector3(x, 0, z)).applyQuaternion(back);
      return -seen.x / seen.z;
    });
    const way = ((Math.min(...aside) + Math.max(...aside)) / 2) * DISTANCE;
    position.addScaledVector(this.right, way * Math.min(1, (timer.delta / 1000) * DRIFT));
    if (!this.turning) this.camera.transform.localPosition = position;
  }

  private halt(): void {
    Tween.clearAll(this.camera.transform);
    this.turning?.stop();
    this.turning = undefined;
  }
  private stand({ position, rotation }: Pose): void {
    const { transform } = this.camera;
    this.isCameraAction = false;
    this.halt();
    transform.localPosition = position;
    transform.localRotation = rotation;
  }
  private moveTo({ position, rotation }: Pose, done: () => void): void {
    const { transform } = this.camera;
    this.isCameraAction = false;
    this.halt();
    const fromPosition = transform.localPosition.clone();
    const fromRotation = transform.localRotation.clone();
    const way = { share: 0 };
    this.turning = Tween.to(way, { share: 1 }, TURN_TIME, 'linear', () => {
      this.turning = undefined;
      done();
    });
    this.turning.onUpdate = () => {
      transform.localPosition = fromPosition.clone().lerp(position, way.share);
      transform.localRotation = fromRotation.clone().slerp(rotation, way.share);
    };
  }

  /** Stands above a fight, or beside it. */
  fightCameraAngle(animate = true, beside?: keyof typeof BESIDE): void {
    const { position, rotation } = beside ? BESIDE[beside] : FIGHT;
    this.isAside = !!beside;
    this.fight = { position: position.clone(), rotation };
    const hide = (): void => Dispatcher.raise(LocalEventName.ShowHideFightObj, false);
    if (!AIUtils.isMoveX) {
      if (animate) this.moveTo(this.fight, hide);
      else this.stand(this.fight);
    }
    hide();
  }
  moveCameraAngle(animate = true): void {
    const show = (): void => Dispatcher.raise(LocalEventName.ShowHideFightObj, true);
    this.lens.open();
    if (!AIUtils.isMoveX) {
      if (animate) this.moveTo(this.walk, show);
      else {
        this.stand(this.walk);
        show();
      }
    }
  }
  /** The point on the ground below the camera. */
  get eye(): Vector3 {
    return this.camera.transform.position.clone().setY(0);
  }
  /** What is right where a fight is seen from. */
  get right(): Vector3 {
    return new Vector3(1, 0, 0).applyQuaternion(this.fight.rotation);
  }
  /** The share of the whole field that is seen. */
  get zoom(): number {
    return this.lens.share;
  }
  /**
   * A place for the holder of ships: so far to the right, up and ahead of where a fight is seen from. It is the same
   * place of the picture, however close the lens is.
   */
  seenAt({ x, y, z }: Vector3): Vector3 {
    const { position, rotation } = AIUtils.isMoveX ? this.walk : this.fight;
    return new Vector3(x * this.zoom, y * this.zoom, -z).applyQuaternion(rotation).add(position);
  }
  /** From where a fight is seen from to a place on the map, along which the camera is carried. */
  private wayTo({ x, y, z }: Vector3): Vector3 {
    return new Vector3(x, y, z - PosUtil.followedZ).sub(this.fight.position);
  }
  /** Moves the camera some of the way towards the attacker. */
  cameraMoveTo(target: Sprite3D, time: number): void {
    if (AIUtils.isMoveX || !this.hasRow) return;
    this.isCameraAction = true;
    const { x, y, z } = this.wayTo(target.transform.position);
    const way = new Vector3(x * (this.isAside ? CLOSER : ACROSS), y * CLOSER, z * CLOSER);
    this.slide(way.add(this.fight.position), time);
  }
  /** A short camera movement for a heavy blow. */
  punch(): void {
    if (!this.isCameraAction) this.lens.punch();
  }
  resetCameraPos(): void {
    if (AIUtils.isMoveX || !this.hasRow) return;
    this.camera.transform.localRotation = this.fight.rotation;
    this.slide(this.fight.position, BACK_TIME, () => {
      this.isCameraAction = false;
    });
  }
  private slide({ x, y, z }: Vector3, time: number, done?: () => void): void {
    const { transform } = this.camera;
    this.halt();
    Tween.to(transform, { localPositionX: x, localPositionY: y, localPositionZ: z }, time, 'linear', done);
  }
}

function turned(angle: number): Pose {
  const turn = new Quaternion().setFromAxisAngle(new Vector3(0, 1, 0), angle);
  const { near, between, aim } = ASIDE;
  return {
    position: FIGHT.position.clone().sub(between).applyQuaternion(turn).multiplyScalar(near).add(aim),
    rotation: turn.multiply(FIGHT.rotation),
  };
}
