import { LogUtil } from '#core/device/LogUtil';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { WorldLoader } from '#engine/world/WorldLoader';
import { Pool3D } from '#scene/models/Pool3D';
import { LoadingMgr } from '../loading/LoadingMgr';

/** Loads the models and effects of a fight behind the loading screen, or, switched off, lets them come as they are needed. */
export class PreloadBase {
  /** What any preload brought in and none has given back. */
  private static readonly loaded = new Set<string>();
  private resources = new Set<string>();
  finishHandler?: () => void;

  constructor(readonly isOn: boolean) {}

  addRes(url: string): void {
    if (!this.isOn || !url) return;
    this.resources.add(url);
    PreloadBase.loaded.add(url);
  }
  async startLoad(sceneId: number): Promise<void> {
    const urls = [...this.resources];
    if (urls.length) {
      LoadingMgr.show(sceneId);
      Dispatcher.raise(LocalEventName.LoadingViewTips, '资源解析中...');
      this.release();
      let done = 0;
      const step = (): void => {
        // the map filled the first half
        Dispatcher.raise(LocalEventName.SceneProgress, 0.5 + (0.5 * ++done) / urls.length);
      };
      await Promise.all(urls.map((url) => WorldLoader.load(url).then(step, step)));
    }
    LogUtil.debug('预加载资源完成');
    this.resources = new Set();
    this.finishHandler?.();
    LoadingMgr.hide();
  }
  /** What earlier fights needed and this one doesn't. */
  private release(): void {
    for (const url of PreloadBase.loaded) {
      if (this.resources.has(url)) continue;
      PreloadBase.loaded.delete(url);
      Pool3D.destroy(url);
    }
    WorldLoader.destroyUnusedResources();
  }
}
