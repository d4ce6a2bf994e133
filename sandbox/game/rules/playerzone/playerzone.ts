/*
 * Derives what a player may wear and does wear from stored choices, the heroes ever had, the
 * temple seat and the clock. State holds only choices and the times of gaining; nothing is deleted
 * from it when its time runs out, it just drops out of the map that wardrobe builds. wornBy then
 * lays the choices that are still allowed over a default look, and zoneRecord sends both. The
 * after hook grants newly earned rows before it hands on to news. Neighbours bypass the stored
 * choices: their look is computed from their pace and player id.
 */
import { type DressShowRow, dressShowTable } from '#core/tables/t_dress_show';
import { medalTable } from '#core/tables/t_medal';
import { record } from '#net/records';
import { CMD_PLAYER_DRESS_SHOW, SPlayerDressShow } from '#protocol/player';
import { type MissionCondition, readConditions } from '#rules/missions/conditions';
import { Deed } from '#rules/missions/Deed';
import { DressType, MEDAL_SLOTS } from '#rules/player/DressType';
import { MoneyId } from '#rules/player/MoneyId';
import { usualLook } from '#rules/player/usualLook';
import { type Family, Refusal, readBonuses } from '../../family';
import { give, owned, pay } from '../../goods/bag';
import { follow } from '../../news';
import { facts } from '../../people/facts';
import { heroes, heroesChanged } from '../../people/heroes';
import { daysOf, isNeighbour, PARTY } from '../../people/neighbours';
import { paceAt } from '../../people/pace';
import type { Look } from '../../people/people';
import type { Session } from '../../Session';
import { HOUR } from '../../time/calendar';
import { hasDone } from '../mission';
import { seatTitle } from '../temple';

interface State {
  /** Kind of dress to what is worn of it. */
  worn: Record<number, number>;
  /**
   * One id for each slot, 0 for an empty one; the length stays MEDAL_SLOTS.
   */
  medals: number[];
  /** What was earned or unlocked, and when. */
  owned: Record<number, number>;
}
/** Face and background that everybody has from the start. */
const FACE = 110101;
const BACKGROUND = 50001;

/** How many different heroes somebody has ever had. */
facts.set(Deed.HeroKinds, (session) => Object.keys(session.of(heroes).best).length);

/**
 * Filled on first use, in table order. neighbourLook depends on that order when it takes the last
 * rows as the newest.
 */
const earned = new Map<DressShowRow, readonly MissionCondition[]>();
function earnedRows(): typeof earned {
  if (!earned.size) for (const row of dressShowTable.all()) if (row.earned) earned.set(row, readConditions(row.earned));
  return earned;
}
/**
 * Filled from the last row to the first, so that the earliest avatar row of a hero overwrites
 * later ones and wins. Heroes without an avatar give 0, which wardrobe skips.
 */
const avatars = new Map<number, number>();
function avatarOf(heroId: number): number {
  if (!avatars.size)
    for (const row of dressShowTable.all().toReversed())
      if (row.type === DressType.Avatar) avatars.set(row.heroId, row.id);
  return avatars.get(heroId) ?? 0;
}
/**
 * Rows without hours never run out. At the exact moment of the end the thing still counts.
 */
const isOver = (row: DressShowRow, since: number, now: number): boolean =>
  !!row.hours && since + row.hours * HOUR < now;

/** What a player may wear, and since when. */
function wardrobe(session: Session): Record<number, number> {
  const { owned } = session.of(playerzone);
  const { created } = session.player;
  // A copy, because avatars and the seat's title are added below and must not end up in the stored
  // state.
  const active: Record<number, number> = { ...owned };
  for (const heroId of Object.keys(session.of(heroes).best)) {
    const avatar = avatarOf(Number(heroId));
    if (avatar) active[avatar] = created;
  }
  const seat = seatTitle(session);
  if (seat) active[seat] = created;
  // An expired thing leaves only the copy. Its id stays in the stored map, which keeps the after
  // hook from granting an earned row a second time.
  for (const [id, since] of Object.entries(owned))
    if (isOver(dressShowTable.get(Number(id))!, since, session.now)) delete active[Number(id)];
  return active;
}
/** What the player wears now, without things whose time is over and titles whose seat is lost. */
function wornBy(session: Session, active = wardrobe(session)): Record<number, number> {
  const { worn } = session.of(playerzone);
  const usual: Record<number, number> = { ...usualLook(session.of(heroes).heroes), [DressType.Background]: BACKGROUND };
  if (FACE in active) usual[DressType.Avatar] = FACE;
  // it changes with the seat
  const seat = seatTitle(session);
  if (seat) usual[DressType.Title] = seat;
  // A choice of 0 is never in the active map, so it is dropped here and the default shows through.
  // That is how a companion is taken off.
  const kept = Object.entries(worn).filter(([, id]) => id in active);
  return { ...usual, ...Object.fromEntries(kept) };
}
/**
 * Takes the last row whose exp is reached, so the table has to rise by exp. Below the first row
 * the level is 1.
 */
const levelOf = (session: Session): number =>
  medalTable.all().findLast(({ exp }) => exp <= owned(session, MoneyId.medalExp))?.level ?? 1;
function zoneRecord(session: Session): SPlayerDressShow {
  // Built once and passed on, so that the worn things and the active map in one record agree.
  const activeMap = wardrobe(session);
  return record(SPlayerDressShow, {
    equipMap: wornBy(session, activeMap),
    medalEquip: session.of(playerzone).medals,
    activeMap,
    medalLevel: levelOf(session),
  });
}

/** What a neighbour wears: things that his stage has earned, not always the newest. */
function neighbourLook(session: Session): Look {
  const { checkpoint, star } = paceAt(daysOf(session));
  const { id } = session.player;
  const party = session.of(heroes).heroes.slice(0, PARTY.length);
  // A level condition always counts as met, and a deed that isn't named here never does, so rows
  // that ask for one are left out.
  const has = ({ type, num, target }: MissionCondition): boolean =>
    type === Deed.Level ||
    (type === Deed.Checkpoint && checkpoint > num) ||
    (type === Deed.HeroesOfStar && star >= target);
  const rows = [...earnedRows()].filter(([, conditions]) => conditions.every(has)).map(([row]) => row);
  const choice = (kind: DressType): number => {
    const known = rows.filter(({ type }) => type === kind);
    // Steps back from the newest by 0, 1 or 2. With 5 known rows and id 7, 7 % 3 is 1 and index 3
    // is taken, the second newest. With a single row the index stays 0, and with none the result
    // is 0.
    return known[Math.max(0, known.length - 1 - (id % 3))]?.id ?? 0;
  };
  const kinds = [DressType.Frame, DressType.Title, DressType.Background];
  const companions = rows.filter(({ type }) => type === DressType.Companion);
  return {
    worn: {
      // not everybody's favourite is the strongest: rankings would show few faces
      ...usualLook(party.slice(id % party.length)),
      ...Object.fromEntries(kinds.map((kind) => [kind, choice(kind)])),
      [DressType.Companion]: companions[id % companions.length]?.id ?? 0,
    },
    medals: rows
      .filter(({ type }) => type === DressType.Medal)
      .map((row) => row.id)
      .slice(-MEDAL_SLOTS),
  };
}

const news = follow(CMD_PLAYER_DRESS_SHOW, zoneRecord);
function own(session: Session, row: DressShowRow): void {
  const { owned } = session.of(playerzone);
  // a frame that is lent once more stays for longer
  const until = row.hours ? (owned[row.id] ?? 0) + row.hours * HOUR : 0;
  owned[row.id] = Math.max(session.now, until);
  if (row.honour) give(session, [{ id: MoneyId.medalExp, count: row.honour }], true);
}
/** Puts something on. A title changes the heroes' attributes. */
function wear(session: Session, kind: DressType, id: number): void {
  const { worn } = session.of(playerzone);
  // Compared before the assignment below; afterwards the two ids would always be equal and the
  // heroes would not be recalculated.
  const isTitle = kind === DressType.Title && worn[kind] !== id;
  worn[kind] = id;
  if (isTitle) heroesChanged(session);
}

/** What players show of themselves: faces, frames, titles, medals, backgrounds, and who greets them at home. */
export const playerzone: Family<State> = {
  name: 'playerzone',
  start: () => ({ worn: {}, medals: Array(MEDAL_SLOTS).fill(0), owned: {} }),
  data: news.data,
  after(session) {
    const state = session.of(playerzone);
    // The check on the stored map comes first, so each earned row is granted once and its honour
    // given once.
    for (const row of earnedRows().keys())
      if (!(row.id in state.owned) && hasDone(session, row.earned)) own(session, row);
    news.after(session);
  },
  common(session) {
    const title = session.of(playerzone).worn[DressType.Title] ?? 0;
    // the title of a seat counts in the temple's rules
    if (!(title in session.of(playerzone).owned)) return [];
    return readBonuses(dressShowTable.get(title)?.attributes);
  },
  look: (session) =>
    isNeighbour(session) ? neighbourLook(session) : { worn: wornBy(session), medals: session.of(playerzone).medals },
  calls: {
    'RPC_Game_Proxy.async_activeDressShow': (session, id) => {
      const row = dressShowTable.get(id);
      if (!row) throw new Refusal('RowMissing');
      // Things with a time limit may be unlocked again, which prolongs them. Permanent ones are
      // refused once they are in the wardrobe, also when they got there through a hero and not
      // through an item.
      if (!row.hours && id in wardrobe(session)) throw new Refusal('RewardTaken', row.name);
      pay(session, [{ id: row.itemId, count: 1 }]);
      own(session, row);
      // Avatars and companions are put on at once; other kinds wait for async_equipDressShow.
      if (row.type === DressType.Avatar || row.type === DressType.Companion) wear(session, row.type, id);
    },
    'RPC_Game_Proxy.async_equipDressShow': (session, kind, id, index) => {
      const state = session.of(playerzone);
      // An id of 0 means taking off and skips this check. Any other id must be of the stated kind
      // and in the wardrobe now, not merely have been owned once.
      if (id && (dressShowTable.get(id)?.type !== kind || !(id in wardrobe(session))))
        throw new Refusal('ConditionNotMet');
      if (kind !== DressType.Medal) {
        // without a chosen companion the first hero is shown again
        if (id || kind === DressType.Companion) wear(session, kind, id);
        return;
      }
      // Slots run from 0 to MEDAL_SLOTS - 1. A medal may stand in only one of them, so moving it
      // means clearing its old slot with id 0 first.
      if (index < 0 || index >= MEDAL_SLOTS || (id && state.medals.includes(id))) throw new Refusal('BadParameter');
      state.medals[index] = id;
    },
  },
};
