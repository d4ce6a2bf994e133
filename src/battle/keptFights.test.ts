/*
 * Saves fought-out battles with `cacheFightData` and reads them back with `takeKeptFights`, as a
 * reloaded page would. Whether a battle counts as running or ended depends on the `begun` that
 * each test gives it, set against the present clock. Since taking empties the note, a test has to
 * save again before it can take again.
 */
import { beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { Cache } from '#core/cache/Cache';
import { LocalStorageUtil } from '#core/device/LocalStorageUtil';
import { ClockManager } from '#core/time/ClockManager';
import { Identity } from '#net/Identity';
import type { SFightActionEnd } from '#protocol/fight';
import { CopyType } from '#rules/copies/CopyType';
import { ownKey } from '#rules/player/ownKey';
import { play, sideOf } from '../../sandbox/game/fights/battle';
import { loadTables } from '../../sandbox/game/loadTables';
import { type Battle, type RunningFight, Stage } from './Fights';
import { cacheFightData, removeCacheFightData, takeKeptFights } from './keptFights';

const force = [10502, 10505, 10503].map((heroId, i) => ({ heroId, star: 5, level: 30, place: i + 1 }));
function begin(copyType: number, begun: number): Battle & { fight: RunningFight } {
  const side = { name: '星海', force };
  const { info, actions } = play({ copyType, seed: 1, seconds: 180, sides: [sideOf(side), sideOf(side)] });
  const fight = { info, copyId: 501, actions, end: actions.at(-1) as SFightActionEnd, begun };
  return { copyId: 501, copyType, mapId: 103, params: [7], stage: Stage.Running, seconds: 0, fight };
}
const asKept = ({ fight, copyType, mapId, params }: Battle): object => ({ fight, way: { copyType, mapId, params } });

/**
 * The note's key depends on the role's identity, so signing in as another id reaches another note.
 */
const signIn = (id: number): unknown => Object.assign(Cache, { role: { entityId: new Identity(1, 1, 1, id) } });

beforeAll(loadTables);
beforeEach(() => signIn(1));

test('battles with a guild boss are there again after the page has gone, or ended meanwhile', () => {
  const now = ClockManager.inst.nowMillisecond;
  const running = begin(CopyType.GuildBoss, now - 2000);
  cacheFightData(running);
  cacheFightData(begin(2, now));
  const [first] = takeKeptFights().running;
  expect(first).toEqual(asKept(running));
  // `toEqual` doesn't compare classes, so plain objects would pass above. The constructors show
  // that the actions came back as their own message classes.
  const kinds = ({ fight }: { fight: RunningFight }): unknown[] => fight.actions.map((action) => action.constructor);
  expect(kinds(first!)).toEqual(kinds(running));
  expect(takeKeptFights()).toEqual({ running: [], ended: [] });

  // 1,000,000 ms ago is far more than the 180 seconds given to `play`, so the end lies in the past
  // and only the copy id 501 is returned.
  cacheFightData(begin(CopyType.GuildBoss, now - 1_000_000));
  expect(takeKeptFights()).toEqual({ running: [], ended: [501] });
  cacheFightData(running);
  removeCacheFightData(CopyType.GuildBoss);
  expect(takeKeptFights().running).toEqual([]);
});

test('a battle that somebody else has left on this device waits for them', () => {
  const running = begin(CopyType.GuildBoss, ClockManager.inst.nowMillisecond);
  cacheFightData(running);
  signIn(2);
  expect(takeKeptFights()).toEqual({ running: [], ended: [] });
  // Player 2 saves a battle of the same kind, which must not replace the one that player 1 left.
  cacheFightData(begin(CopyType.GuildBoss, ClockManager.inst.nowMillisecond));
  signIn(1);
  expect(takeKeptFights().running).toEqual([asKept(running)]);
});

// The first text breaks off and makes the parser throw. The others parse, but hold no entry with a
// proper `info`, way and actions.
test.each(['{"6":', 'null', '5', '"x"', '[7]', '{"6":null}', '{"6":{"info":5}}'])(
  'a note that holds %s is none, and the next one is read',
  (text) => {
    vi.spyOn(console, 'log').mockReturnValue();
    LocalStorageUtil.setItem(ownKey('__fightData'), text);
    expect(takeKeptFights()).toEqual({ running: [], ended: [] });
    // Taking has just overwritten the note with an empty one, so the bad text is put back to show
    // that saving copes with it too.
    LocalStorageUtil.setItem(ownKey('__fightData'), text);
    const fight = begin(CopyType.GuildBoss, ClockManager.inst.nowMillisecond);
    cacheFightData(fight);
    expect(takeKeptFights().running).toEqual([asKept(fight)]);
  },
);
