/*
 * Counts heroes that reach the fifth star during a run and gives rewards at certain counts. The
 * count and the ids already taken live in the record behind gathered, so the family itself stores
 * nothing. Raising a hero or claiming changes that record and then sends the page again; what was
 * earned but not taken is mailed by the last callback of during.
 */
import { activeGiftTable } from '#core/tables/t_active_gift';
import { record } from '#net/records';
import { CMD_ACTIVE_HEROS_GATHER_AWARD, SHerosGatherAward } from '#protocol/festival';
import { ActivityType } from '#rules/activities/ActivityType';
import { type Family, Refusal } from '../../family';
import { claim, during, findRun, page, runOfType } from '../../goods/activities';
import { sendLeft } from '../../goods/letters';

const STARS = 5;
/** These gifts are filed under the type. */
const gifts = () => activeGiftTable.where({ activeId: ActivityType.HeroGathering });

const gathered = during<{ heroes: number; got: number[] }>(
  'herogather',
  ActivityType.HeroGathering,
  () => ({ heroes: 0, got: [] }),
  (session, { heroes, got }) => {
    // With 4 heroes and the gift for 2 taken, a gift for 3 is mailed and one for 5 is not.
    const left = gifts().filter(({ id, heroesNeeded }) => heroesNeeded <= heroes && !got.includes(id));
    sendLeft(
      session,
      'ActivityLeft',
      left.map(({ rewards }) => rewards),
      '英雄集结',
    );
  },
);
const { tellOf, page: told } = page(ActivityType.HeroGathering, CMD_ACTIVE_HEROS_GATHER_AWARD, (session) => {
  const { heroes, got } = gathered(session);
  return record(SHerosGatherAward, { heroNumber: heroes, gift_Infos: Object.fromEntries(got.map((id) => [id, true])) });
});

/** Rewards for the five-star heroes that came while it runs. */
export const herogather: Family<object> = {
  name: 'herogather',
  start: () => ({}),
  ...told,
  heroRaised(session, { star }) {
    // counted once, when it reaches the fifth star
    if (star !== STARS || !findRun(session, ActivityType.HeroGathering)) return;
    gathered(session).heroes++;
    tellOf(session);
  },
  calls: {
    'RPC_Active_Proxy.async_herosGatherExchange': (session, _activeId, id) => {
      runOfType(session, ActivityType.HeroGathering);
      const row = gifts().find((each) => each.id === id);
      if (!row) throw new Refusal('RowMissing');
      // got is handed over as the live list: claim checks it for repeats and adds the id to it.
      const { heroes, got } = gathered(session);
      claim(session, got, id, heroes >= row.heroesNeeded, row.rewards);
      tellOf(session);
    },
  },
};
