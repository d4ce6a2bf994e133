import { PackNameEnum } from '#core/screens/PackNameEnum';
import { loader } from '#engine/stage/Loader';
import { device } from '#engine/world/drawing/Device';
import { Scene3D } from '#engine/world/scene/Scene3D';
import { Sprite3D } from '#engine/world/scene/Sprite3D';
import { type Loaded, type Loading, WorldLoader } from '#engine/world/WorldLoader';
import { GameCamera } from '#scene/cameras/GameCamera';
import { FightTimer } from '#scene/FightTimer';
import { G } from '#scene/G';
import { LoadingMgr } from '#scene/loading/LoadingMgr';
import { SceneManager } from '#scene/SceneManager';
import { PackageManager } from '#ui/packages/PackageManager';
import { PackageScreens } from '#ui/packages/PackageScreens';
import { LayerManager } from '#ui/views/LayerManager';

const { load, isPackageLoaded } = PackageManager;
const P = PackNameEnum;
/** What the page has before its first screen. */
const FIRST = [P.Loading, P.Common, P.Num, P.FightNum, P.ReConnect, P.MCConnect];

/** Maps tell how much of them has arrived. */
const PIECES = 30;

const wait = (time: number): Promise<void> => new Promise((done) => setTimeout(done, time));

function mapOf(): Scene3D {
  const map = new Scene3D();
  map.addChild(new Sprite3D('obj')).addChild(new Sprite3D('move'));
  map.addChild(new Sprite3D('map')).addChild(new Sprite3D('road_60'));
  return map;
}

/**
 * Lets maps, models, scripts and panels arrive when `draw` says, in milliseconds, or not at all. All that asks for them is
 * the page's own.
 */
export function delayFiles(draw: () => number, fails: () => boolean): void {
  const missed = new Set<PackNameEnum>();
  Object.assign(PackageManager, { load, isPackageLoaded });
  PackageManager['loaded'].clear();
  PackageManager['whole'].clear();
  PackageManager['loading'].clear();
  PackageManager['fetching'].clear();
  for (const pkg of FIRST) PackageManager['loaded'].add(pkg);
  const waiting = PackageScreens['waiting'];
  for (const packages of PackageScreens['byModule'].values())
    for (const pkg of packages) if (!FIRST.includes(pkg)) waiting.set(pkg, [() => wait(draw())]);
  PackageManager['fetchFiles'] = async (pkg: PackNameEnum) => {
    await Promise.all([PackageScreens.load(pkg), wait(draw())]);
    // the next try brings it
    if (fails() && !missed.has(pkg)) {
      missed.add(pkg);
      return false;
    }
    PackageManager['loaded'].add(pkg);
    return true;
  };
  PackageManager['fetchSheets'] = async () => {
    await wait(draw());
    return true;
  };
  const read = async (url: string, { onProgress }: Loading): Promise<Loaded> => {
    const isMap = url.includes('.ls');
    const pieces = isMap ? PIECES : 1;
    const pause = draw() / pieces;
    for (let i = 1; i <= pieces; i++) {
      await wait(pause);
      loader.pieces++;
      onProgress(i / pieces);
    }
    if (fails()) throw new Error(`${url} is lost`);
    return isMap ? mapOf() : new Sprite3D('model');
  };
  WorldLoader['requests'].clear();
  WorldLoader['cache'].clear();
  WorldLoader.register('HIERARCHY_DATA', read, 'lhdata', 'lsdata');
}

/** The ground under the interface, without what is drawn of it. */
export function openWorld(): void {
  // places on the screen are worked out by the page's pixels
  device.pixi = { resolution: 1 } as typeof device.pixi;
  LayerManager.Loading.removeChildren();
  LoadingMgr['module'] = undefined;
  G.gameCamera = new GameCamera();
  G.sceneManager = new SceneManager(G.gameCamera);
  Object.assign(FightTimer.timer, { tasks: [], later: [], scale: 1 });
  Object.assign(FightTimer.timerBack, { tasks: [], later: [], scale: 1 });
  FightTimer.init();
}
