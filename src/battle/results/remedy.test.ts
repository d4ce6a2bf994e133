/*
 * Checks which line remedy picks for a defeat. The tables are loaded for real, while each test
 * replaces the same four parts of the shared Cache: formation, player, hero and handup. Because
 * remedy stops at the first advice that has something to say, the order of its list is tested
 * along with each piece. Many cases let checkUpLevelRedTip agree, so that the advice to gain
 * levels catches whatever the earlier pieces leave.
 */
import { beforeAll, expect, test } from 'vitest';
import { Cache } from '#core/cache/Cache';
import { CopyType } from '#rules/copies/CopyType';
import { loadTables } from '../../../sandbox/game/loadTables';
import { remedy } from './remedy';

beforeAll(loadTables);

/**
 * These have to be ids from the hero table: careers, races and names are looked up there, so
 * changed rows can change the expected lines.
 */
const [SWORD, BOW, TANK, OTHER_TANK] = [10101, 10510, 10201, 10301];

test.each([
  { front: TANK, behind: SWORD, idle: OTHER_TANK, isNamed: false },
  { front: TANK, behind: SWORD, idle: BOW, isNamed: true },
  { front: SWORD, behind: TANK, idle: OTHER_TANK, isNamed: true },
])('after a defeat an idle hero is named if he may stand where a weaker one does', (heroes) => {
  // The idle hero has 1000. That beats 600 * 1.25 = 750 but not 1200 * 1.25 = 1500, so he can only
  // replace the one who is no tank. What differs between the cases is whether he may stand in that
  // one's cell, 1 or 3.
  const party = new Map([
    [1, { heroId: heroes.front, combat: heroes.front === TANK ? 1200 : 600 }],
    [3, { heroId: heroes.behind, combat: heroes.behind === TANK ? 1200 : 600 }],
  ]);
  Object.assign(Cache, {
    formation: { getMainRoles: () => party, getFormation: () => party, getRoles: () => [...party.values()] },
    player: { getTopNRoles: () => [{ heroId: heroes.idle, combat: 1000 }] },
    hero: { checkUpLevelRedTip: () => true },
    handup: { failedTimes: 2 },
  });
  // This kind of battle isn't among those where empty places are named, so the advice about a
  // stronger hero comes first. When it is silent, the one about levels answers.
  expect(remedy(CopyType.RaceTemple).includes('还在待命')).toBe(heroes.isNamed);
});

// In the first case the other tank waits at the head of the list, yet the hero behind him is
// named, because whoever can join without others moving is preferred. Alone, as in the second
// case, the tank is named after all. In the last case the waiting hero is of a kind that already
// fights, so nobody is left to name.
test.each([
  { fighting: [TANK, SWORD, BOW], waiting: [OTHER_TANK, 50301], says: /还有空位，让赤爪也上场/ },
  { fighting: [TANK, SWORD, BOW], waiting: [OTHER_TANK], says: /还有空位，让雷虎也上场/ },
  { fighting: [TANK, OTHER_TANK, BOW], waiting: [50201, 50301], says: /还有空位，让赤爪也上场/ },
  { fighting: [TANK, SWORD, BOW], waiting: [SWORD], says: /先升几级/ },
])('after a defeat with empty places a hero is named who can take one: $waiting', ({ fighting, waiting, says }) => {
  // Equal power keeps the advice about stronger heroes silent, since 500 isn't more than 500 *
  // 1.25.
  const [party, idle] = [fighting, waiting].map((ids) => ids.map((heroId) => ({ heroId, combat: 500 })));
  // Cells count from 1, not from 0.
  const placed = new Map(party!.map((role, i) => [i + 1, role]));
  Object.assign(Cache, {
    formation: { getMainRoles: () => placed, getFormation: () => placed, getRoles: () => party },
    player: { getTopNRoles: (count: number) => [...party!, ...idle!].slice(0, count), getRolesByPhyle: () => [] },
    hero: { checkUpLevelRedTip: () => 1 },
    handup: { failedTimes: 0 },
  });
  expect(remedy(CopyType.MainLine)).toMatch(says);
});

test('a place that is only empty in the line-up of the tower is named after a defeat there', () => {
  const [all, left] = [
    [TANK, SWORD, BOW, 10501, 50301],
    [TANK, SWORD, BOW, 10501],
  ].map((ids) => new Map(ids.map((heroId, i) => [i + 1, { heroId, combat: 500 }])));
  Object.assign(Cache, {
    formation: {
      getMainRoles: () => all,
      // Only the tower's line-up lacks the fifth hero. Looking at the main party alone would find
      // no one waiting.
      getFormation: (copyType: number) => (copyType === CopyType.TrialTower ? left : all),
      getRoles: () => [...left!.values()],
    },
    player: { getTopNRoles: () => [...all!.values()], getRolesByPhyle: () => [] },
    hero: { checkUpLevelRedTip: () => 1 },
    handup: { failedTimes: 0 },
  });
  expect(remedy(CopyType.TrialTower)).toContain('还有空位，让赤爪也上场');
  // In the campaign all five heroes already stand in the line-up, so the advice moves on to
  // levels.
  expect(remedy(CopyType.MainLine)).toContain('先升几级');
});

// The length of a quick battle comes from the real constants. One must bring less than the 150
// minutes needed for a level and two at least that much, so the cases hold for a length from 75 to
// below 150 minutes.
test.each([
  { gathered: 180, free: 1, says: '挂机收益已经备好' },
  { gathered: 5, free: 2, says: '免费的快速作战' },
  { gathered: 5, free: 1, says: '攒些挂机收益' },
])(
  'after $gathered minutes of marching, with $free quick battles left, the advice is what brings the most',
  ({ gathered, free, says }) => {
    // The single fighter is an empty object, enough for checks that are all faked. failedTimes is
    // left out: undefined % 2 is NaN, never 1, so the advice about a missing tank is skipped.
    Object.assign(Cache, {
      formation: { getMainRoles: () => new Map(), getFormation: () => new Map(), getRoles: () => [{}] },
      player: { getTopNRoles: () => [] },
      hero: {
        checkStarRedTip: () => 0,
        checkUpLevelRedTip: () => 0,
        checkEquipRedTip: () => 0,
        checkUpStageRedTip: () => 0,
        canLevelWith: (_: unknown, minutes: number) => minutes >= 150,
      },
      handup: {
        handupTime: gathered * 60,
        freeQuickHandupCount: 2,
        quickChallegeCout: 2 - free,
        // Income is passed on as minutes here, so that canLevelWith can compare it with 150
        // directly.
        incomeOf: (seconds: number) => seconds / 60,
      },
    });
    expect(remedy(CopyType.MainLine)).toContain(says);
  },
);

test('where other heroes fight than in the campaign, theirs is the advice', () => {
  const [main, other] = [{ roleId: 1 }, { roleId: 2 }];
  Object.assign(Cache, {
    formation: {
      // The campaign has no roles of its own in getRoles, so remedy falls back to this party.
      getMainRoles: () => new Map([[1, main]]),
      getFormation: () => new Map(),
      getRoles: (copyType: number) => (copyType === CopyType.Daily ? [other] : []),
    },
    player: { getTopNRoles: () => [] },
    hero: {
      checkStarRedTip: () => 0,
      checkUpLevelRedTip: () => 0,
      checkEquipRedTip: () => 0,
      // Compares the object itself, so remedy has to hand over the cached role and not a copy.
      checkUpStageRedTip: (role: unknown) => Number(role === main),
      canLevelWith: () => false,
    },
    handup: { failedTimes: 0, handupTime: 0, freeQuickHandupCount: 0, quickChallegeCout: 0, incomeOf: () => 0 },
  });
  expect(remedy(CopyType.MainLine)).toContain('进阶');
  expect(remedy(CopyType.Daily)).not.toContain('进阶');
});

// Only the first case meets every condition. Level 1 is below 60 * 0.9 = 54, 6 stars are fewer
// than 7, and against the last foes the newcomer's edge grows by less than 3.
test.each([
  { star: 7, level: 60, foes: [4, 4, 4, 4, 3], says: /换下烬川，让更适合这里的凌雀/ },
  { star: 7, level: 1, foes: [4, 4, 4, 4, 3], says: /先升几级/ },
  { star: 6, level: 60, foes: [4, 4, 4, 4, 3], says: /先升几级/ },
  { star: 7, level: 60, foes: [2, 2, 3, 3, 3], says: /先升几级/ },
])('against races $foes a waiting hero of $star stars and level $level: $says', ({ star, level, foes, says }) => {
  const [fighter, waiting] = [
    { heroId: 50504, star: 7, level: 60, combat: 9 },
    { heroId: 10501, star, level, combat: 8 },
  ];
  const party = new Map([[1, fighter]]);
  // getTopNRoles leaves the waiting hero out, so neither an empty place nor greater power can name
  // him before his race does.
  Object.assign(Cache, {
    formation: { getMainRoles: () => party, getFormation: () => party, getRoles: () => [fighter] },
    player: { getTopNRoles: () => [fighter], getRolesByPhyle: () => [fighter, waiting] },
    hero: { checkUpLevelRedTip: () => 1 },
    handup: { failedTimes: 0 },
  });
  expect(remedy(CopyType.MainLine, foes)).toMatch(says);
});

// The advice about places stands in the list twice: before levels if all fighters have reached 60,
// and after them for everybody. So at 59 spare experience wins, while at 60 the place does.
// Without a tank in front, or with the shooter already behind, both entries stay silent.
test.each([
  { beside: BOW, behind: SWORD, level: 59, levels: 0, says: /让小七站到前排，橘晴退到后排/ },
  { beside: BOW, behind: SWORD, level: 59, levels: 1, says: /先升几级/ },
  { beside: BOW, behind: SWORD, level: 60, levels: 1, says: /让小七站到前排，橘晴退到后排/ },
  { first: BOW, beside: BOW, behind: SWORD, level: 60, levels: 1, says: /先升几级/ },
  { beside: SWORD, behind: BOW, level: 60, levels: 1, says: /先升几级/ },
  { beside: SWORD, behind: BOW, level: 60, levels: 0, says: /换换站位/ },
])('a fighter belongs beside the tank, which grown heroes hear before levels: $beside there, $level', (heroes) => {
  // The heroes take cells 1, 2 and 3. The first two are the front row, so the third stands behind.
  const party = new Map(
    [heroes.first ?? TANK, heroes.beside, heroes.behind].map((heroId, i) => [i + 1, { heroId, level: heroes.level }]),
  );
  Object.assign(Cache, {
    formation: { getMainRoles: () => party, getFormation: () => party, getRoles: () => [...party.values()] },
    player: { getTopNRoles: () => [], getRolesByPhyle: () => [] },
    hero: {
      checkStarRedTip: () => 0,
      checkUpLevelRedTip: () => heroes.levels,
      checkEquipRedTip: () => 0,
      checkUpStageRedTip: () => 0,
      canLevelWith: () => false,
    },
    handup: { handupTime: 0, freeQuickHandupCount: 0, quickChallegeCout: 0, incomeOf: () => 0 },
  });
  expect(remedy(CopyType.MainLine)).toMatch(heroes.says);
});

// A new star comes last in the list, so it is named only when levels, equipment, stages and income
// have nothing to offer.
test.each([
  { levels: 0, says: /马三顿的升星材料已经齐了/ },
  { levels: 1, says: /先升几级/ },
])('a hero who can gain a star is named when nothing is left that costs no heroes: $says', ({ levels, says }) => {
  const party = new Map([SWORD, TANK].map((heroId, i) => [i + 1, { heroId }]));
  Object.assign(Cache, {
    formation: { getMainRoles: () => party, getFormation: () => party, getRoles: () => [...party.values()] },
    player: { getTopNRoles: () => [], getRolesByPhyle: () => [] },
    hero: {
      checkStarRedTip: ({ heroId }: { heroId: number }) => Number(heroId === TANK),
      checkUpLevelRedTip: () => levels,
      checkEquipRedTip: () => 0,
      checkUpStageRedTip: () => 0,
      canLevelWith: () => false,
    },
    handup: { handupTime: 0, freeQuickHandupCount: 0, quickChallegeCout: 0, incomeOf: () => 0 },
  });
  expect(remedy(CopyType.MainLine)).toMatch(says);
});

// The weakest star among the fighters is 9, so a tank needs at least 9 - 1 = 8. He is named after
// an odd number of defeats only, and not at all if a tank has already fought.
test.each([
  { party: [SWORD, BOW], star: 8, failedTimes: 1, says: /没有坦克，培养马三顿/ },
  { party: [SWORD, BOW], star: 8, failedTimes: 2, says: /先升几级/ },
  { party: [SWORD, BOW], star: 7, failedTimes: 1, says: /先升几级/ },
  { party: [SWORD, OTHER_TANK], star: 9, failedTimes: 1, says: /先升几级/ },
])('a party without a tank reads who could be one, every other time: $says', ({ party, star, failedTimes, says }) => {
  const roles = party.map((heroId) => ({ heroId, star: 9, level: 90 }));
  const placed = new Map(roles.map((role, i) => [i + 1, role]));
  Object.assign(Cache, {
    formation: { getMainRoles: () => placed, getFormation: () => placed, getRoles: () => roles },
    player: { getTopNRoles: () => [], getRolesByPhyle: () => [...roles, { heroId: TANK, star, level: 1 }] },
    hero: { checkUpLevelRedTip: () => 1 },
    handup: { failedTimes },
  });
  expect(remedy(CopyType.MainLine)).toMatch(says);
});
