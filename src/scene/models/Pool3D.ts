import { Framework } from '#core/device/Framework';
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

/** Copies of 3D models and effects. Unused ones are kept for a while, then freed one at a time. */
export class Pool3D {
  static readonly destroyTime = Paramas.isIOS ? 10_000 : 30_000;
  /** Files that stay for good: what they show comes and goes too fast to wait for them. */
  static readonly undestroyList = new Set<string>();
  private static readonly templates = new Map<string, Template>();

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
    if (!model || model.destroyed) return;
    const template = Pool3D.templates.get(model.url);
    model.removeSelf();
    if (template) template.idle.push({ model, until: performance.now() + Pool3D.destroyTime });
    else model.destroy();
  }

  /** Frees the oldest unused copy, and the file with its last copy. */
  static check(): void {
    const now = performance.now();
    for (const [url, template] of Pool3D.templates) {
      const { idle, copies, until } = template;
      const isKept = Pool3D.undestroyList.has(url);
      if ((idle[0]?.until ?? (copies || isKept ? Number.POSITIVE_INFINITY : until)) > now) continue;
      idle.shift()?.model.destroy();
      if (--template.copies > 0 || isKept) return;
      Pool3D.destroy(url);
      WorldLoader.destroyUnusedResources();
      return;
    }
  }
  /** Forgets a file and its idle copies at once. */
  static destroy(url: string): void {
    const template = Pool3D.templates.get(url);
    if (!template) return;
    Pool3D.templates.delete(url);
    for (const { model } of template.idle) model.destroy();
    WorldLoader.clearRes(url);
    template.original.destroy();
  }
}
