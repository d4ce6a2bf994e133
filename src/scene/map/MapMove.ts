import { Framework } from '#core/device/Framework';
import { LogUtil } from '#core/device/LogUtil';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { mapPathEntries } from '#core/tables/c_map_path';
import { timer } from '#engine/stage/Timer';
import { Sprite3D } from '#engine/world/scene/Sprite3D';
import { StaticBatchManager } from '#engine/world/scene/StaticBatchManager';
import type { GameScene } from '../GameScene';

const TILES = 3;
const FOLLOW = 5;
const CHECK_PAUSE = 1000;
/** Metres from the start. Much further away, graphics cards can't tell a figure from its outline any more. */
const FAR = 2000;

/** Moves the ground tiles along with the marching party, and the camera's carrier behind it. */
export class MapMove {
  static tileZ = 100;
  /** How far the camera's carrier stays behind whom it follows. */
  static followZ = 0;
  static moveX = false;
  /** Heights of the way: [height, metres into the tile]. */
  static paths?: number[][];
  private static scene?: GameScene;
  private static map?: Sprite3D;
  private static tiles: Sprite3D[] = [];
  private static hides: Sprite3D[] = [];
  private static isCanMove = false;
  private static orgZ = 0;
  private static checked = 0;

  static addListener(): void {
    Dispatcher.on(LocalEventName.FpsIsLow20, MapMove, MapMove.resetMapTile);
  }

  static initMap(scene: GameScene): void {
    const { scene3D } = scene;
    if (!scene3D || scene3D === MapMove.map) return;
    MapMove.scene = scene;
    MapMove.map = scene3D;
    MapMove.paths = mapPathEntries.get(scene3D.name);
    LogUtil.debug(`场景名字 ${scene3D.name} ${JSON.stringify(MapMove.paths)}`);
    MapMove.tiles = [];
    MapMove.hides = [];
    MapMove.isCanMove = false;
    const ground = scene3D.getChildByName('map');
    const first = ground?.getChildAt(0);
    if (!ground || !first) {
      Framework.logError('场景找不到map节点或obj节点');
      return;
    }
    MapMove.followZ = FOLLOW;
    const [, length] = first.name.split('_');
    MapMove.isCanMove = length !== undefined;
    MapMove.orgZ = MapMove.isCanMove ? first.transform.localPositionZ : 0;
    if (MapMove.isCanMove) MapMove.tileZ = Number(length);
    MapMove.addTile(first);
    for (let i = 1; MapMove.isCanMove && i < TILES; i++) {
      const copy = Sprite3D.instantiate(first, ground);
      copy.transform.localPositionZ = MapMove.orgZ + i * MapMove.tileZ;
      MapMove.addTile(copy);
    }
    MapMove.checked = 0; // whoever stands at the start sees the ground behind, too
    scene.startZ = 0;
    MapMove.update();
  }
  private static addTile(tile: Sprite3D): void {
    StaticBatchManager.combine(tile);
    MapMove.tiles.push(tile);
    const hide = MapMove.isCanMove && tile.getChildByName('hide');
    if (hide) MapMove.hides.push(hide);
  }

  static resetFollowZ(): void {
    MapMove.followZ = FOLLOW;
  }

  static update(): void {
    const { scene } = MapMove;
    const followed = scene?.player?.follow;
    if (!scene?.followMoveObj || !followed || MapMove.moveX) return;
    const z = followed.transform.localPositionZ || 0;
    scene.followMoveObj.transform.localPositionZ = z - MapMove.followZ;
    scene.startZ = z;
    if (timer.now - MapMove.checked <= CHECK_PAUSE) return;
    MapMove.checked = timer.now;
    MapMove.updateTiles(z - MapMove.followZ);
  }
  static get isFar(): boolean {
    return MapMove.isCanMove && MapMove.scene!.startZ > FAR;
  }
  /** Sets the party back by whole tiles. The ground repeats, so nobody sees it. */
  static beginAnew(): void {
    const { scene, tileZ } = MapMove;
    const way = Math.floor(scene!.startZ / tileZ) * tileZ;
    for (const { transform } of scene!.player?.members.values() ?? []) transform.localPositionZ -= way;
    MapMove.checked = 0;
    MapMove.update();
  }
  /** The tile under a place and those ahead of it. */
  static updateTiles(z: number): void {
    if (!MapMove.isCanMove) return;
    const n = Math.floor(z / MapMove.tileZ);
    MapMove.tiles.forEach((tile, i) => {
      tile.transform.localPositionZ = MapMove.orgZ + (n + i) * MapMove.tileZ;
    });
  }
  /** Hides things that would stand in the way of a fight. */
  static set fightObjVisible(isVisible: boolean) {
    for (const hide of MapMove.hides) hide.active = isVisible;
  }
  /** Rebuilds the ground with fewer details for slow devices. */
  static resetMapTile(): void {
    if (!MapMove.isCanMove || MapMove.tiles.length < TILES) return;
    const last = MapMove.tiles.pop()!;
    MapMove.hides = MapMove.hides.filter((hide) => hide !== last.getChildByName('hide'));
    last.destroy();
    MapMove.updateTiles((MapMove.scene?.player?.follow?.transform.localPositionZ ?? 0) - MapMove.followZ);
  }
}
