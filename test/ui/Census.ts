import type { CDPSession, Page } from 'playwright-core';
import { settle } from '../waits';

export interface Living {
  /** All display objects that are still in memory, visible or not. */
  objects: number;
  textures: number;
  /** Listeners of the event bus and of single objects. */
  listeners: number;
}

const LOOKS = 60;
/** Milliseconds of the game's clock. */
const PAUSE = 1000;

/** Counts the objects in the page's memory after garbage collection. */
export class Census {
  private constructor(
    private readonly page: Page,
    private readonly session: CDPSession,
  ) {}

  static async of(page: Page): Promise<Census> {
    return new Census(page, await page.context().newCDPSession(page));
  }

  /** Waits until nothing more is built: in quiet moments the game makes items for the screens that open next. */
  async rests(): Promise<void> {
    // what has left the screen stays in memory until the next frame is drawn
    await this.page.evaluate(async () => {
      const { drawEvery } = globalThis;
      globalThis.drawEvery = 0;
      for (let i = 0; i < 3; i++) await new Promise(requestAnimationFrame);
      globalThis.drawEvery = drawEvery;
    });
    const objects = (): Promise<number> => this.count(ancestor('root', 'EventDispatcher'));
    let before = await objects();
    for (let looks = 0; looks < LOOKS; looks++) {
      await settle(this.page, PAUSE);
      const now = await objects();
      if (now <= before) return;
      before = now;
    }
  }

  async take(): Promise<Living> {
    // the base classes of all display objects and of PixiJS' textures
    const objects = await this.count(ancestor('root', 'EventDispatcher'));
    const textures = await this.count(ancestor(`(${firstTexture})(root.display)`, 'TextureSource'));
    const listeners = await this.count(
      'Object.prototype',
      `function () { return this.filter((each) => 'caller' in each && 'listener' in each).length; }`,
    );
    return { objects, textures, listeners };
  }

  private async count(prototype: string, how = 'function () { return this.length; }'): Promise<number> {
    const objectGroup = 'census';
    const { result, exceptionDetails } = await this.session.send('Runtime.evaluate', {
      expression: prototype,
      objectGroup,
    });
    if (exceptionDetails) throw new Error(exceptionDetails.exception?.description);
    const { objects } = await this.session.send('Runtime.queryObjects', {
      prototypeObjectId: result.objectId!,
      objectGroup,
    });
    const counted = await this.session.send('Runtime.callFunctionOn', {
      objectId: objects.objectId,
      functionDeclaration: how,
      returnByValue: true,
    });
    // objects that the inspector refers to would never be collected
    await this.session.send('Runtime.releaseObjectGroup', { objectGroup });
    if (counted.exceptionDetails) throw new Error(counted.exceptionDetails.exception?.description);
    return counted.result.value as number;
  }
}

const ancestor = (object: string, name: string): string => `(() => {
  let proto = Object.getPrototypeOf(${object});
  while (proto.constructor.name.replace(/^_/, '') !== '${name}') proto = Object.getPrototypeOf(proto);
  return proto;
})()`;

const firstTexture = `function find(container) {
  if (container._texture) return container._texture.source;
  for (const child of container.children) {
    const found = find(child);
    if (found) return found;
  }
}`;
