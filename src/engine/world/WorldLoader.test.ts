/*
 * These tests load made-up things through a reader registered for one ending, and check that each
 * address is read once and that freeing waits for loads still running.
 */
import { expect, it } from 'vitest';
import { timer } from '#engine/stage/Timer';
import { Resource } from './Resource';
import { WorldLoader } from './WorldLoader';

class Thing extends Resource {
  protected override disposeResource(): void {}
}

it('loads an address once, and frees what nobody uses when everything has arrived', async () => {
  let reads = 0;
  let arrive = (): void => {};
  WorldLoader.register(
    'THING',
    async (url) => {
      reads++;
      if (url === 'late.thing') await new Promise<void>((done) => (arrive = done));
      return new Thing();
    },
    'thing',
  );
  // The query is cut off before the ending is read, so "b.thing?v=2" finds the reader too. Three
  // requests make two reads.
  const [used, again, unused] = await Promise.all(
    ['a.thing', 'a.thing', 'b.thing?v=2'].map((url) => WorldLoader.load<Thing>(url)),
  );
  expect([used === again, reads]).toEqual([true, 2]);
  used!._addReference();

  const late = WorldLoader.load<Thing>('late.thing');
  WorldLoader.destroyUnusedResources();
  expect(unused!.destroyed).toBe(false);
  arrive();
  const arrived = await late;
  arrived._addReference();
  // The postponed sweep runs here, after `arrived` got its reference; otherwise it would be freed
  // too.
  timer.flush();
  expect([used, arrived, unused].map((thing) => thing!.destroyed)).toEqual([false, false, true]);
  expect(WorldLoader.getRes('b.thing?v=2')).toBeUndefined();
  await expect(WorldLoader.load('x.unknown')).rejects.toThrow('nothing reads x.unknown');
});
