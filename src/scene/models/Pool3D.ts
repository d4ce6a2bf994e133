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
}

const CHECK_FRAMES = 5;

/** Copies of 3D models and effects. Those that nobody needs wait for a while; then they go, one at a time. */
export class Pool3D {
  static readonly destroyTime = Paramas.isIOS ? 10_000 : 30_000;
  private static readonly templates = new Map<string, Template>();

  static init(): void {
    timer.frameLoop(CHECK_FRAMES, Pool3D, Pool3D.check);
  }

  /** Answers at once when the file is there. `wanted` tells whether somebody still waits for the copy. */
  static get(url: string, wanted: () => boolean, done: (model: Sprite3D, isFirstLoad: boolean) => void): void {
    const known = Pool3D.templates.get(url);
    if (known && !known.original.destroyed) {
      done(Pool3D.copyOf(known), false);
      return;
    }
    void WorldLoader.load<Sprite3D>(url, { priority: 2 }).then(
      (original) => {
        const template = Pool3D.templates.get(url) ?? { original, idle: [], copies: 0 };
        Pool3D.templates.set(url, template);
        if (wanted()) done(Pool3D.copyOf(template), true);
      },
      (error: Error) => Framework.log('加载模型失败', url, error.message),
    );
  }
  private static copyOf(template: Template): Sprite3D {
    const idle = template.idle.pop()?.model;
    if (idle && !idle.destroyed) return idle;
    template.copies++;
    return Sprite3D.instantiate(template.original);
  }

  static remove(model: Sprite3D | undefined, url: string): void {
    const template = Pool3D.templates.get(url);
    if (!model || model.destroyed) return;
    model.removeSelf();
    if (template) template.idle.push({ model, until: Date.now() + Pool3D.destroyTime });
    else model.destroy();
  }

  /** The oldest idle copy goes first; with the last copy goes the file. */
  static check(): void {
    const now = Date.now();
    for (const [url, template] of Pool3D.templates) {
      if (!template.idle.length || template.idle[0]!.until > now) continue;
      template.idle.shift()!.model.destroy();
      if (--template.copies > 0) return;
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
