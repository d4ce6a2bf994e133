import { Lang } from '#core/config/Lang';
import { AudioManager } from '#core/device/AudioManager';
import { Framework } from '#core/device/Framework';
import { LogUtil } from '#core/device/LogUtil';
import { notices } from '#core/device/notices';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { URLManager } from '#core/screens/URLManager';
import { loader } from '#engine/stage/Loader';
import { timer } from '#engine/stage/Timer';
import type { Scene3D } from '#engine/world/scene/Scene3D';
import { WorldLoader } from '#engine/world/WorldLoader';
import { AssetsManager } from '#ui/packages/AssetsManager';
import { LayerManager } from '#ui/views/LayerManager';
import type { GameCamera } from './cameras/GameCamera';
import { GameScene } from './GameScene';
import { LoadingMgr } from './loading/LoadingMgr';
import { Pool3D } from './models/Pool3D';

declare module '#core/events/Dispatcher' {
  interface Events {
    [LocalEventName.SceneProgress]: [share: number];
    [LocalEventName.LoadingViewTips]: [tip: string];
    /** Whether it was there already. */
    [LocalEventName.SceneLoaded]: [isAgain?: boolean];
  }
}

/** The ground of the first chapter. */
const USUAL = 101;
/** The lights behind the names of skills: they come and go too fast to be waited for. */
export const SKILL_LIGHTS = ['UI_jnbj_lan', 'UI_jnbj_huang', 'UI_jnbj_hong'];
/** Seconds in which nothing arrives: then the line is called slow, and in the end the map counts as lost. */
const SLOW = 10;
const LOST = 40;

interface Request {
  url: string;
  sceneId: number;
  handlers: (() => void)[];
  /** Called if the map can't be loaded, to lead the player back. */
  failed: (() => void)[];
  isDestroyLast: boolean;
  hideLoadingView: boolean;
}

/** Loads maps and puts the one that was asked for last under the game. */
export class SceneManager {
  readonly gameScene: GameScene;
  sceneId = 0;
  curSceneUrl = '';
  private request?: Request;
  private last?: { map: Scene3D; url: string; sceneId: number };

  constructor(camera: GameCamera) {
    this.gameScene = new GameScene(camera);
    LayerManager.Game_Scene.addChild(this.gameScene.view);
  }

  /** Whether the map that was asked for last is still on its way. */
  get isLoading(): boolean {
    return !!this.request;
  }
  loadSceneById(
    sceneId: number,
    handler?: () => void,
    isDestroyLast = true,
    hideLoadingView = true,
    failed?: () => void,
  ): void {
    LogUtil.debug(`开始加载场景 ${sceneId}`);
    void this.load(sceneId, handler, isDestroyLast, hideLoadingView, failed);
    this.playMusic(sceneId);
  }
  playMusic(sceneId: number): void {
    AudioManager.playSceneMusic(String(sceneId));
  }

  private async load(
    sceneId: number,
    handler: (() => void) | undefined,
    isDestroyLast: boolean,
    hideLoadingView: boolean,
    fail?: () => void,
  ): Promise<void> {
    const url = URLManager.getSceneUrl(sceneId);
    const handlers = handler ? [handler] : [];
    const failed = fail ? [fail] : [];
    this.sceneId = sceneId;
    if (this.request?.url === url) {
      this.request.handlers.push(...handlers);
      this.request.failed.push(...failed);
      this.request.hideLoadingView = hideLoadingView;
      // whoever had turned back from there has closed its picture
      if (!LoadingMgr.isShown) LoadingMgr.show(sceneId);
      return;
    }
    this.gameScene.poses.moveCameraAngle(false);
    this.gameScene.clear();
    AssetsManager.check();
    const request = { url, sceneId, handlers, failed, isDestroyLast, hideLoadingView };
    if (url === this.curSceneUrl) {
      this.request = undefined;
      this.enterAgain(request);
      return;
    }
    this.request = request;
    LoadingMgr.show(sceneId);
    const map = await this.fetch(request);
    // another map may have been requested meanwhile, even this one again
    if (this.request !== request) {
      if (this.request?.url !== url) map?.destroy();
    } else if (map) this.install(map, request);
    else {
      this.request = undefined;
      Framework.logError('不存在这个场景：', sceneId);
      notices.roll(Lang.get('地图加载失败，请检查网络后再试'));
      LoadingMgr.hide();
      for (const leadBack of failed) leadBack();
      // without a way back another map is shown
      const goOn = (): void => handlers.forEach((handler) => handler());
      if (!failed.length && sceneId !== USUAL) void this.load(USUAL, goOn, isDestroyLast, hideLoadingView);
    }
  }
  private fetch({ url, hideLoadingView }: Request): Promise<Scene3D | undefined> {
    // a preload behind the same loading screen fills the second half of the bar
    const part = hideLoadingView ? 1 : 0.5;
    const onProgress = (share: number): void => Dispatcher.raise(LocalEventName.SceneProgress, share * part);
    const map = WorldLoader.load<Scene3D>(url, { priority: 0, onProgress }).catch(() => undefined);
    for (const light of SKILL_LIGHTS.map(URLManager.getUIEffect3dUrl)) {
      Pool3D.undestroyList.add(light);
      WorldLoader.load(light, { priority: 2 }).catch(() => {});
    }
    // counted and not measured: a page that slept has heard nothing either
    let silence = 0;
    let { pieces } = loader;
    let watch: ReturnType<typeof setInterval>;
    const silent = new Promise<undefined>((lost) => {
      watch = setInterval(() => {
        // other files may come first, and a busy page is slow to read what it has
        silence = loader.isBusy && loader.pieces === pieces ? silence + 1 : 0;
        pieces = loader.pieces;
        if (silence > SLOW) Dispatcher.raise(LocalEventName.LoadingViewTips, '网络较慢，请稍候...');
        if (silence > LOST) lost(undefined);
      }, 1000);
    });
    return Promise.race([map, silent]).finally(() => clearInterval(watch));
  }
  private enterAgain({ hideLoadingView, handlers, sceneId }: Request): void {
    if (!hideLoadingView) {
      LoadingMgr.show(sceneId);
      Dispatcher.raise(LocalEventName.SceneProgress, 0.5);
      Dispatcher.raise(LocalEventName.LoadingViewTips, '资源解析中...');
    } else LoadingMgr.hide();
    this.gameScene.visible = true;
    Dispatcher.raise(LocalEventName.SceneLoaded, true);
    for (const handler of handlers) handler();
  }

  private install(map: Scene3D, { url, sceneId, handlers, isDestroyLast, hideLoadingView }: Request): void {
    this.request = undefined;
    const before = this.gameScene.scene3D;
    const kept = this.last;
    map.name = String(sceneId);
    if (before) this.last = { map: before, url: this.curSceneUrl, sceneId: Number(before.name) };
    const left = [kept?.map !== map && kept, isDestroyLast && before && this.last].filter((each) => !!each);
    // who is led back at once needs a new one: the march has moved the ground of the old one, which will be gone
    for (const { url: address } of left) WorldLoader.clearRes(address);
    this.gameScene.scene3D = map;
    // the server may have changed the party meanwhile, which has placed it on the old map
    if (isDestroyLast) this.gameScene.removePlayer();
    this.curSceneUrl = url;
    before?.view.removeFromParent();
    Dispatcher.event(LocalEventName.SceneLoaded);
    for (const handler of handlers) handler();
    // what a former map has left is freed behind the loading screen
    if (hideLoadingView && !left.length) LoadingMgr.hide();
    timer.frameOnce(1, {}, () => {
      for (const { map: old } of left) old.destroy();
      if (isDestroyLast && this.last?.map === before) this.last = undefined;
      WorldLoader.destroyUnusedResources();
      if (hideLoadingView && left.length) LoadingMgr.hide();
    });
  }

  /** Returns to the map before this one, if it was kept. */
  backToLastScene(handler?: () => void, isDestroyLast = true): boolean {
    if (!this.last) {
      LogUtil.debug('没有上一个场景了...');
      return false;
    }
    void this.load(this.last.sceneId, handler, isDestroyLast, true);
    return true;
  }
}
