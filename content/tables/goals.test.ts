/** Checks missions and their rewards. */
import { expect, test } from 'vitest';
import { ModuleType } from '#core/screens/ModuleType';
import { PanelType } from '#core/screens/PanelType';
import { ActivityType } from '#rules/activities/ActivityType';
import { ItemType } from '#rules/items/ItemType';
import { Deed } from '#rules/missions/Deed';
import { MissionType } from '#rules/missions/MissionType';
import { CHAPTERS, SHOWN_FROM } from '#rules/warships/chapterTasks';
import { copyPlaces, missionPlaces } from '#widgets/missionPlaces';
import { Rows } from '../../tools/tables/Rows';
import { readTables } from '../../tools/tables/schema';

const rows = new Rows(readTables());
/**
 * Splits a table's list into numbers: '3#5&4#2' becomes [[3, 5], [4, 2]]. Empty or missing text
 * gives an empty list, so callers needn't check for it.
 */
const parts = (text: unknown): number[][] =>
  String(text ?? '')
    .split('&')
    .filter(Boolean)
    .map((part) => part.split('#').map(Number));

/** The level from which on a module or panel is open. */
function openingOf(key?: string): number {
  const condition = rows.of('t_open').find(({ openKey }) => openKey === key)?.condition;
  // Only a part of kind 1 holds a level. Without a row or such a part the answer is 0, which
  // counts as open from the start.
  return parts(condition).find(([kind]) => kind === 1)?.[1] ?? 0;
}
/**
 * For these deeds the kind alone doesn't tell the place: the second number names a row of t_copy,
 * whose type does.
 */
const BY_COPY_ID = [Deed.Copy, Deed.CopyToday];
function placeOf([kind = 0, copyId]: number[]): [module: ModuleType, panel?: PanelType] | undefined {
  if (!BY_COPY_ID.includes(kind)) return missionPlaces.get(kind);
  return copyPlaces.get(Number(rows.of('t_copy').find(({ code }) => code === copyId)?.type));
}

/** Tasks that come with an activity, at the level from which on players take part. */
const activities = new Map([
  [MissionType.Diary, ActivityType.Diary],
  [MissionType.Target, ActivityType.Target],
]);
/** The level at which a task is offered at the earliest; undefined where time brings it, or another task. */
function offeredAt(type: MissionType, needs: number[][]): number | undefined {
  const activity = rows.of('t_active_template').find((row) => row.type === activities.get(type));
  if (activity) return Number(activity.level);
  // checkpoints ask for no level at first
  return (
    needs.find(([kind]) => kind === Deed.NeedsLevel)?.[1] ?? (needs[0]?.[0] === Deed.NeedsCheckpoint ? 1 : undefined)
  );
}

test('tasks ask for deeds that count', () => {
  // A numeric enum also has its values as keys, so `in` tells whether a kind exists. Both the goal
  // and the requirements of a task are checked.
  const unknown = rows
    .of('t_mission')
    .flatMap(({ id, conditions, requestConditions }) =>
      [...parts(conditions), ...parts(requestConditions)]
        .filter(([kind]) => !(kind! in Deed))
        .map(([kind]) => `${id}: ${kind}`),
    );
  expect(unknown).toEqual([]);
});

test('no task asks for what is still closed', () => {
  const early = rows.of('t_mission').flatMap(({ id, type, text, conditions, requestConditions }) => {
    const level = offeredAt(Number(type), parts(requestConditions));
    // Only the first condition decides where a task leads.
    const [module, panel] = placeOf(parts(conditions)[0] ?? []) ?? [];
    // Tasks without a known level or place are passed over. The module is compared with undefined
    // because 0 may be a valid value.
    if (!level || module === undefined) return [];
    // The enums turn numbers back into the names that t_open uses as keys. Module and panel must
    // both be open, so the later one counts: with 12 and 15, a task offered at level 10 is
    // reported as opening at 15.
    const opens = Math.max(openingOf(ModuleType[module]), panel ? openingOf(PanelType[panel]) : 0);
    return opens > level ? [`${id} ${text}: from level ${level}, opens at ${opens}`] : [];
  });
  expect(early).toEqual([]);
});

/** Texts that tell a condition, and the column of the condition. */
const TOLD: [table: string, text: string, conditions: string][] = [
  ['t_mission', 'text', 'conditions'],
  ['t_open', 'closedText', 'condition'],
  ['t_dress_show', 'condition', 'earned'],
  ['t_grow_up_gift_reward', 'title', 'goal'],
  ['t_active_template_target', 'title', 'condition'],
  ['t_serial_lottery', 'conditionText', 'condition'],
];

// Checks one direction only: each number in the text must occur somewhere in the condition, while
// the condition may hold more. A text with 30 passes for '1#30' and fails for '1#35'; one without
// digits passes. Digits are read in runs, so '1,000' would count as 1 and 0.
test.each(TOLD)('%s: players read the numbers that count', (table, text, conditions) => {
  const asking = rows.of(table).filter((row) => row[conditions]);
  const wrong = asking.filter((row) => {
    const asked = parts(row[conditions]).flat();
    return String(row[text])
      .match(/\d+/g)
      ?.some((told) => !asked.includes(Number(told)));
  });
  expect(wrong.map((row) => row[text])).toEqual([]);
});

test('the preview names the level at which a feature opens', () => {
  const locks = new Map(rows.of('t_open').map(({ id, closedText }) => [id, closedText]));
  // The texts must match to the letter, not just in the level they name.
  const wrong = rows.of('t_feature_preview').filter(({ openId, unlockText }) => locks.get(openId) !== unlockText);
  expect(wrong.map(({ desc }) => desc)).toEqual([]);
});

test('the first tasks of the warships can be taken as soon as their button shows', () => {
  const first = rows
    .of('t_mission')
    .filter(({ type, extend }) => type === MissionType.Warship && extend === CHAPTERS[0]);
  // The set folds equal requirements into one, so the check below holds only if all these tasks
  // share exactly that text. It also fails if no task is found.
  const needs = new Set(first.map(({ requestConditions }) => requestConditions));
  expect([...needs]).toEqual([`${Deed.NeedsCheckpoint}#${SHOWN_FROM - 1}#0`]);
});

/** The worth of one piece in diamonds, from shop prices and from what items can be exchanged for. */
const worth = new Map([
  [110010001, 1],
  [110020001, 1 / 1200],
  [301001, 20],
  [308001, 1],
  [402005, 20],
]);
// Turns offers into a price per piece and keeps the lowest, counting the values above as well: 100
// diamonds for 5 pieces make 20 each, and a later offer of 90 for 5 lowers that to 18. Offers in
// other currencies are left out.
for (const { itemId, currency, listPrice, count } of rows.of('t_shop_sell')) {
  const price = Number(listPrice) / Number(count);
  if (currency === 110010001) worth.set(Number(itemId), Math.min(price, worth.get(Number(itemId)) ?? price));
}
/** Undefined if the worth of a part isn't known. */
const worthOf = (rewards: number[][]): number => rewards.reduce((sum, [id, n]) => sum + worth.get(id!)! * n!, 0);

test('a later goal brings no less than the one before it', () => {
  // Keyed by number, because parts() yields numbers for the mission that a requirement names.
  const missions = new Map(rows.of('t_mission').map((row) => [Number(row.id), row]));
  const less = [...missions.values()].flatMap(({ id, text, type, conditions, requestConditions, rewards }) => {
    // The goal before is the mission that must be done first. The two are compared only if they
    // share the type and the kind of their first condition, since rewards for different deeds
    // needn't rise together.
    const before = missions.get(parts(requestConditions).find(([kind]) => kind === Deed.NeedsMission)?.[1] ?? 0);
    const isSeries = before?.type === type && parts(before?.conditions)[0]?.[0] === parts(conditions)[0]?.[0];
    // missions of the story pay by chapter, not by effort
    return type !== 1 && isSeries && worthOf(parts(rewards)) < worthOf(parts(before?.rewards)) ? [`${id} ${text}`] : [];
  });
  // Keeps only floors with a reward, so the entry before a floor is the previous rewarded one and
  // not necessarily the floor below. Only every tenth floor is compared with it.
  const floors = rows.of('t_copy_tower').filter(({ targetRewards }) => targetRewards);
  for (const [i, { floor, targetRewards }] of floors.entries()) {
    if (Number(floor) % 10 === 0 && worthOf(parts(targetRewards)) < worthOf(parts(floors[i - 1]?.targetRewards)))
      less.push(`tower ${floor}`);
  }
  for (const { id, targets } of rows.of('t_lottery_target')) {
    // The third and fourth numbers of a target are the item and its count. Each chest is measured
    // against its neighbour before it, the first against 0. An item of unknown worth makes the sum
    // NaN, and comparisons with NaN are false, so such a chest isn't reported.
    const chests = parts(targets).map(([, , item, count]) => worthOf([[item!, count!]]));
    if (chests.some((chest, i) => chest < (chests[i - 1] ?? 0))) less.push(`chests ${id}`);
  }
  expect(less).toEqual([]);
});

test('the lesson about robots gives the egg that it speaks of', () => {
  const lesson = rows.of('t_mission').find(({ guideId }) => guideId === 300080);
  // If the lesson is missing, this list is empty and the check below fails. One matching item
  // among the rewards is enough.
  const gains = parts(lesson?.rewards).map(([gain]) => rows.of('t_item').find(({ id }) => id === gain));
  expect(gains).toContainEqual(expect.objectContaining({ type: ItemType.Machine, subtype: 1 }));
});
