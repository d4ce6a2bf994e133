/*
 * Battles between small line-ups are sent to a test world as one caller, and the pushed messages
 * that come back are checked. The line-ups come from the bench's own cache, so its side data is
 * tested together with the battle. All three tests share one world and one caller, which keeps the
 * latest messages for the checks that follow a battle. The last test feeds such a battle to the
 * chronicle and reads the written log.
 */
import { afterAll, beforeAll, expect, test } from 'vitest';
import type { FightLogic } from '#battle/FightLogic';
import { heroTable } from '#core/tables/t_hero';
import { record } from '#net/records';
import {
  CMD_FIGHT_ACTION_LIST,
  CMD_FIGHT_INFO,
  type SFightAction,
  SFightActionAttack,
  type SFightSide,
  type SMapFightEntity,
} from '#protocol/fight';
import { TPlayerRole } from '#protocol/playerrows';
import { HeroItemData } from '#rules/heroes/HeroItemData';
import type { HeadObject } from '#scene/fighters/HeadObject';
import { type Caller, type TestWorld, testWorld } from '../../../../sandbox/testWorld';
import { Chronicle } from './Chronicle';
import { FightTestCache } from './FightTestCache';
import { FightTestLog } from './FightTestLog';

/**
 * A position in a fighter's first attribute list, whereas LIFE_NOW is compared with the type of an
 * entry in the second list.
 */
const ATTACK = 0;
const LIFE_NOW = 9999;
const CAPTAIN = 10505;
let place: TestWorld;
let anna: Caller;
beforeAll(async () => {
  place = await testWorld();
  anna = place.join('anna');
});
afterAll(() => place.close());

/**
 * The hero must have a row in the hero table, because its star is read from there without a check.
 */
const heroOf = (heroId: number): HeroItemData =>
  new HeroItemData(record(TPlayerRole, { heroId, star: heroTable.get(heroId)!.star, level: 1 }));
/** Line-ups with three heroes against two. */
function lineUps(): FightTestCache {
  // The cells are 2 * i + 2, so the three heroes stand on 2, 4 and 6 and the two on 2 and 4. The
  // captain is therefore found under attr.get(4).
  const bench = new FightTestCache();
  for (const [i, id] of [10101, CAPTAIN, 40508].entries()) bench.addHero(heroOf(id), 2 * i + 2);
  // This flag selects the side that addHero fills; it is set back to true for the first side.
  bench.setUpFromation = false;
  for (const [i, id] of [20508, 30101].entries()) bench.addHero(heroOf(id), 2 * i + 2);
  bench.setUpFromation = true;
  return bench;
}
/**
 * The battle info pushed by the same call stays readable afterwards through
 * anna.last(CMD_FIGHT_INFO).
 */
function fight(bench: FightTestCache): { clock: number }[] {
  const { player1, player2 } = bench.getFightInfo();
  anna.call('RPC_Test_Proxy.async_testFight', player1, player2);
  return anna.last(CMD_FIGHT_ACTION_LIST)!.actions as SFightAction[];
}
/**
 * Dropping cellId at every depth lets two battles that differ in nothing else compare as equal.
 */
const story = (actions: object[]): string =>
  JSON.stringify(actions, (key, value) => (key === 'cellId' ? undefined : value));

test('the same line-ups give the same battle, and one typed number another one', () => {
  const bench = lineUps();
  const before = story(fight(bench));
  expect(story(fight(lineUps()))).toBe(before);
  // The value is changed in place; the first story is already a string, so it keeps the old
  // battle.
  bench.up.attr.get(4)![0][ATTACK]!.value *= 3;
  expect(story(fight(bench))).not.toBe(before);
  const { entities } = (anna.last(CMD_FIGHT_INFO)!.sides as SFightSide[])[0]!;
  // The second hero added is the second entity, and its cell 4 arrives as posIndex 2.
  const captain = (entities as SMapFightEntity[])[1]!;
  expect(captain.totalAttr).toMatchObject({ attack: bench.up.attr.get(4)![0][ATTACK]!.value });
  expect(captain).toMatchObject({ posIndex: 2, level: 1 });
});

test('a typed ship fires, a wounded hero begins wounded, and nobody fights alone', () => {
  const bench = lineUps();
  bench.up.zhanJian = { skillId: 240101, dmg: 50 };
  const life = bench.up.attr.get(2)![1].find(({ type }) => type === LIFE_NOW)!;
  // Entries of baseAttributes carry their code at index 1 and their value at index 2.
  expect(life.value).toBe(heroTable.get(10101)!.baseAttributes.find(([, code]) => code === 0)![2]);
  life.value = 5;
  // Actions other than attacks become 0, so the ship's skill can only be found in an attack.
  const skills = fight(bench).map((action) => (action instanceof SFightActionAttack ? action.skillId : 0));
  expect(skills).toContain(240101);
  const [own] = anna.last(CMD_FIGHT_INFO)!.sides as SFightSide[];
  expect((own!.entities as SMapFightEntity[])[0]!.curLife).toBe(5);
  bench.down.clear();
  const { player1, player2 } = bench.getFightInfo();
  expect(anna.refusal('RPC_Test_Proxy.async_testFight', player1, player2)).toBe(1121);
  // The first side is sent twice here, so neither line-up is empty and the refusal comes from the
  // switched-off commands.
  place.conditions.commands = false;
  expect(anna.refusal('RPC_Test_Proxy.async_testFight', player1, player1)).toBeGreaterThan(0);
  // The world is shared, and the next test has to fight again.
  place.conditions.commands = true;
});

test('the log tells what has happened so far, to each fighter and in its order', () => {
  const actions = fight(lineUps());
  const info = anna.last(CMD_FIGHT_INFO)!;
  const fighters = new Map(
    (info.sides as SFightSide[]).flatMap(({ entities }) =>
      (entities as SMapFightEntity[]).map(({ entityKey, entityShows: { 1: heroId } }) => {
        const fighter = { entityId: entityKey, thero: heroTable.get(heroId!), attr: { heroId } };
        return [entityKey.sign, fighter as unknown as HeadObject] as const;
      }),
    ),
  );
  // Fighters are found by the sign of their key, and getPos hands the cell back as the position.
  const field = { fighter: ({ sign }: { sign: string }) => fighters.get(sign), getPos: (cell: object) => cell };
  const log = new FightTestLog();
  const told = { info, copyId: 10001, actions: actions as SFightAction[], begun: 0 };
  const chronicle = new Chronicle(told, { field } as unknown as FightLogic, log, () => {});
  // Writing up to half of the last clock and then without limit shows that the second call adds to
  // the first.
  const half = actions.at(-1)!.clock / 2;
  chronicle.write(half);
  const first = log.allLogs.length;
  expect(first).toBeGreaterThan(0);
  chronicle.write(Number.POSITIVE_INFINITY);
  expect(log.allLogs.length).toBeGreaterThan(first);
  const text = log.allLogs.join('\n');
  expect(text).toMatch(/^00:00:0\d：.+->使用技能 .+\(id:\d+\)攻击了->.+\(英雄id:\d+、英雄entityId:[\d_]+\)$/m);
  expect(text).toMatch(/->受到 \d+ 伤害，伤害类型：\d+$/m);
  expect(text).toMatch(/->从坐标\(\d,\d\)移动到\(\d,\d\)$/m);
  // A map keeps the order of insertion, so the second fighter is the captain of the first side.
  const [, captain] = [...fighters.values()];
  expect(log.getAtkLog(captain!.entityId)!.every((line) => line.includes(captain!.thero!.name))).toBe(true);
  // The first eight characters are a time padded with zeros, so sorting them as text sorts them by
  // time.
  const times = log.allLogs.map((line) => line.slice(0, 8));
  expect(times).toEqual(times.toSorted());
});
