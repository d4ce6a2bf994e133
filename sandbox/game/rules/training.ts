/*
 * A player sends places for a lesson's heroes, and the fight starts if the level, the lesson
 * before it and the line-up are right. The lesson's id travels through the fight as its goal and
 * comes back when the fight is settled. The first win marks the lesson as passed and pays its
 * reward.
 */
import { copyTable } from '#core/tables/t_copy';
import { type TrainRow, trainTable } from '#core/tables/t_train';
import { record } from '#net/records';
import { CMD_COMPLETE_TRAIN, SCompleteTrainCopy } from '#protocol/copyresult';
import { CMD_TRAIN_INFO, STrainInfo } from '#protocol/player';
import { CopyType } from '#rules/copies/CopyType';
import { type Family, Refusal, tell } from '../family';
import { type Challenger, foes } from '../fights/battle';
import { enter, settle } from '../fights/copies';
import { earn } from '../goods/letters';
import type { Session } from '../Session';

/** The lesson's own heroes and one of those to choose from, on open places. */
function partyOf(
  { fixedHeroesList: fixed, selectableHeroesList, closedPositionsList: closed }: TrainRow,
  places: Record<number, number>,
): Challenger[] {
  // A hero who is also among the fixed ones doesn't count as the choice.
  const chosen = selectableHeroesList.filter(
    ({ heroId }) => places[heroId] && !fixed.some((each) => each.heroId === heroId),
  );
  // A fixed hero without a place gets 0, which the range check below refuses.
  const party = [...fixed, ...chosen].map((hero) => ({ ...hero, place: places[hero.heroId] ?? 0 }));
  const taken = party.map(({ place }) => place);
  // Comparing the number of keys catches ids that don't belong to the lesson. With two fixed
  // heroes on 4 and 5 and one choice on 1, there are three keys, three heroes and three different
  // places.
  const isRight =
    chosen.length === 1 &&
    Object.keys(places).length === party.length &&
    new Set(taken).size === party.length &&
    taken.every((place) => place >= 1 && place <= 5 && !closed.includes(place));
  if (!isRight) throw new Refusal('BadParameter');
  return party;
}
const infoOf = (session: Session): STrainInfo => record(STrainInfo, { passIds: session.of(training).passed });

/** Lessons that teach how to choose: with the wrong hero they are lost. */
export const training: Family<{ passed: Record<number, number> }> = {
  name: 'training',
  start: () => ({ passed: {} }),
  data: [tell(CMD_TRAIN_INFO, infoOf)],
  calls: {
    'RPC_Role_Proxy.async_trainChallenge': (session, trainId, _arrangeId, places) => {
      const row = trainTable.get(trainId);
      const copy = copyTable.where({ type: CopyType.Training })[0]!;
      const { passed } = session.of(training);
      if (session.player.level < copy.openLevel) throw new Refusal('LevelTooLow', String(copy.openLevel));
      if (!row || (row.prerequisite && !passed[row.prerequisite])) throw new Refusal('BadParameter');
      // The line-up is checked while these arguments are built, so a wrong one is refused before
      // enter is called.
      enter(session, copy.id, {
        own: partyOf(row, places),
        foe: { ...foes(row.copyMonsterId), name: row.name },
        goal: trainId,
        isBare: true,
      });
    },
  },
};

settle(CopyType.Training, CMD_COMPLETE_TRAIN, (session, { won, goal: trainId }: { won: boolean; goal: number }) => {
  const { passed } = session.of(training);
  // False for a defeat as well as for a repeated win, so neither pays.
  const pass = won && !passed[trainId];
  if (pass) {
    passed[trainId] = 1;
    earn(session, 'BagFull', trainTable.get(trainId)!.rewards, true);
    session.push(CMD_TRAIN_INFO, infoOf(session));
  }
  return record(SCompleteTrainCopy, { trainId, pass });
});
