/*
 * Closes a ranked season and sells its pass. payGrades sends each player who has fought the reward
 * of the grade, and crown fixes ranks and legends from one ranking. legendsOf later reads the list
 * that crown stored, or ranks live if there is none yet. The sale is registered when the module is
 * loaded.
 */
import { dressShowTable } from '#core/tables/t_dress_show';
import { rechargeRewardTable } from '#core/tables/t_recharge_reward';
import { rechargeXuebaTable } from '#core/tables/t_recharge_xueba';
import type { SGradeMatchShow } from '#protocol/gradematch';
import { readRewards } from '#rules/items/rewardText';
import { KING_PROOF } from '#rules/ranks/gradeMatch';
import { PayType } from '#rules/recharge/PayType';
import { Refusal } from '../../family';
import { earn, send } from '../../goods/letters';
import { sell } from '../../goods/purchases';
import { isNeighbour } from '../../people/neighbours';
import { isStranger } from '../../people/strangers';
import type { Session } from '../../Session';
import type { World } from '../../World';
import { ranking, showOf, showRecord, tellInfo } from './standings';
import { constants, LEGENDS, newSeason, numberOf, rowOf, season, state } from './state';

export function payGrades(world: World, server: number): void {
  for (const session of world.everyone(server)) {
    // An empty season stands in for neighbours; its 0 fights keep them from getting a letter.
    const { grade, fights } = isNeighbour(session) ? newSeason() : season(session);
    if (fights[0] + fights[1]) send(session, 'GradeReward', rowOf(grade)!.reward, rowOf(grade)!.name);
  }
}
export function crown(world: World, server: number): void {
  const places = ranking(world, server);
  // Goes through the whole ranking, not just the legends, and stores each player's place in the
  // season itself. Players without a place in the ranking are not touched.
  for (const [i, { person }] of places.entries()) {
    const { entityId } = person.card;
    if (!isStranger(entityId)) season(world.session(entityId.id)).rank = i + 1;
  }
  const best = places.slice(0, LEGENDS);
  world.shared(state, server).legends[numberOf(world, server)] = best.map(({ person }) => showOf(person));
  const titles = readRewards(constants('GradeMatch2').map);
  for (const [i, { person }] of best.entries()) {
    if (isStranger(person.who)) continue;
    // A place without a title still gets its letter, with an empty reward text.
    const title = dressShowTable.get(titles[i]?.count ?? 0)?.itemId;
    send(world.session(person.who.id), 'GradeLegend', title ? `${title}#1` : '', i + 1);
  }
}
export function legendsOf(session: Session, number: number): Record<number, SGradeMatchShow> {
  const { world, player } = session;
  const current = numberOf(world, player.server);
  const { legends } = session.shared(state);
  // The stored list comes first, so a crowned season no longer moves with later points.
  const shown =
    legends[number] ??
    (number >= current
      ? ranking(world, player.server)
          .slice(0, LEGENDS)
          .map(({ person }) => showOf(person))
      : []);
  return Object.fromEntries(shown.map((each, i) => [i + 1, showRecord(world, each)]));
}

const proofRow = () => rechargeXuebaTable.get(KING_PROOF)!;
sell(
  PayType.KingProof,
  (session) => {
    if (season(session).hasPass) throw new Refusal('TimesUsedUp');
    return rechargeRewardTable.get(proofRow().rechargeId);
  },
  (session) => {
    // Kept in the season, so the check above refuses a second purchase only until the next season
    // begins.
    season(session).hasPass = true;
    earn(session, 'BagFull', proofRow().rewards);
    tellInfo(session);
  },
);
