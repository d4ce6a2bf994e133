/*
 * Holds the current 3D map together with the parties on it, and layers the veil, bars and texts
 * above it. Setting `scene3D` swaps the map and hangs the camera, spacecraft and effects into its
 * nodes; after that `createPlayer` can place the party, which `addEntity` makes the followed one.
 * The battle clock updates the entities and then the camera poses, while the second clock takes
 * over during a pause. The mirror follows the quality setting and can be withdrawn by the frame
 * check.
 */
import { Container, Graphics } from 'pixi.js';
import { Cache } from '#core/cache/Cache';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { URLManager } from '#core/screens/URLManager';
import { stage } from '#engine/stage/Stage';
import { MeshSprite3D } from '#engine/world/scene/MeshSprite3D';
import type { Scene3D } from '#engine/world/scene/Scene3D';
import { Sprite3D } from '#engine/world/scene/Sprite3D';
import type { Identity, Identity12 } from '#net/Identity';
import { NetEventName } from '#net/NetEventName';
import { CopyType } from '#rules/copies/CopyType';
import { Setting } from '#rules/player/SettingCache';
import { LayerManager } from '#ui/views/LayerManager';
import { AIUtils } from './ai/AIUtils';
import { showBesides } from './besides';
import { CameraPoses } from './cameras/CameraPoses';
import type { GameCamera } from './cameras/GameCamera';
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

/**
 * Types the event's argument, so that raising `FollowTargetChange` and listening to it are checked
 * against `Format`.
 */
declare module '#core/events/Dispatcher' {
  interface Events {
    [LocalEventName.FollowTargetChange]: [entity: Format];
  }
}

/** Metres: the painted distance hides whatever is further away. */
const SIGHT = 56;
/** Metres from the party at which fog hides the ground. */
const HAZE = 32;
/**
 * Opacity of the veil, from 0 to 1.
 */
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
  player?: Format;
  readonly poses: CameraPoses;
  private map?: Scene3D;
  /**
   * Keyed by `sign`, so two identity objects with the same sign find the same entity.
   */
  private readonly entitys = new Map<string, Format>();
  private reflection?: ReflectionCamera;
  /**
   * The setting as it was when a mirror was last considered, not whether one exists now.
   */
  private isMirrorWanted = false;
  private readonly veil = new Graphics();

  constructor(private readonly gameCamera: GameCamera) {
    const { hpLayer, uiLayer, textLayer, flyTextLayer } = sceneLayers;
    this.veil.visible = false;
    // The map is later put in at index 0, below all of these. The veil therefore dims the map but
    // not the bars and texts.
    this.view.addChild(this.veil, hpLayer, uiLayer, textLayer, flyTextLayer);
    PosUtil.camera = gameCamera.sceneCamera;
    FightTimer.timer.frameLoop(1, this, this.loop);
    // The second clock keeps its speed when the scale becomes 0, so this loop still runs while the
    // first one stands still.
    FightTimer.timerBack.frameLoop(1, this, this.backLoop);
    Dispatcher.on(NetEventName.FormationUpdate, this, this.createPlayer);
    checkFrames(() => {
      this.clearReflection();
      gameCamera.removePostProcess();
    });
    Dispatcher.on(LocalEventName.SettingUpdate, this, this.followSetting);
    this.poses = new CameraPoses(gameCamera.sceneCamera);
    showBesides(URLManager.getDistanceUrl('home'));
  }

  get visible(): boolean {
    return this.view.renderable;
  }
  /** A covered scene is neither drawn nor updated. */
  set visible(isVisible: boolean) {
    this.view.renderable = isVisible;
    this.view.visible = isVisible;
    // Before the first map there is nothing to switch; the `scene3D` setter sets `visible` again
    // once it has one.
    if (this.map) this.map.active = isVisible;
    stage.isOpen = isVisible;
  }
  /** Also false while a screen covers the party. */
  get isSeen(): boolean {
    return this.visible && !LayerManager.isGameCovered;
  }

  // ---- the map

  get scene3D(): Scene3D | undefined {
    return this.map;
  }
  /**
   * Undefined is ignored, so the present map stays. The shared nodes must leave the old map before
   * they are hung into the new one.
   */
  set scene3D(map: Scene3D | undefined) {
    if (!map) return;
    this.leaveMap();
    this.map = map;
    map.view.isWide = true;
    // Comes after the map is stored, because this setter also activates the stored map.
    this.visible = true;
    this.view.addChildAt(map.view, 0);
    AIUtils.isMoveX = !!map.getChildByName('moveX');
    MapMove.moveX = AIUtils.isMoveX;
    this.objBox = map.getChildByName('obj');
    this.followMoveObj = this.objBox?.getChildByName('move');
    // A map without `obj` or `move` is still shown, but it gets no camera, poses or mirror from
    // here.
    if (!this.objBox || !this.followMoveObj) return;
    PosUtil.followed = this.followMoveObj;
    this.followMoveObj.addChild(this.camera);
    this.followMoveObj.addChild(this.spacecraft);
    this.objBox.addChild(this.effect);
    this.camera.farPlane = SIGHT;
    map.RoleTransform = this.followMoveObj.transform;
    map.killRange = HAZE;
    this.poses.enter(map.name);
    this.addReflection();
  }
  /** Keeps the camera and effect holder for the next map. */
  private leaveMap(): void {
    this.reflection = undefined;
    this.camera.removeSelf();
    this.clearAllEffect();
    // Empties the holder but keeps it, since the next map takes the same node.
    disposeChildren(this.spacecraft);
    this.spacecraft.removeSelf();
    this.effect.removeSelf();
  }
  private get camera(): GameCamera['sceneCamera'] {
    return this.gameCamera.sceneCamera;
  }

  // ---- who stands on it

  getEntity(id: Identity | Identity12): Format | undefined {
    return this.entitys.get(id.sign);
  }
  /**
   * An entity already kept under this sign is disposed first. If the sign is that of `own`, the
   * entity also becomes the followed party and listeners are told.
   */
  addEntity(
    id: Identity | Identity12,
    entity: Format,
    own: Identity | Identity12 | undefined = Cache.role.entityId,
  ): void {
    this.removeEntity(id);
    this.entitys.set(id.sign, entity);
    if (id.sign !== own?.sign) return;
    // A party with the same sign is gone by now and `player` is empty, so this removes one kept
    // under another sign. Without the removal above, it would look up the shared sign and dispose
    // the new entity.
    this.removePlayer();
    this.player = entity;
    Dispatcher.raise(LocalEventName.FollowTargetChange, entity);
  }
  removeEntity(id?: Identity | Identity12): void {
    const entity = id && this.entitys.get(id.sign);
    if (!entity) return;
    this.entitys.delete(id.sign);
    // Cleared here so that the frame loop and `createPlayer` don't go on using a disposed party.
    if (entity === this.player) this.player = undefined;
    entity.dispose();
  }
  /**
   * Asks each entity in turn for the member and returns the first one found.
   */
  getObj(id: Identity12): HeadObject | undefined {
    for (const entity of this.entitys.values()) {
      const member = entity.getMember(id);
      if (member) return member;
    }
    return undefined;
  }
  /**
   * Also runs on each `FormationUpdate`. It replaces a marching party, but leaves everything as it
   * is without a role, without a map or during a battle.
   */
  createPlayer(copyType = CopyType.MainLine): void {
    const { entityId } = Cache.role;
    // fighters of a battle stay until it ends
    if (!entityId || !this.objBox || this.player?.isFight) return;
    // the party marches on when the line-up for another kind of battle was emptied
    if (this.player && !Cache.formation.getFormation(copyType).size) return;
    // Has to come before the party is removed, because stopping still tells the old party to halt
    // and stand idle.
    HandupLogic.ins.stop();
    GridMgr.clear();
    this.removePlayer();
    this.addEntity(entityId, SceneUtil.createPlayer(copyType, this.objBox, this.startZ));
  }
  /**
   * Map names are numbers as text, so 60 matches "60". Without a party `isFight` is undefined
   * rather than false, and the answer is no.
   */
  isMarchOn(mapId: number): boolean {
    return this.scene3D?.name === String(mapId) && this.player?.isFight === false;
  }
  removePlayer(): void {
    if (this.player) this.removeEntity(this.player.entityId);
  }

  /**
   * The map itself and entities other than the party stay.
   */
  clear(): void {
    this.gray = false;
    HandupLogic.ins.stop();
    this.removePlayer();
    disposeChildren(this.spacecraft);
    this.clearAllEffect();
  }
  clearAllEffect(): void {
    disposeChildren(this.effect);
  }

  // ---- looks

  /** Dims the scene behind a close-up. */
  set gray(isGrey: boolean) {
    this.veil.visible = isGrey;
    if (!isGrey) return;
    // Drawn anew at each dimming, as the stage may have changed its size. For 720 by 1280 it
    // reaches from -720 to 1440 across and from -1280 to 2560 down.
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
    // Noted before the mirror is built, so that `followSetting` can tell a real change of the
    // setting from a mere save.
    this.isMirrorWanted = Cache.setting.getIsDone(Setting.HighQuality);
    plane.active = this.isMirrorWanted;
    // With the setting off the plane is hidden as well. A plane that isn't a mesh stays visible
    // without a mirror.
    if (!plane.active || !(plane instanceof MeshSprite3D)) return;
    const mirror = this.followMoveObj!.addComponent(ReflectionCamera);
    this.followMoveObj!.addChild(mirror.mirrorCamera);
    mirror.mainCamera = this.camera;
    mirror.mirrorPlane = plane;
    this.reflection = mirror;
  }
  /**
   * Leaves `isMirrorWanted` alone. After the frame check has called this, a save with the same
   * setting brings no mirror back, while a change of the setting or a new map with a plane
   * considers it again.
   */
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
    // Comes after the entities have been updated. On the march the list is empty; in a battle it
    // holds all entities.
    this.poses.follow(this.player?.isFight ? this.entitys.values() : []);
  }
  /** During a pause only names, bars and the fallen are updated. */
  private backLoop(): void {
    if (FightTimer.isPaused && this.visible) for (const entity of this.entitys.values()) entity.backUpdate();
  }
}

/**
 * Goes backwards, because a child that leaves the holder would shift the indices of those after
 * it. A child's own `dispose` is preferred to plain `destroy`.
 */
function disposeChildren(holder: Sprite3D): void {
  for (let i = holder.numChildren - 1; i >= 0; i--) {
    const child = holder.getChildAt(i) as Sprite3D & { dispose?(): void };
    if (child.dispose) child.dispose();
    else child.destroy();
  }
}
