/*
 * Runs a lottery in which the player first wishes for a hero and then draws from the pool of the
 * running activity. The wish and the count towards its guarantee are kept in the family state,
 * while the free draw and the diamond draws are counted per day. A summon checks the wish, takes
 * the payment, draws one entry after another, hands over the rewards and sends the page anew. The
 * order matters, because drawing reads the guarantee of the wished hero and can't work without a
 * wish.
 */
import { activeTemplateTable } from '#core/tables/t_active_template';
import { type MagicSummonPoolRow, magicSummonPoolTable } from '#core/tables/t_magic_summon_pool';
import { magicSummonPoolItemTable } from '#core/tables/t_magic_summon_pool_item';
import { type Command, record } from '#net/records';
import { CMD_MAGIC_SUMMON } from '#protocol/festival';
import { CMD_MAGIC_SUMMON_DATA, SMagicSummonData } from '#protocol/summon';
import { SInts } from '#protocol/value';
import { ActivityType } from '#rules/activities/ActivityType';
import { readRewards } from '#rules/items/rewardText';
import { Deed } from '#rules/missions/Deed';
import { MoneyId } from '#rules/player/MoneyId';
import { Draw, timesOf } from '#rules/summon/draws';
import { magicCost, magicDiamondDraws } from '#rules/summon/magic';
import { type Family, Refusal, tell } from '../../family';
import { findRun, page, runOfType } from '../../goods/activities';
import { owned, pay } from '../../goods/bag';
import { pick } from '../../goods/draws';
import { earn } from '../../goods/letters';
import type { Session } from '../../Session';
import { dayOf } from '../../time/calendar';
import { period } from '../../time/periods';

const TYPE = ActivityType.MagicSummon;

interface State {
  /** The hero who comes with the last draw of the count at the latest. Both stay when a festival ends. */
  wish: number;
  /**
   * Draws since the wished hero last came. Choosing another wish doesn't reset it.
   */
  count: number;
  /** The day on which the festival was announced last. */
  announced: number;
}
const today = period({
  name: 'magicsummon.day',
  start: ({ now }) => dayOf(now),
  first: () => ({ isFreeUsed: false, diamonds: 0 }),
});

function poolOf(session: Session): MagicSummonPoolRow {
  // The pool is found in two steps: the run names a template, and the template's content is the
  // pool's key as text.
  const { config_id } = runOfType(session, TYPE);
  return magicSummonPoolTable.get(Number(activeTemplateTable.get(config_id)!.content))!;
}
/** Another festival may call other heroes. */
function stateOf(session: Session): State {
  const state = session.of(magicsummon);
  // A wish that the current pool doesn't offer is cleared when the state is read, while the count
  // stays. Code that needs a valid wish must therefore come through here.
  if (!poolOf(session).candidatesList.includes(state.wish)) state.wish = 0;
  return state;
}
const { tellOf, page: told } = page(TYPE, CMD_MAGIC_SUMMON_DATA, (session) => {
  const { wish, count } = stateOf(session);
  const { isFreeUsed, diamonds } = today(session);
  return record(SMagicSummonData, { free: Number(!isFreeUsed), todayUse: diamonds, protect: count, UPHero: wish });
});

function payFor(session: Session, draw: Draw): void {
  const used = today(session);
  if (draw === Draw.Free) {
    if (used.isFreeUsed) throw new Refusal('TimesUsedUp');
    used.isFreeUsed = true;
    return;
  }
  const { itemId: id, num: count } = magicCost(draw, (item) => owned(session, item));
  if (id === MoneyId.diamond) {
    // Draws paid with other items don't touch this limit. With 95 used and a limit of 100, ten
    // more would make 105 and are refused as a whole.
    if (used.diamonds + timesOf(draw) > magicDiamondDraws()) throw new Refusal('TimesUsedUp');
    used.diamonds += timesOf(draw);
  }
  pay(session, [{ id, count }]);
}
/** The wished hero is as likely as all other heroes of the pool together. */
export function drawEntry(session: Session, pool: MagicSummonPoolRow, state: State): number {
  const { candidatesList: heroes, othersList: others } = pool;
  // Heroes not wished for share one weight: with four heroes of weight 30, the wished one keeps 30
  // and the other three get 30 / 3 = 10 each. Entries outside the hero list keep their full
  // weight.
  const weightOf = (id: number): number => {
    const { weight } = magicSummonPoolItemTable.get(id)!;
    return id === state.wish || !heroes.includes(id) ? weight : weight / (heroes.length - 1);
  };
  // Counted before the check, so the current draw is included: with a guarantee of 50 and 49 draws
  // behind, this one becomes the 50th and is due.
  state.count++;
  const isDue = state.count >= magicSummonPoolItemTable.get(state.wish)!.guarantee;
  const id = isDue ? state.wish : pick(session, [...heroes, ...others], weightOf);
  // Starts over whether the hero came by luck or by guarantee.
  if (id === state.wish) state.count = 0;
  return id;
}

/** The lottery of festivals: first a wish, then draws until it comes. */
export const magicsummon: Family<State> = {
  name: 'magicsummon',
  start: () => ({ wish: 0, count: 0, announced: 0 }),
  data: [
    ...told.data!,
    // the page asks at each sign-in and reconnection, and opens a window for each answer, even an empty one
    tell(CMD_MAGIC_SUMMON as Command<SInts>, (session) => {
      // Read directly and not through `stateOf`, which looks up the pool and so needs a running
      // activity; this also runs when there is none.
      const state = session.of(magicsummon);
      if (!findRun(session, TYPE) || state.announced === dayOf(session.now)) return null;
      state.announced = dayOf(session.now);
      return record(SInts, { values: [] });
    }),
  ],
  day: tellOf,
  calls: {
    'RPC_MagicSummon_Proxy.async_setUPHero': (session, id) => {
      if (!poolOf(session).candidatesList.includes(id)) throw new Refusal('RowMissing');
      stateOf(session).wish = id;
      tellOf(session);
    },
    'RPC_MagicSummon_Proxy.async_summon': (session, draw) => {
      if (!Draw[draw]) throw new Refusal('BadParameter');
      const pool = poolOf(session);
      const state = stateOf(session);
      // Checked after `stateOf`, which may just have cleared an outdated wish, and before anything
      // is paid.
      if (!state.wish) throw new Refusal('ConditionNotMet');
      payFor(session, draw);
      // The draws share one state, so the guarantee can fall within a series: with a guarantee of
      // 50 and a count of 45, the fifth draw is due at the latest.
      const ids = Array.from({ length: timesOf(draw) }, () => drawEntry(session, pool, state));
      const gains = ids.flatMap((id) => readRewards(magicSummonPoolItemTable.get(id)!.reward));
      earn(session, 'BagFull', gains, true);
      session.report(Deed.FestivalSummon, 0, ids.length);
      tellOf(session);
      return [ids];
    },
  },
};
