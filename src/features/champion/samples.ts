/*
 * Builds sample data for four windows of the champion cups, checked against `Samples`. The three
 * guess windows share one made-up match, while the versus window takes its teams from the
 * formation cache it is handed and sets each team against itself.
 */
import { FormationTeamInfo } from '#rules/formation/FormationTeamInfo';
import type { HeroItemData } from '#rules/heroes/HeroItemData';
import type { Samples } from '#ui/samples';
import type { Contestant, Guess } from './CupProxy';

const fighter = (id: number, name: string): Contestant =>
  ({ publicPlayer: { name, entityId: { sign: `1_1_1_${id}` } } }) as unknown as Contestant;
const bet = () => {
  const [fInfo, sInfo] = [fighter(1, '云海听风'), fighter(2, '星河旅人')] as const;
  // The odds are keyed by the sign that `fighter` builds, so ids 1 and 2 have to match `1_1_1_1`
  // and `1_1_1_2`.
  const sGuess: Guess = { fInfo, sInfo, stauts: 0, videoId: 0, odds: { '1_1_1_1': 52_000, '1_1_1_2': 68_000 } };
  return { sGuess, playerInfo: fInfo };
};

export default {
  ChampionGuessWindow: bet,
  WeekChampionGuessWindow: bet,
  PeakChampionGuessWindow: bet,
  PeakChampionVSDetailWindow({ Cache }) {
    const teams = Cache.formation.teamsOf(25).map((heroes, i) =>
      Object.assign(new FormationTeamInfo(i + 1), {
        heroItemDatas: new Map([...heroes].map(([cell, role]) => [cell, { role } as HeroItemData])),
        machineSkillInfos: [],
        machineLevel: 12,
      }),
    );
    return { pairs: teams.map((team) => ({ left: team, right: team })) };
  },
} satisfies Samples;
