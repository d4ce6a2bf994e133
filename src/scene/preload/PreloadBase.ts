import { Framework } from '#core/device/Framework';
import { LogUtil } from '#core/device/LogUtil';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { URLManager } from '#core/screens/URLManager';
import { skillTable } from '#core/tables/t_skill';
import { skillModelTable } from '#core/tables/t_skill_model';
import { WorldLoader } from '#engine/world/WorldLoader';
import { Pool3D } from '#scene/models/Pool3D';
import { G } from '../G';
import { LoadingMgr } from '../loading/LoadingMgr';

export enum PreloadMode {
  /** Files load when they are first needed. */
  Off,
  /** All collected files load behind the loading screen, as the second half of its bar. */
  On,
}

/** Collects what a fight will show, and tells when it may begin. */
export class PreloadBase {
  /** Files that any preload has loaded and not yet released. */
  private static readonly loadedMap = new Set<string>();
  private resources = new Set<string>();
  finishHandler?: () => void;

  constructor(readonly mode: PreloadMode) {}

  addRes(url: string): void {
    if (this.mode === PreloadMode.Off || !url) return;
    this.resources.add(url);
    PreloadBase.loadedMap.add(url);
  }
  protected addEffects(names: readonly string[]): void {
    for (const name of names) if (name) this.addRes(URLManager.getEffect3dUrl(name));
  }
  /** Collects the effects of a skill. */
  addSkillRes(skillId: number): void {
    const look = skillModelTable.get(skillTable.get(skillId)?.modelId ?? 0);
    if (!look) return;
    const own = look.selfEffectsList.map(({ name }) => name);
    this.addEffects([...own, look.flyEffect, ...look.targetEffectsList, look.hitEffect]);
    if (look.warshipModel) this.addRes(URLManager.getZhanJian3dUrl(look.warshipModel));
  }

  /** Loads the collected files; without any it is done at once. */
  startLoad(): void {
    const urls = [...this.resources];
    if (urls.length) void this.load(urls).then(() => this.complete());
    else this.complete();
  }
  private async load(urls: readonly string[]): Promise<void> {
    LoadingMgr.show(G.sceneManager.sceneId);
    Dispatcher.raise(LocalEventName.LoadingViewTips, '资源解析中...');
    Dispatcher.raise(LocalEventName.SceneProgress, 0);
    this.release();
    LogUtil.debug(urls);
    let done = 0;
    const step = (): void => {
      // the map has filled the first half of the bar
      Dispatcher.raise(LocalEventName.SceneProgress, 0.5 + (0.5 * ++done) / urls.length);
    };
    // the battle can begin without missing files
    await Promise.all(urls.map((url) => WorldLoader.load(url).then(step, step)));
  }
  private complete(): void {
    LogUtil.debug('预加载资源完成');
    this.resources = new Set();
    if (this.mode === PreloadMode.On) {
      Dispatcher.raise(LocalEventName.SceneProgress, 1);
      Dispatcher.raise(LocalEventName.LoadingViewTips, '资源解完成...');
    }
    this.finishHandler?.();
    // the player may be on his way to another map
    if (LoadingMgr.isShown && !G.sceneManager.isLoading) LoadingMgr.hide();
  }
  /** Releases files of earlier fights that this one doesn't need. */
  private release(): void {
    for (const url of PreloadBase.loadedMap) {
      if (this.resources.has(url)) continue;
      PreloadBase.loadedMap.delete(url);
      Pool3D.destroy(url);
      LogUtil.debug(`清除3d资源 ${url}`);
    }
    WorldLoader.destroyUnusedResources();
    if (Framework.isDebug) LogUtil.trace('游戏所用到资源', WorldLoader.resources);
  }
}
