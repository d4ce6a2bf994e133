/*
 * Lets players climb a tower of floors for each race on the weekdays when it is open, and sweep
 * floors they have already passed. Progress within an opening lives in one period per race, while
 * the family state keeps lasting records from which the next opening and the ranking are worked
 * out. A challenge is counted as soon as the battle is entered; its goal travels with the battle
 * to the handler registered through `settle`, which raises the progress and gives rewards after a
 * win. The client is told anew whenever the numbers it shows may have changed.
 */
import { type CopyRow, copyTable } from '#core/tables/t_copy';
import { copyElementPalaceTable } from '#core/tables/t_copy_element_palace';
import { heroTable } from '#core/tables/t_hero';
import { rechargePrivilegeShopTypeValueTable } from '#core/tables/t_recharge_privilege_shop_type_value';
import { record } from '#net/records';
import { CMD_COMPLETE_ELEMENT_PALACE, SCompleteElementPalaceCopy } from '#protocol/copyresult';
import { CMD_PLAYER_PALACE_INFO, SPalaceInfos, SPlayerElementInfos } from '#protocol/palace';
import { CopyType } from '#rules/copies/CopyType';
import { entriesForSale, nextEntryPrice } from '#rules/copies/entryPrices';
import {
  floorsOf,
  MORE_CHALLENGES,
  MORE_PURCHASES,
  RACES,
  ruleOf,
  TEMPLES,
  TOP_FLOOR,
  weekdaysOf,
} from '#rules/copies/temples';
import { Deed } from '#rules/missions/Deed';
import { MoneyId } from '#rules/player/MoneyId';
import { Toplist } from '#rules/ranks/Toplist';
import { type Family, Refusal, tell } from '../family';
import { foes } from '../fights/battle';
import { countEntry, enter, settle } from '../fights/copies';
import { pay } from '../goods/bag';
import { earn } from '../goods/letters';
import { heroes } from '../people/heroes';
import { lineUpOf } from '../people/lineUps';
import { isNeighbour } from '../people/neighbours';
import { payRanks, rankPlayers } from '../ranks/toplists';
import type { Session } from '../Session';
import { DAY, dayOf, weekdayOf, weekOf } from '../time/calendar';
import { period } from '../time/periods';
import { handup } from './handup';
import { hasPrivilege } from './recharge/recharge';

/** Days in a row on which a temple is open. */
interface Opening {
  group: number;
  passed: number;
}
interface Goal {
  race: number;
  group: number;
  floor: number;
}
interface State {
  /** The highest floor that was passed, by race and group. */
  last: Record<string, number>;
  /** The best floor ever of each race, counted through all groups. */
  best: Record<number, number>;
}

/** An opening begins so many floors below the highest one that was passed. */
const BACK = 3;
/** Checkpoints from which the temples are harder. */
const HARDER = [95, 140];
/** Neighbours win what asks for so much of their power: nobody has a whole party of each race. */
const ENOUGH = 0.45;

const copyOf = (): CopyRow => copyTable.get(TEMPLES)!;
const isOpenOn = (race: number, time: number): boolean => weekdaysOf(race).includes(weekdayOf(time));
/** When the present opening began; 0 while the temple is closed. */
function openedAt(race: number, now: number): number {
  let day = dayOf(now);
  if (!isOpenOn(race, day)) return 0;
  // Goes back while the day before was open too: with Monday to Wednesday open, a Wednesday gives
  // Monday. The limit of six steps ends the loop for a race that is open on all weekdays.
  while (isOpenOn(race, day - DAY) && dayOf(now) - day < 6 * DAY) day -= DAY;
  return day;
}
function closesAt(race: number, now: number): number {
  // Starts from the coming midnight and moves on while the day that begins there is open: with
  // Monday to Wednesday open, a Tuesday gives the start of Thursday. The result means something
  // only for a temple that is open today.
  let day = dayOf(now) + DAY;
  while (isOpenOn(race, day) && day - now < 6 * DAY) day += DAY;
  return day;
}
/**
 * These are read as `openings[race - 1]`, so `RACES` must count up from 1 without gaps.
 */
const openings = RACES.map((race) =>
  period<Opening>({
    name: `temple${race}`,
    start: ({ now }) => openedAt(race, now),
    first(session) {
      const { checkpoint } = session.of(handup);
      // Below checkpoint 95 the group is 1, from 95 it is 2 and from 140 it is 3. It is stored
      // with the opening, so a player who gets further in the meantime keeps his group until the
      // next one.
      const group = 1 + HARDER.filter((from) => checkpoint >= from).length;
      const last = session.of(elementtemple).last[`${race}_${group}`] ?? 0;
      // Whoever reached floor 8 of this group starts with 5 passed and fights floor 6 next. After
      // floor 2 or less he starts from the bottom, never below 0.
      return { group, passed: Math.max(0, last - BACK) };
    },
  }),
);
const today = period({ name: 'temples', start: ({ now }) => dayOf(now), first: () => ({ used: 0, bought: 0 }) });

const extraOf = (session: Session, privilege: number): number =>
  hasPrivilege(session, privilege) ? (rechargePrivilegeShopTypeValueTable.get(privilege)?.value ?? 0) : 0;
/** The last purchases in the price list need a privilege. */
function mostPurchases(session: Session): number {
  const reserved = rechargePrivilegeShopTypeValueTable.get(MORE_PURCHASES)?.value ?? 0;
  // If ten entries were for sale and three of them reserved, a player could buy seven, or all ten
  // with the privilege, which adds back the same number that was taken off.
  return entriesForSale(copyOf()) - reserved + extraOf(session, MORE_PURCHASES);
}
function infoOf(session: Session): SPlayerElementInfos {
  const { now } = session;
  const { used, bought } = today(session);
  // `openedAt` gives 0 for a closed temple, so the filter drops it and its period isn't touched.
  const open = RACES.filter((race) => openedAt(race, now)).map((race): [number, SPalaceInfos] => {
    const { group: groupId, passed: passLayer } = openings[race - 1]!(session);
    // This is 1 as long as there is a floor left above `passLayer`, and 0 once the top floor is
    // passed.
    const notChallenge = Number(passLayer < TOP_FLOOR);
    return [race, record(SPalaceInfos, { groupId, passLayer, notChallenge, closeTime: closesAt(race, now) })];
  });
  // All temples draw on one allowance. With two free challenges, one bought and two used,
  // `challenge` is 1; `challBuy` is how many more can be bought today.
  return record(SPlayerElementInfos, {
    type_palaceInfo: Object.fromEntries(open),
    challenge: copyOf().freeEntries + extraOf(session, MORE_CHALLENGES) + bought - used,
    challBuy: mostPurchases(session) - bought,
  });
}
const tellInfo = (session: Session): void => session.push(CMD_PLAYER_PALACE_INFO, infoOf(session));

/** The opening of a temple, when there is a challenge left for it. */
function open(session: Session, race: number): Opening {
  // The race comes from the client, so it is checked against `RACES` before it serves as an index.
  if (!RACES.includes(race) || !openedAt(race, session.now)) throw new Refusal('CopyClosed');
  if (infoOf(session).challenge <= 0) throw new Refusal('TimesUsedUp');
  return openings[race - 1]!(session);
}

/** A temple for each race: ten floors that ask for its heroes, anew at each opening. */
export const elementtemple: Family<State, object> = {
  name: 'elementtemple',
  start: () => ({ last: {}, best: {} }),
  share: () => ({}),
  next: ({ now }) => weekOf(now) + 7 * DAY,
  due: (world, server) => payRanks(world, server, Toplist.RaceTemple, 'TempleRank'),
  data: [tell(CMD_PLAYER_PALACE_INFO, infoOf)],
  day: tellInfo,
  // privileges bring further challenges at once
  paid: tellInfo,
  calls: {
    'RPC_ElementPalace_Proxy.async_enterCopy': (session, _copy, race) => {
      // Called only for its refusals. Nothing is used up by looking at a temple; that happens when
      // a floor is challenged.
      open(session, race);
      tellInfo(session);
    },
    'RPC_ElementPalace_Proxy.async_challengePalaceCopy': (session, _copy, race, floor) => {
      const { group, passed } = open(session, race);
      const row = floorsOf(race, group).find((each) => each.floor === floor);
      // Floors go strictly one after another. Above the top there is no row, so a finished temple
      // is refused here too.
      if (!row || floor !== passed + 1) throw new Refusal('CopyLocked', String(passed + 1));
      const rule = ruleOf(row);
      const own = lineUpOf(session, CopyType.RaceTemple);
      const fitting = own.filter(({ heroId }) => heroTable.get(heroId)?.phyle === rule.race);
      // Only the number of heroes of the right race counts. Others may stand beside them, and the
      // whole line-up goes into the battle.
      if (fitting.length < rule.least) throw new Refusal('FormationRace');
      enter<Goal>(session, TEMPLES, {
        foe: foes(row.copyMonsterId),
        own,
        goal: { race, group, floor },
        isUnlimited: true,
      });
      session.report(Deed.ElementTemple);
      // Counted whatever the outcome, so a defeat costs a challenge too. If `enter` throws, this
      // line isn't reached and the allowance stays as it was.
      today(session).used++;
      tellInfo(session);
    },
    'RPC_ElementPalace_Proxy.async_sweepPalaceCopy': (session, _copy, race, floor) => {
      const { group, passed } = open(session, race);
      const row = floorsOf(race, group).find((each) => each.floor === floor);
      // Only floors passed in the present opening can be swept, including those granted at its
      // start. Records from earlier openings don't count.
      if (!row || floor > passed) throw new Refusal('SweepNotPassed');
      today(session).used++;
      // A sweep has no battle and doesn't go through `enter`, so it counts the entry itself.
      countEntry(session, copyOf());
      session.report(Deed.ElementTemple);
      earn(session, 'BagFull', row.sweepRewards);
      tellInfo(session);
    },
    'RPC_ElementPalace_Proxy.async_buyChallenge': (session) => {
      const price = nextEntryPrice(copyOf(), infoOf(session).challBuy, mostPurchases(session));
      if (price === undefined) throw new Refusal('BuyLimit');
      // Paying comes before counting: if it throws, no purchase is recorded.
      pay(session, [{ id: MoneyId.diamond, count: price }]);
      today(session).bought++;
      tellInfo(session);
      const { challenge, challBuy } = infoOf(session);
      return [challenge, challBuy];
    },
  },
};

settle<SCompleteElementPalaceCopy, Goal>(
  CopyType.RaceTemple,
  CMD_COMPLETE_ELEMENT_PALACE,
  (session, { won, goal, actions }) => {
    const { race, group, floor } = goal;
    if (won) {
      const state = session.of(elementtemple);
      const opening = openings[race - 1]!(session);
      // the temple may have closed, or opened anew, while the battle was watched
      if (openedAt(race, session.now) && opening.group === group && floor === opening.passed + 1)
        opening.passed = floor;
      const key = `${race}_${group}`;
      // Both records are kept even if the opening is over by now, and `Math.max` keeps them from
      // falling when a lower floor is won again.
      state.last[key] = Math.max(state.last[key] ?? 0, floor);
      // Floors of lower groups count as passed: with ten floors to a group, floor 3 of group 2
      // gives 13.
      state.best[race] = Math.max(state.best[race] ?? 0, (group - 1) * TOP_FLOOR + floor);
      // Takes the row by its place, so `floorsOf` must list the floors in order from 1.
      earn(session, 'BagFull', floorsOf(race, group)[floor - 1]!.rewards, true);
    }
    tellInfo(session);
    const time = actions.at(-1)?.clock ?? 0;
    return record(SCompleteElementPalaceCopy, { layer: floor, group, elementType: race, time });
  },
);

/** All temples together. */
function floorsPassed(session: Session): number {
  if (!isNeighbour(session)) return Object.values(session.of(elementtemple).best).reduce((sum, best) => sum + best, 0);
  // Neighbours have no record of their own, so theirs is worked out from power: a power of
  // 1,000,000 reaches the floors whose `combat` is at most 450,000.
  const power = heroes.power(session) * ENOUGH;
  const able = copyElementPalaceTable.all().filter(({ combat }) => combat <= power);
  // The highest floor within reach for each race. The leading 0 matters for a race without any,
  // where `Math.max` would otherwise give minus infinity.
  const best = RACES.map((race) =>
    Math.max(
      0,
      ...able.filter(({ phyle }) => phyle === race).map((row) => (row.floorGroup - 1) * TOP_FLOOR + row.floor),
    ),
  );
  return best.reduce((sum, each) => sum + each, 0);
}
rankPlayers(Toplist.RaceTemple, (session) => ({ value: floorsPassed(session), value2: heroes.power(session) }));
