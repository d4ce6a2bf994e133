/*
 * Builds made-up data with which battle screens can be opened without a battle. `side` makes the
 * statistics of one team, and both teams are shared by the samples that show damage. `outcome` and
 * `result` wrap them in two different shapes: the first keys the sides by 1 and 2, the second
 * passes them as a list along with details of the best fighter. The exported functions, one per
 * view, return what that view is opened with.
 */
import type { SForceStatistics } from '#protocol/copyresult';
import { CopyType } from '#rules/copies/CopyType';
import type { Samples } from '#ui/samples';
import type { ResultData } from './results/FightResultInfo';

/**
 * Damage deliberately isn't sorted: the five places give 9200, 268400, 95600, 354800 and 182000,
 * so the bars differ clearly. Just the fifth hero has healed.
 */
const side = (name: string, heroes: number[]): SForceStatistics =>
  ({
    name,
    statistics: heroes.map((heroId, i) => ({
      heroId,
      level: 58 - i,
      star: 6,
      hurtStatistics: 86_400 * ((i * 3) % 5) + 9200,
      cureStatistics: i === 4 ? 120_500 : 0,
    })),
  }) as unknown as SForceStatistics;
const sides = [
  side('云海听风', [10502, 10505, 10510, 30510, 40508]),
  side('星河旅人', [20501, 30501, 20508, 40501, 50507]),
];
const reward = { 110010001: 60, 110030001: 12_800, 110020001: 6400, 304201: 20 };
const outcome = (copyCode: number, failed: boolean): object => ({
  result: { copyCode, failed, reward, forceStatistics: { 1: sides[0], 2: sides[1] } },
});
/** As a result stands in the windows of single families. */
const result = (isSuccess: boolean, more: object = {}): ResultData =>
  ({
    result: {
      isSuccess,
      rewards: [],
      forceStatistics: sides,
      mvpHeroId: 10505,
      mvpName: '陆远',
      mvpDamage: 354_800,
      mvpDamagePercent: 0.46,
      roleLevel: 58,
      roleExp: 620,
      roleExpMax: 1000,
      fightTime: 42,
      ...more,
    },
  }) as unknown as ResultData;

export default {
  CopyBossTipsView: ({ ConfigMgr }) => ConfigMgr.getAllConfig('t_checkpoint_boss')[0] as never,
  CopyHeroOpenView: () => ({ heroId: 10505, star: 5 }),
  FightResult: () => outcome(201, false),
  DamageAndCure: () => sides,
  FightResultPkWindow: () => result(true),
  FightResultChampionWindow: () => {
    const race = { round: 7, info: { publicPlayer: { name: '星河旅人', dressShows: { 1: 110505 } } } };
    // These fields are spread last in `result`, so the empty name and the empty list replace its
    // defaults.
    return result(true, { copyType: CopyType.Champion, extData: race, mvpName: '', forceStatistics: [] });
  },
  FightResultSpiritGodTempleWindow: () =>
    result(false, { copyCode: 1901, sCompleteCopy: { copyCode: 1901, layer: 12, failed: true } }),
  FightResultTrialtowerWindow: () => result(true, { sCompleteCopy: {} }),
  TranscendencyFightResultWindow: () =>
    ({ failed: false, matchType: 1, experience: 25, integral: 18, rewards: reward }) as never,
} satisfies Samples;
