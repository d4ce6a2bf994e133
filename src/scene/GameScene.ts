import { Container, Graphics } from 'pixi.js';
import { Quaternion } from 'three/src/math/Quaternion.js';
import { Vector3 } from 'three/src/math/Vector3.js';
import { Cache } from '#core/cache/Cache';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { URLManager } from '#core/screens/URLManager';
import { type CameraEntry, cameraEntries } from '#core/tables/c_camera';
import { stage } from '#engine/stage/Stage';
import { Tween } from '#engine/stage/Tween';
import { MeshSprite3D } from '#engine/world/scene/MeshSprite3D';
import type { Scene3D } from '#engine/world/scene/Scene3D';
import { Sprite3D } from '#engine/world/scene/Sprite3D';
import type { Identity, Identity12 } from '#net/Identity';
import { NetEventName } from '#net/NetEventName';
import { CopyType } from '#rules/copies/CopyType';
import { Setting } from '#rules/player/SettingCache';
import { AIUtils } from './ai/AIUtils';
import { showBesides } from './besides';
import { CameraLens } from './cameras/CameraLens';
import { type GameCamera, WALK_POSITION, WALK_ROTATION } from './cameras/GameCamera';
import { ReflectionCamera } from './cameras/ReflectionCamera';
import { checkFrames } from './checkFrames';
import { EffectMgr } from './effects/EffectMgr';
import { FightTimer } from './FightTimer';
import type { Format } from './fighters/Format';
import type { HeadObject } from './fighters/HeadObject';
import { HandupLogic } from './HandupLogic';
import { GridMgr } from './map/GridMgr';
import { MapMove } from './map/MapMove';
import { PosUtil } from './PosUtil';
import { SceneUtil } from './SceneUtil';
import { sceneLayers } from './sceneLayers';

declare module '#core/events/Dispatcher' {
  interface Events {
    [LocalEventName.BloomEffectUpdate]: [bloom: CameraEntry['bloom']];
    [LocalEventName.FollowTargetChange]: [entity: Format];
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
 * Bosses are seen from the side, so that fighters don't hide them: the camera turns around a point between both sides
 * and comes closer.
 */
const ASIDE = { angle: 0.42, near: 0.88, between: new Vector3(0, 0, 11), aim: new Vector3(1, 0, 10.5) };
const BESIDE = turned(FIGHT);
/** Metres: the painted distance hides whatever is further away. */
const SIGHT = 56;
/** Metres from the party at which fog hides the ground. */
const HAZE = 32;
const TURN_TIME = 2000;
const BACK_TIME = 500;
/** How far the camera moves towards a fighter, as a share of the way. */
const CLOSER = 0.2;
const VEIL = 0.5;

/** The 3D map behind the interface with everything on it. One scene is used for the whole run. */
export class GameScene {
  readonly view = new Container();
  readonly spacecraft = new Sprite3D('spacecraft');
  readonly effect = EffectMgr.holder;
  objBox?: Sprite3D;
  /** Moves with the party, and carries the camera. */
  followMoveObj?: Sprite3D;
  /** Where a new party starts. */
  startZ = 0;
  /** The camera is closer than usual for a while; texts over heads must follow. */
  isCameraAction = false;
  player?: Format;
  private map?: Scene3D;
  private readonly entitys = new Map<string, Format>();
  private readonly walk: Pose = { position: WALK_POSITION.clone(), rotation: WALK_ROTATION.clone() };
  private hasRow = false;
  private fight = FIGHT;
  private readonly lens: CameraLens;
  private reflection?: ReflectionCamera;
  private isMirrorWanted = false;
  private readonly veil = new Graphics();

  constructor(private readonly gameCamera: GameCamera) {
    const { hpLayer, uiLayer, textLayer, flyTextLayer } = sceneLayers;
    this.veil.visible = false;
    this.view.addChild(this.veil, hpLayer, uiLayer, textLayer, flyTextLayer);
    PosUtil.camera = gameCamera.sceneCamera;
    FightTimer.timer.frameLoop(1, this, this.loop);
    FightTimer.timerBack.frameLoop(1, this, this.backLoop);
    Dispatcher.on(NetEventName.FormationUpdate, this, this.createPlayer);
    checkFrames(() => {
      this.clearReflection();
      gameCamera.removePostProcess();
    });
    Dispatcher.on(LocalEventName.SettingUpdate, this, this.followSetting);
    this.lens = new CameraLens(gameCamera.sceneCamera);
    showBesides(URLManager.getDistanceUrl('home'));
  }

  get visible(): boolean {
    return this.view.renderable;
  }
  /** A covered scene is neither drawn nor updated. */
  set visible(isVisible: boolean) {
    this.view.renderable = isVisible;
    this.view.visible = isVisible;
    if (this.map) this.map.active = isVisible;
    stage.isOpen = isVisible;
  }

  // ---- the map

  get scene3D(): Scene3D | undefined {
    return this.map;
  }
  set scene3D(map: Scene3D | undefined) {
    if (!map) return;
    this.leaveMap();
    this.map = map;
    map.view.isWide = true;
    this.visible = true;
    this.view.addChildAt(map.view, 0);
    this.isCameraAction = false;
    AIUtils.isMoveX = !!map.getChildByName('moveX');
    MapMove.moveX = AIUtils.isMoveX;
    this.objBox = map.getChildByName('obj');
    this.followMoveObj = this.objBox?.getChildByName('move');
    if (!this.objBox || !this.followMoveObj) return;
    PosUtil.followed = this.followMoveObj;
    this.followMoveObj.addChild(this.camera);
    this.followMoveObj.addChild(this.spacecraft);
    this.objBox.addChild(this.effect);
    this.camera.farPlane = SIGHT;
    map.RoleTransform = this.followMoveObj.transform;
    map.killRange = HAZE;
    this.readCamera(map.name);
    this.addReflection();
  }
  /** Keeps the camera and effect holder for the next map. */
  private leaveMap(): void {
    this.reflection = undefined;
    this.camera.removeSelf();
    this.clearAllEffect();
    disposeChildren(this.spacecraft);
    this.spacecraft.removeSelf();
    this.effect.removeSelf();
  }
  private get camera(): GameCamera['sceneCamera'] {
    return this.gameCamera.sceneCamera;
  }
  private readCamera(name: string): void {
    const row = cameraEntries.get(name);
    this.hasRow = !!row;
    if (row) {
      const [[x, y, z], [rx, ry, rz, rw]] = row.camera.map((list) => list.map((value) => value * 0.001)) as [
        [number, number, number],
        [number, number, number, number],
      ];
      this.walk.position.set(x, y, z);
      this.walk.rotation.set(-Math.abs(rx), Math.abs(ry), Math.abs(rz), Math.abs(rw)).normalize();
      this.lens.fieldOfView = row.fieldOfView * 0.1;
      if (row.bloom) Dispatcher.raise(LocalEventName.BloomEffectUpdate, row.bloom);
    }
    this.stand(this.walk);
  }

  // ---- who stands on it

  getEntity(id: Identity | Identity12): Format | undefined {
    return this.entitys.get(id.sign);
  }
  addEntity(
    id: Identity | Identity12,
    entity: Format,
    own: Identity | Identity12 | undefined = Cache.role.entityId,
  ): void {
    this.removeEntity(id);
    this.entitys.set(id.sign, entity);
    if (id.sign !== own?.sign) return;
    this.removePlayer();
    this.player = entity;
    Dispatcher.raise(LocalEventName.FollowTargetChange, entity);
  }
  removeEntity(id?: Identity | Identity12): void {
    const entity = id && this.entitys.get(id.sign);
    if (!entity) return;
    this.entitys.delete(id.sign);
    if (entity === this.player) this.player = undefined;
    entity.dispose();
  }
  getObj(id: Identity12): HeadObject | undefined {
    for (const entity of this.entitys.values()) {
      const member = entity.getMember(id);
      if (member) return member;
    }
    return undefined;
  }
  createPlayer(copyType = CopyType.MainLine): void {
    const { entityId } = Cache.role;
    // fighters of a battle stay until it ends
    if (!entityId || !this.objBox || this.player?.isFight) return;
    HandupLogic.ins.stop();
    GridMgr.clear();
    this.removePlayer();
    this.addEntity(entityId, SceneUtil.createPlayer(copyType, this.objBox, this.startZ));
  }
  removePlayer(): void {
    if (this.player) this.removeEntity(this.player.entityId);
  }

  clear(): void {
    HandupLogic.ins.stop();
    this.removePlayer();
    disposeChildren(this.spacecraft);
    this.clearAllEffect();
  }
  clearAllEffect(): void {
    disposeChildren(this.effect);
  }

  // ---- poses of the camera

  private stand({ position, rotation }: Pose): void {
    const { transform } = this.camera;
    this.isCameraAction = false;
    Tween.clearAll(transform);
    transform.localPosition = position;
    transform.localRotation = rotation;
  }
  private moveTo({ position, rotation }: Pose, done: () => void): void {
    const { transform } = this.camera;
    this.isCameraAction = false;
    Tween.clearAll(transform);
    const fromPosition = transform.localPosition.clone();
    const fromRotation = transform.localRotation.clone();
    const way = { share: 0 };
    this.turning?.stop();
    this.turning = Tween.to(way, { share: 1 }, TURN_TIME, 'linear', done);
    this.turning.onUpdate = () => {
      transform.localPosition = fromPosition.clone().lerp(position, way.share);
      transform.localRotation = fromRotation.clone().slerp(rotation, way.share);
    };
  }
  private turning?: Tween;

  fightCameraAngle(animate = true, hasBoss = false): void {
    this.fight = hasBoss ? BESIDE : FIGHT;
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
      this.turning?.stop();
      if (animate) this.moveTo(this.walk, show);
      else {
        this.stand(this.walk);
        show();
      }
    }
    this.gray = false;
  }
  /** The point on the ground below the camera. */
  get eye(): Vector3 {
    return this.camera.transform.position.clone().setY(0);
  }
  /** A place for the holder of ships: so far to the right, up and ahead of where a fight is seen from. */
  seenAt({ x, y, z }: Vector3): Vector3 {
    const { position, rotation } = AIUtils.isMoveX ? this.walk : this.fight;
    return new Vector3(x, y, -z).applyQuaternion(rotation).add(position);
  }
  /** Moves the camera some of the way towards the attacker. What is at this height stays in its place on the screen. */
  cameraMoveTo(target: Sprite3D, time: number, share = CLOSER, height = 0): void {
    if (AIUtils.isMoveX || !this.hasRow) return;
    this.isCameraAction = true;
    const { transform } = this.camera;
    const from = transform.position;
    const to = target.transform.position;
    this.slide(
      new Vector3(
        this.fight === FIGHT ? to.x : this.fight.position.x + (to.x - from.x) * share,
        this.fight.position.y + (to.y + height - from.y) * share,
        this.fight.position.z + (to.z - from.z) * share,
      ),
      time,
    );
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
    this.turning?.stop();
    Tween.clearAll(transform);
    Tween.to(transform, { localPositionX: x, localPositionY: y, localPositionZ: z }, time, 'linear', done);
  }

  // ---- looks

  /** Dims the scene behind a close-up. */
  set gray(isGrey: boolean) {
    this.veil.visible = isGrey;
    if (!isGrey) return;
    const { width, height } = stage;
    // larger than any screen
    this.veil
      .clear()
      .rect(-width, -height, 3 * width, 3 * height)
      .fill({ color: 0x02040c, alpha: VEIL });
  }
  private followSetting(): void {
    // told after each save, too: a mirror that a slow device has lost stays away
    if (Cache.setting.getIsDone(Setting.HighQuality) === this.isMirrorWanted) return;
    this.clearReflection();
    this.addReflection();
  }
  private addReflection(): void {
    const plane = this.followMoveObj?.getChildByName('reflection');
    if (!plane) return;
    this.isMirrorWanted = Cache.setting.getIsDone(Setting.HighQuality);
    plane.active = this.isMirrorWanted;
    if (!plane.active || !(plane instanceof MeshSprite3D)) return;
    const mirror = this.followMoveObj!.addComponent(ReflectionCamera);
    this.followMoveObj!.addChild(mirror.mirrorCamera);
    mirror.mainCamera = this.camera;
    mirror.mirrorPlane = plane;
    this.reflection = mirror;
  }
  clearReflection(): void {
    this.reflection?.destroy();
    this.reflection = undefined;
    const plane = this.followMoveObj?.getChildByName('reflection');
    if (plane) plane.active = false;
  }

  // ---- frames

  private loop(): void {
    if (!this.visible) return;
    for (const entity of this.entitys.values()) entity.update();
    if (!this.isCameraAction) this.lens.follow(this.player?.isFight ? this.entitys.values() : []);
  }
  /** During a pause only names and bars are updated. */
  private backLoop(): void {
    if (FightTimer.isPaused && this.visible) for (const entity of this.entitys.values()) entity.backUpdate();
  }
}

function turned({ position, rotation }: Pose): Pose {
  const turn = new Quaternion().setFromAxisAngle(new Vector3(0, 1, 0), ASIDE.angle);
  const { near, between, aim } = ASIDE;
  return {
    position: position.clone().sub(between).applyQuaternion(turn).multiplyScalar(near).add(aim),
    rotation: turn.multiply(rotation),
  };
}

function disposeChildren(holder: Sprite3D): void {
  for (let i = holder.numChildren - 1; i >= 0; i--) {
    const child = holder.getChildAt(i) as Sprite3D & { dispose?(): void };
    if (child.dispose) child.dispose();
    else child.destroy();
  }
}
