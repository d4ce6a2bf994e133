/**
 * The growth curve: how fast players, heroes and foes become stronger, and what a minute of the voyage brings. Change a
 * number here and every table that follows the curve changes with it. The rows of those tables name only what is their
 * own, such as the foes of a line-up, and `at`: the checkpoint of the campaign that the fight is as hard as. `tough` says
 * by how much a line-up fights better than its power tells.
 */
import type { Rows } from '../../tools/tables/Rows';
import type { RowData } from '../../tools/tables/schema';

const COINS = 110030001;
const HERO_EXPERIENCE = 110020001;
const EXPERIENCE = 120010001;
const ENERGY = 110060001;

/** Combat power of a point of each attribute. */
const POWER = { life: 0.2, attack: 3.6, defence: 3.6 };
/** What a hero gains a level, before the star multiplies it. */
const LEVEL_GAIN = { life: 60, attack: 6, defence: 3 };
/** By how much each star multiplies the gains of levels, in ten-thousandths. */
const STAR_GROWTH = [
  7000, 7600, 8300, 9100, 10000, 11500, 12500, 13500, 14500, 16000, 17500, 19000, 20500, 22000, 24000,
];
/** How the careers change these values: melee, ranged, tank, healer. */
const LEAN: Record<number, typeof LEVEL_GAIN> = {
  1: { attack: 1.12, life: 1, defence: 1 },
  2: { attack: 1.28, life: 0.85, defence: 0.78 },
  4: { attack: 0.78, life: 1.45, defence: 1.6 },
  8: { attack: 1, life: 1, defence: 0.95 },
};
const TOP_HERO_LEVEL = 300;
/** Power of a foe of level 1. */
const FOE_POWER = 620;

/**
 * Experience for the next level of the player. Each level opens the next bosses of the campaign, and from the third week
 * on it takes little more than a day: so hardly a day passes without one, up to the last.
 */
const playerExperience = (level: number): number =>
  floor(level < LATER[0]![0] ? 26 * level ** 2.5 : between(LATER, level), 10);
const LATER: Point[] = [
  [37, 216500],
  [50, 230000],
  [65, 275000],
  [75, 400000],
  [150, 600000],
];
/** Experience for a hero's next level; the same number of coins is needed. */
const heroExperience = (level: number): number => floor(100 + 10 * level ** 2.1, 10);
/**
 * The player's level that a checkpoint needs: some below the usual one. Whoever has more luck with heroes than others comes
 * to bosses who can beat him before a level stops him. Where it rises, servers give players who are past it already the
 * missing levels.
 */
const levelFor = (at: number): number => Math.floor(between(LEVELS, at));
const LEVELS: Point[] = [
  [1, 1],
  [17, 5],
  [24, 10],
  [45, 16.7],
  [52, 19],
  [60, 20],
  [70, 20.95],
  [81, 25],
  [89, 26],
  [110, 29],
  [125, 30.8],
  [140, 35],
  [180, 46],
  [240, 77],
  [301, 119.7],
];
/** Combat power of the boss's line-up. */
const enemyPower = (at: number): number => floor(between(ENEMY_POWER, at), 10);
/**
 * The power that heroes with their equipment reach at the planned speed. Everything else that strengthens a party comes
 * on top.
 */
const ENEMY_POWER: Point[] = [
  [1, 1000],
  [4, 1400],
  [6, 1720],
  [7, 2410],
  [8, 3000],
  [12, 4700],
  [18, 8800],
  [24, 12300],
  [40, 18500],
  [55, 23800],
  [63, 28300],
  [81, 39000],
  [100, 50500],
  [123, 62000],
  [130, 75000],
  [144, 100000],
  [171, 131000],
  [212, 186000],
  [268, 228000],
  [301, 240000],
];
/**
 * Grows more slowly than the other yields: so levels depend on the days played, and hold back players who are ahead.
 */
const EXPERIENCE_YIELD: Point[] = [
  [1, 5],
  [24, 17],
  [45, 25],
  [81, 39],
  [123, 55],
  [165, 71],
  [212, 105],
  [301, 150],
];
/** What a minute of idling brings. */
const idleYield = (checkpoint: number): Record<number, number> => ({
  [COINS]: 60 + 6 * checkpoint,
  [HERO_EXPERIENCE]: 30 + 4 * checkpoint,
  [EXPERIENCE]: Math.floor(between(EXPERIENCE_YIELD, checkpoint)),
  [ENERGY]: 5 + Math.floor(checkpoint / 30),
});

/**
 * Combat power of the campaign's bosses from the sixth day on, and of the team expedition's foes. Other modes strengthen a
 * party, too: it would win against all foes of its place, and only the level would hold it back.
 */
const BOSS_POWER: Point[] = [
  [82, 41000],
  [90, 55100],
  [100, 63200],
  [112, 70700],
  [125, 87300],
  [140, 105700],
  [160, 136500],
  [180, 166000],
  [196, 195000],
  [212, 226500],
  [233, 273500],
  [241, 292000],
  [250, 336000],
  [257, 373000],
  [267, 410000],
  [280, 428000],
  [300, 446000],
];
/**
 * Two bosses of five, with the great ones among them, ask for a good line-up; the others are won on the way. So whoever is
 * held by bosses loses to those two at first. If all were alike, he would lose to nearly every one.
 */
const [HARD, EASY] = [1.03, 0.88];
const isHard = (at: number): boolean => at % 5 === 0 || at % 5 === 3;
/** The campaign's line-ups by their first digits, and those of the team expedition, whose floors grow evenly. */
const [CAMPAIGN, EXPEDITION] = [101, 2501];
function bossPower(at: number, kind: number): number {
  if (at < BOSS_POWER[0]![0]) return enemyPower(at);
  return between(BOSS_POWER, at) * (kind === EXPEDITION ? 1 : isHard(at) ? HARD : EASY);
}

/** The number of foes in a line-up: fewer at first, when the player has few heroes. */
const teamSize = (at: number): number => (at < 5 ? 2 : at < 8 ? 3 : at < 11 ? 4 : 5);
const FOE_STARS: Point[] = [
  [1, 1],
  [20, 3],
  [50, 5],
  [90, 8],
  [120, 11],
  [220, 15],
];
const foeStar = (at: number): number => Math.round(between(FOE_STARS, at));
/**
 * The level at which a foe has its share of such a line-up's power, with the stage for this level. Some line-ups work so
 * well together that they fight like stronger ones: they get lower levels.
 */
function foeLevel(at: number, power: number): number {
  const share = power / teamSize(at);
  const levelAt = (stage: number) => 1 + (share / stageGain(stage) - FOE_POWER) / gainOf(at);
  const stage = [30, 40, 60, 80, 100].findIndex((most, stage) => levelAt(stage) <= most);
  return clamp(Math.round(levelAt(stage < 0 ? TOP_STAGE : stage)), 1, TOP_HERO_LEVEL);
}
const TOP_STAGE = 5;
const stageGain = (stage: number): number => 1 + 0.08 * stage;
/** What a level brings a foe of that place. */
const gainOf = (at: number): number => (powerOf(LEVEL_GAIN) * STAR_GROWTH[foeStar(at) - 1]!) / 10000;
/** By how many percent a line-up must be stronger than foes of the highest level. */
function beyondTop(at: number, power: number): number {
  const top = stageGain(TOP_STAGE) * (FOE_POWER + gainOf(at) * (TOP_HERO_LEVEL - 1)) * teamSize(at);
  return Math.max(0, Math.round((power / top - 1) * 100));
}

/** The columns that follow the curve, by table. Values that a row gives itself are kept. */
export const growth: Record<string, (row: RowData, rows: Rows) => RowData> = {
  t_level: ({ level }) => ({ exp: playerExperience(Number(level)) }),

  t_hero_level(row) {
    const level = Number(row.level);
    const cost = heroExperience(level);
    return {
      cost: level < TOP_HERO_LEVEL ? items({ [COINS]: tidy(cost), [HERO_EXPERIENCE]: tidy(cost) }) : '',
      attack: LEVEL_GAIN.attack * (level - 1),
      life: LEVEL_GAIN.life * (level - 1),
      defence: LEVEL_GAIN.defence * (level - 1),
      attackSpeed: Math.floor((level - 1) / 10),
    };
  },
  t_hero_star({ heroId, star }, rows) {
    const lean = LEAN[Number(rows.get('t_hero', heroId).career)]!;
    const grown = STAR_GROWTH[Number(star) - 1]!;
    return {
      attackGrowth: Math.floor(grown * lean.attack),
      lifeGrowth: Math.floor(grown * lean.life),
      defenceGrowth: Math.floor(grown * lean.defence),
    };
  },
  /** The hero with usual values for each star, at the highest level: the captain. */
  t_mech_template({ star }, rows) {
    const captain = rows.get('t_hero', 10505);
    const level = rows.get('t_hero_level', rows.get('t_hero_level_limit', star).level);
    const growth = rows.get('t_hero_star', Number(captain.id) * 100 + Number(star), 'id');
    const base = captain.baseAttributes as number[][];
    return {
      attributes: ['life', 'attack', 'defence', 'attackSpeed'].map((name, code) => [
        0,
        code,
        base[code]![2]! + Math.floor((Number(level[name]) * Number(growth[`${name}Growth`])) / 10000),
      ]),
    };
  },

  t_checkpoint: ({ id }) => ({ level: levelFor(Number(id)) }),
  t_drop({ idle, minutes, of }) {
    if (!idle) return {};
    const amounts = idleYield(Number(idle));
    return { rewards: of ? `${of}#${round2(amounts[Number(of)]! * Number(minutes))}` : items(amounts) };
  },
  t_copy_monster({ id, at, foes, heroes, leader, level, tough }) {
    const hardness = Number(at);
    const star = foeStar(hardness);
    const kind = Math.floor(Number(id) / 1000);
    const isBoss = kind === CAMPAIGN || kind === EXPEDITION;
    const power = (isBoss ? bossPower(hardness, kind) : enemyPower(hardness)) / Number(tough ?? 1);
    const strength = Number(level ?? foeLevel(hardness, power));
    const team = String(heroes ?? foes).split('&');
    const monsters = heroes
      ? team.map((id, place) => [id, clamp(star, 4, isBoss ? 15 : 10), strength, place + 1])
      : team.map((id, place) => [id, Math.min(15, star + (place === 0 && leader ? 1 : 0)), strength]);
    const more = isBoss ? beyondTop(hardness, power) : 0;
    return { monsters: monsters.map((foe) => foe.join('#')).join('&'), ...(more && { more }) };
  },

  t_copy_daily(row, rows) {
    const at = hardness(row, rows);
    return { redCombat: enemyPower(at), levelText: `建议等级${levelFor(at)}` };
  },
  t_copy_tower: (row, rows) => ({ combat: enemyPower(hardness(row, rows)) }),
  t_copy_element_palace: (row, rows) => ({ combat: enemyPower(hardness(row, rows)) }),
  t_copy_tian_jie: (row, rows) => ({ combat: enemyPower(hardness(row, rows)) }),
  t_copy_valhalla(row, rows) {
    const combat = enemyPower(hardness(row, rows));
    return { combat, bossHp: round2(combat * 12) };
  },
  t_copy_magic_field: (row, rows) => ({ maxBlood: round2(enemyPower(hardness(row, rows)) * 900) }),
};

const hardness = (row: RowData, rows: Rows): number => Number(rows.get('t_copy_monster', row.copyMonsterId).at);
const items = (amounts: Record<number, number>): string =>
  [COINS, HERO_EXPERIENCE, EXPERIENCE, ENERGY].flatMap((id) => (amounts[id] ? `${id}#${amounts[id]}` : [])).join('&');
const powerOf = ({ life, attack, defence }: typeof LEVEL_GAIN): number =>
  Math.floor(life * POWER.life + attack * POWER.attack + defence * POWER.defence);

type Point = [at: number, value: number];
/** The value at a position on a line through these points. */
function between(points: Point[], at: number): number {
  const next = points.findIndex(([place]) => at <= place);
  if (next < 0) return points.at(-1)![1];
  if (next === 0) return points[0]![1];
  const [[from, low], [to, high]] = [points[next - 1]!, points[next]!];
  return low + ((high - low) * (at - from)) / (to - from);
}
const clamp = (value: number, least: number, most: number): number => Math.min(most, Math.max(least, value));
const floor = (value: number, step: number): number => Math.floor(value / step) * step;
/** Rounds costs to a number that looks like a price. */
const tidy = (value: number): number => {
  const step = value < 1000 ? 10 : value < 10000 ? 100 : 1000;
  return Math.round(value / step) * step;
};
/** Rounds to two leading digits. */
const round2 = (value: number): number => (value < 100 ? value : Number(value.toPrecision(2)));
