/*
 * Goes through a week hour by hour and tries, for each contest, to buy an attempt and use it at
 * once. Both calls run within one act that is always broken off, so each hour starts without the
 * purchases of earlier ones, while the counts kept outside the world remain.
 */
import { expect, test } from 'vitest';
import { copyTable } from '#core/tables/t_copy';
import { MoneyId } from '#rules/player/MoneyId';
import { testWorld } from '../../testWorld';
import { families } from '../families';
import { Refusal } from '../family';
import { abandon } from '../fights/copies';
import { give } from '../goods/bag';
import { HOUR, weekOf } from './calendar';

/** Attempts that are gone at midnight, of contests that pause: the call that sells one, and the call that takes it. */
const SOLD: readonly [what: string, buy: string, use: string, ...args: number[]][] = [
  ['a guild boss', 'RPC_Guild_Proxy.async_buyGuildCopyNum', 'RPC_Guild_Proxy.async_challengeGuildCopy', 1],
  ['the grade match', 'RPC_GradeMatch_Proxy.async_buyChallenge', 'RPC_GradeMatch_Proxy.async_challenge'],
];
type Handler = (...args: unknown[]) => unknown;
/**
 * All families' calls in one record, so that a test can run two of them within the same act.
 */
const handlers = Object.assign({}, ...families.map(({ calls }) => calls)) as Record<string, Handler>;

test.each(SOLD)(
  'whoever buys an attempt at %s can use it at once, at each hour of the week',
  async (_, buy, use, ...args) => {
    // Monday at 0:30, so hour 30 of the loop is reported as day 2, 6:30.
    const { world, grown } = await testWorld(weekOf(Date.now()) + HOUR / 2);
    const anna = grown('anna', 80);
    anna.call('RPC_Guild_Proxy.async_createGuild', '晨星', '一起看海', 1, 10, false);
    world.act(() => give(anna.session, [{ id: MoneyId.diamond, count: 1_000_000 }]));
    const undo = new Error();
    let sold = 0;
    const useless: string[] = [];
    for (let hour = 0; hour < 7 * 24; hour++) {
      try {
        world.act(() => {
          handlers[buy]!(anna.session);
          sold++;
          try {
            handlers[use]!(anna.session, ...args);
          } catch (error) {
            useless.push(`day ${Math.floor(hour / 24) + 1}, ${hour % 24}:30: ${(error as Error).message}`);
          }
          // Thrown even when the use succeeded, to take back the purchase.
          throw undo;
        });
      } catch (error) {
        // A refusal here means that nothing was for sale at this hour, which is allowed; other
        // errors fail the test.
        if (error !== undo && !(error instanceof Refusal)) throw error;
      }
      // a battle that was begun isn't undone with its deed
      for (const { id } of copyTable.all()) abandon(anna.session, id);
      anna.wait(HOUR);
    }
    // Without a single sale the list below would be empty and prove nothing.
    expect(sold).toBeGreaterThan(0);
    expect(useless).toEqual([]);
  },
);
