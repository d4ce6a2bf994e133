/*
 * Tests the tree of red dots through its one shared instance, with the real relations between the
 * dots. Leaves get judges that read from a map; tell changes the map and raises an event, and the
 * tests then read the numbers further up. Counts and handlers stay from test to test, so the order
 * of the tests matters.
 */
import { beforeAll, expect, test, vi } from 'vitest';
import { OpenConfig } from '#core/config/OpenConfig';
import { Framework } from '#core/device/Framework';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { ModuleType as M } from '#core/screens/ModuleType';
import { PanelType as P } from '#core/screens/PanelType';
import { NetEventName } from '#net/NetEventName';
import { IconResId as I } from '../IconResId';
import { RedTip as R } from './RedTip';
import { RedTipManager } from './RedTipManager';

const dots = RedTipManager.instance;
/**
 * What the judges will find; a dot without an entry has 0. Changing it has no effect until an
 * event makes the manager judge again.
 */
const waiting = new Map<number, number | boolean>();
const CHANGED = 'something changed';

beforeAll(() => {
  for (const id of [P.MailPanel, P.MyFriend, R.OnlineDiamond, R.TreasureSeekLuck, R.MonthCard, P.DailySignView])
    dots.regCheckHandler(id, null, () => waiting.get(id) ?? 0).subscribeEventUpdate(id, [CHANGED]);
});
const tell = (id: number, count: number | boolean): void => {
  waiting.set(id, count);
  Dispatcher.event(CHANGED);
};

// Has to run first, as the manager has no way to be disabled again. getNum is not called before
// redTipEnable, since it would judge a dot without a count by itself.
test('nothing is judged before the home screen has been shown', () => {
  const judge = vi.fn(() => 1);
  dots.regCheckHandler(R.PropheNew, null, judge).subscribeEventUpdate(R.PropheNew, [CHANGED]);
  Dispatcher.event(CHANGED);
  expect(judge).not.toHaveBeenCalled();
  dots.redTipEnable();
  expect(dots.getNum(M.ProphetPalaceModuleView)).toBe(1);
});

// Each row builds on the counts left by those before. In the first, 3 and 2 give 3, not 5, as
// children are not summed. In the third, the leaf's -1 stops before its parents are updated, so
// Home keeps the 1 of the second row. The fifth changes nothing and reads the second place of the
// same dot.
test.each([
  ['the first child that has something decides', { [P.MailPanel]: 3, [P.MyFriend]: 2 }, M.Home, 3],
  ['a yes counts as one', { [P.MailPanel]: 0, [P.MyFriend]: true }, M.Home, 1],
  ['what is not open yet leaves everything above as it was', { [P.MyFriend]: -1 }, M.Home, 1],
  ['a dot with two places lights the first at once', { [R.OnlineDiamond]: 4 }, M.Handup, 4],
  ['and the other one', {}, I.OnlineDiamond, 4],
  ['a change climbs several floors', { [P.MyFriend]: 0, [R.TreasureSeekLuck]: 2 }, M.Home, 2],
  ['what waits among the offers lights the way home, too', { [R.TreasureSeekLuck]: 0, [R.MonthCard]: 5 }, M.Home, 5],
  ['so does what is given each day', { [R.MonthCard]: 0, [P.DailySignView]: 6 }, M.Home, 6],
])('%s', (_, counts, place, shown) => {
  for (const [id, count] of Object.entries(counts)) tell(Number(id), count);
  expect(dots.getNum(place)).toBe(shown);
});

test('what waits behind a locked door lights up when the door opens', () => {
  const isOpen = vi.spyOn(OpenConfig, 'isOpen').mockReturnValue(false);
  // The judge finds 3, but a count behind a closed screen is taken as 0.
  tell(P.MyFriend, 3);
  expect(dots.getNum(M.Friend)).toBe(0);
  isOpen.mockRestore();
  // The map has not changed since; this event alone makes the manager judge every dot again, and
  // the 3 comes through.
  Dispatcher.event(NetEventName.HandupInfoUpdate);
  expect(dots.getNum(M.Friend)).toBe(3);
});

test.each([
  ['hour', LocalEventName.HourUpdate],
  ['checkpoint', NetEventName.HandupInfoUpdate],
])('what begins or ends with the next %s is seen by itself', (_, event) => {
  // One more than now, so the number can't be right by chance: 3 becomes 4, then 5.
  const count = dots.getNum(P.MyFriend) + 1;
  // Set without tell, as CHANGED would update the dot and hide whether the event itself does.
  waiting.set(P.MyFriend, count);
  Dispatcher.event(event);
  expect(dots.getNum(P.MyFriend)).toBe(count);
});

test('whoever judges a dot that nobody asks for is told', () => {
  const told = vi.spyOn(Framework, 'logError').mockReturnValue();
  // One id is in no relation, the other has dots below it. Both are refused with a log entry, and
  // their judges are not kept.
  for (const id of [R.DailyTasks, M.Mail]) dots.regCheckHandler(id, null, () => 1);
  expect(told).toHaveBeenCalledTimes(2);
  expect(dots.getNum(I.LimitGamePlay)).toBe(0);
});
