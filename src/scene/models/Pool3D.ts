import { Lang } from '#core/config/Lang';
import { Framework } from '#core/device/Framework';
import { LogUtil } from '#core/device/LogUtil';
import { Paramas } from '#core/run/Paramas';
import { timer } from '#engine/stage/Timer';
import { Sprite3D } from '#engine/world/scene/Sprite3D';
import { WorldLoader } from '#engine/world/WorldLoader';

interface Idle {
  model: Sprite3D;
  until: number;
}
/** A loaded file, its idle copies, and how many copies there are in all. */
interface Template {
  original: Sprite3D;
  idle: Idle[];
  copies: number;
  /** How long the file is kept without a copy. */
  until: number;
}

const CHECK_FRAMES = 5;
/** Copies that have been idle for long enough are looked for less often than they are freed. */
const SWEEP_FRAMES = 30;

/** Copies of 3D models and effects. Unused ones are kept for a while, then freed one at a time. */
export class Pool3D {
  static readonly destroyTime = Paramas.isIOS ? 10_000 : 30_000;
  /** Files that stay for good: what they show comes and goes too fast to wait for them. */
  static readonly undestroyList = new Set<string>();
  private static readonly templates = new Map<string, Template>();
  private static readonly destroyList: { model: Sprite3D; template: Template; url: string }[] = [];
  private static curFrame = 0;
  /** A file has gone since unused resources were last freed. */
  private static hasGone = false;

  static init(): void {
    timer.frameLoop(CHECK_FRAMES, Pool3D, Pool3D.check);
  }

  /**
   * Returns a copy through the callback, at once if the file has loaded. `wanted` tells whether it is still needed;
   * `failed` is called when there is none.
   */
  static get(url: string, wanted: () => boolean, done: (model: Sprite3D) => void, failed?: () => void): void {
    const known = Pool3D.templates.get(url);
    if (known && !known.original.destroyed) {
      done(Pool3D.copyOf(known));
      return;
    }
    void WorldLoader.load<Sprite3D>(url, { priority: 2 }).then(
      (original) => {
        const until = performance.now() + Pool3D.destroyTime;
        const template = Pool3D.templates.get(url) ?? { original, idle: [], copies: 0, until };
        Pool3D.templates.set(url, template);
        if (wanted()) done(Pool3D.copyOf(template));
        else Framework.log(Lang.get('模型基类已经移除'), url);
      },
      (error: Error) => {
        Framework.log('加载模型失败', url, error.message);
        if (wanted()) failed?.();
      },
    );
  }
  private static copyOf(template: Template): Sprite3D {
    const idle = template.idle.pop()?.model;
    if (idle && !idle.destroyed) return idle;
    template.copies++;
    return Sprite3D.instantiate(template.original);
  }

  static remove(model: Sprite3D | undefined): void {
    if (!model) return;
    if (model.destroyed) {
      Framework.log('放入对象池异常！模型已经被销毁！', model.url);
      return;
    }
    const template = Pool3D.templates.get(model.url);
    model.removeSelf();
    if (template) template.idle.push({ model, until: performance.now() + Pool3D.destroyTime });
    else model.destroy();
  }

  /** Frees one copy that was idle for too long, and its file with the last copy. */
  static check(): void {
    Pool3D.curFrame += CHECK_FRAMES;
    if (Pool3D.curFrame >= SWEEP_FRAMES) {
      Pool3D.curFrame = 0;
      Pool3D.sweep();
    }
    const gone = Pool3D.destroyList.pop();
    if (gone) {
      const { model, template, url } = gone;
      model.destroy();
      if (--template.copies === 0 && !Pool3D.undestroyList.has(url)) {
        LogUtil.debug(`清除3d资源：${url}`);
        Pool3D.destroy(url);
      }
    }
    if (Pool3D.destroyList.length || !Pool3D.hasGone) return;
    Pool3D.hasGone = false;
    WorldLoader.destroyUnusedResources();
  }
  private static sweep(): void {
    const now = performance.now();
    const late: (Idle & { template: Template; url: string })[] = [];
    for (const [url, template] of Pool3D.templates) {
      const { idle, copies, until } = template;
      while (idle[0] && idle[0].until <= now) late.push({ ...idle.shift()!, template, url });
      // it came too late for anybody
      if (!copies && until <= now && !Pool3D.undestroyList.has(url)) Pool3D.destroy(url);
    }
    Pool3D.destroyList.push(...late.sort((a, b) => a.until - b.until));
  }
  /** Whoever leaves a fight may free a copy at once. */
  static clear(): void {
    Pool3D.check();
  }
  /** Frees the idle copies of a file at once, and the file unless a copy is still in use. */
  static destroy(url: string): void {
    const template = Pool3D.templates.get(url);
    if (!template) return;
    for (const { model } of template.idle.splice(0)) {
      model.destroy();
      template.copies--;
    }
    if (template.copies) return;
    Pool3D.templates.delete(url);
    Pool3D.hasGone = true;
    WorldLoader.clearRes(url);
    template.original.destroy();
  }
}
