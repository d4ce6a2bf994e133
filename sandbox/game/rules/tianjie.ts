/*
 * Leads players through chapters of sections, grades their wins with stars, and sells prayers that
 * draw prizes from weighted pools. A challenge passes the checks in reached and goes to enter;
 * when the fight is over, the settle callback grades it, merges the stars, moves the player on and
 * pays. Sections with full stars can be swept for the same rewards without a fight. Progress
 * belongs to the player, while the news of prayers is shared by the server. Neighbours have their
 * star totals estimated from power, so that they can stand in the ranking beside players.
 */
import { copyTable } from '#core/tables/t_copy';
import { type CopyTianJieRow, copyTianJieTable } from '#core/tables/t_copy_tian_jie';
import { type CopyTianJiePoolRow, copyTianJiePoolTable } from '#core/tables/t_copy_tian_jie_pool';
import { copyTianJiePrayerTable } from '#core/tables/t_copy_tian_jie_prayer';
import { copyTianJieTargetTable } from '#core/tables/t_copy_tian_jie_target';
import { heroTable } from '#core/tables/t_hero';
import { record } from '#net/records';
import { CMD_COMPLETE_TIANJIECOPY, SCompleteTianJieCopy } from '#protocol/copyresult';
import type { SFightSide, SMapFightEntity } from '#protocol/fight';
import { CMD_GET_TIAN_JIE_COPY_DATA, SPrayerGain, SSinglePrayerRecord, STianJieData } from '#protocol/tianjie';
import { CopyType } from '#rules/copies/CopyType';
import { cycleOf, getSection, LAST_SECTION, pricesOf, STARS, TIANJIE } from '#rules/copies/tianjie';
import { ItemConfig } from '#rules/items/ItemConfig';
import { ItemType } from '#rules/items/ItemType';
import { Toplist } from '#rules/ranks/Toplist';
import { type Family, Refusal, tell } from '../family';
import { foes } from '../fights/battle';
import { enter, type Fought, settle, useEntry } from '../fights/copies';
import { canPay, give, pay } from '../goods/bag';
import { pick } from '../goods/draws';
import { earn } from '../goods/letters';
import { heroes } from '../people/heroes';
import { isAround, isNeighbour, neighboursOf, zealOf } from '../people/neighbours';
import { rankPlayers } from '../ranks/toplists';
import type { Session } from '../Session';

/**
 * Chapter and section move on with wins. After the last section of a chapter they stay there until
 * the next chapter opens.
 */
interface State {
  /** The section to fight next. */
  chapter: number;
  section: number;
  /** Tasks that were achieved, by chapter and section. */
  stars: Record<number, Record<number, number[]>>;
  /**
   * Ids of the star targets whose reward was taken; an id in here is refused a second time.
   */
  claimed: number[];
  /** Prayers made, by pool. */
  prayers: Record<number, number>;
}
interface Shared {
  /** What players of the server got for their prayers, the newest first. */
  gains: { time: number; content: string }[];
}
interface Goal {
  chapter: number;
  section: number;
}

/**
 * Caps the stored news, and is also the number shown when a request asks for 0.
 */
const REMEMBERED = 50;
/** Neighbours pass sections that need half of their power, as players do. */
const ENOUGH = 0.5;
/** On one beat in so many a neighbour prays. */
const PIOUS = 20;
const HEALER = 8;

type Heroes = { heroId: number }[];
/**
 * Builds a task check that wants at least two heroes of the race. A hero missing from the table
 * matches none.
 */
const ofRace = (race: number) => (party: Heroes) =>
  party.filter(({ heroId }) => heroTable.get(heroId)?.phyle === race).length >= 2;
/** Whether a battle has earned a star, by task. */
const TASKS: Record<number, (party: Heroes, fought: Fought) => boolean> = {
  // Settle grades won fights alone, so the win itself earns this star.
  1: () => true,
  2: (_party, { lives }) => lives.every((life) => life > 0),
  // the last action follows the last blow
  3: (_party, { actions }) => (actions.at(-2)?.clock ?? 0) <= 60_000,
  4: (party) => party.length <= 4,
  5: ofRace(1),
  6: ofRace(2),
  7: ofRace(3),
  8: ofRace(4),
  9: ofRace(5),
  // Counts distinct races: a party of races 1, 1, 2 and 4 has three and passes.
  10: (party) => new Set(party.map(({ heroId }) => heroTable.get(heroId)?.phyle)).size >= 3,
  11: (party) => party.every(({ heroId }) => heroTable.get(heroId)?.career !== HEALER),
  12: (_party, { info, lives }) => {
    const { entities } = info.sides[0] as SFightSide;
    const whole = (entities as SMapFightEntity[]).reduce((sum, { maxLife }) => sum + maxLife, 0);
    // Strictly more than half of the party's summed maximum life must be left, so 5000 of 10000
    // fails.
    return lives.reduce((sum, life) => sum + life, 0) > whole / 2;
  },
};

/**
 * Counts achieved tasks: three in one section and one in another make 4. A chapter without an
 * entry has 0.
 */
const starsOf = ({ stars }: State, chapter: number): number =>
  Object.values(stars[chapter] ?? {}).reduce((sum, tasks) => sum + tasks.length, 0);
/**
 * Players' stars are counted from their state. A neighbour's are worked out anew at each call, so
 * they follow his power.
 */
function totalStars(session: Session): number {
  if (!isNeighbour(session)) {
    const state = session.of(tianjie);
    return Object.keys(state.stars).reduce((sum, chapter) => sum + starsOf(state, Number(chapter)), 0);
  }
  const power = heroes.power(session) * ENOUGH;
  const won = copyTianJieTable.all().filter(({ combat }) => combat <= power).length;
  // A neighbour is credited with 1.5 stars a section plus his zeal, capped at STARS. With 15
  // sections within reach and a zeal of 0.2 that is 15 × 1.7 = 25.5, rounded down to 25.
  return Math.floor(won * Math.min(STARS, 1.5 + zealOf(session.player.id)));
}
function dataOf(session: Session): STianJieData {
  const { chapter, section, stars, claimed, prayers } = session.of(tianjie);
  // The client gets claimed targets as a map, so ids 3 and 5 become true under the keys 3 and 5.
  return record(STianJieData, {
    chapter,
    section,
    starMap: stars,
    totalStarNum: totalStars(session),
    starTargetReward: Object.fromEntries(claimed.map((id) => [id, true])),
    totalPrayerNum: prayers,
  });
}
const tellData = (session: Session): void => session.push(CMD_GET_TIAN_JIE_COPY_DATA, dataOf(session));

/** A section that the player may fight. */
function reached(session: Session, chapter: number, section: number): CopyTianJieRow {
  const { openLevel } = copyTable.get(TIANJIE)!;
  if (session.player.level < openLevel) throw new Refusal('LevelTooLow', String(openLevel));
  const row = getSection(chapter, section);
  const state = session.of(tianjie);
  if (!row) throw new Refusal('RowMissing');
  // Earlier sections stay open for replay. For a player at 2-4, 1-6 and 2-4 pass, while 2-5 and
  // 3-1 are locked.
  if (chapter > state.chapter || (chapter === state.chapter && section > state.section))
    throw new Refusal('CheckpointLocked', `${state.chapter}-${state.section}`);
  return row;
}
/** The next section; a new chapter also waits for its stars. */
function advance(state: State, { chapter, section }: Goal): void {
  // Winning an older section again leaves the position alone.
  if (chapter === state.chapter && section === state.section && section < LAST_SECTION) state.section++;
  // Tested after any win, not just that of the last section, because the stars still lacking may
  // come from a replay. An empty task list counts as passed, since the entry exists.
  if (!state.stars[state.chapter]?.[LAST_SECTION]) return;
  const next = getSection(state.chapter + 1, 1);
  // After the final chapter there is no next row, the condition is undefined and the player stays
  // where he is.
  if (next?.openConditionList.every((asked) => starsOf(state, asked.chapter) >= asked.stars))
    Object.assign(state, { chapter: next.chapter, section: 1 });
}

interface Gain {
  prayer: number;
  item: number;
  count: number;
}
const SLOTS = 4;
/** One prayer. The last one of each cycle brings a good prize. */
function pray(session: Session, pool: CopyTianJiePoolRow): Gain {
  const { prayers } = session.of(tianjie);
  // The count runs on across calls and is kept by pool. With a cycle of 10, prayers 10, 20 and 30
  // are the sure ones, whatever was won in between.
  const made = (prayers[pool.id] ?? 0) + 1;
  prayers[pool.id] = made;
  const rows = copyTianJiePrayerTable.all().filter((row) => row.pool === pool.id);
  const sure = made % cycleOf(pool) === 0;
  const { id, item, count, star, grade } = pick(
    session,
    sure ? rows.filter(({ good }) => good) : rows,
    ({ weight }) => weight,
  );
  // A row without an item stands for a piece of equipment, which is drawn below by the row's star
  // and grade and a random slot from 1 to 4.
  if (item) return { prayer: id, item, count };
  const pieces = ItemConfig.getItemsByParam(ItemType.GodEquipment, 1 + session.roll(SLOTS), {
    itemLevel: star,
    effect: grade,
  });
  // The tables must hold at least one piece for each such combination, or there is nothing to take
  // the id from.
  return { prayer: id, item: pieces[session.roll(pieces.length)]!.id, count };
}
function noteGains(session: Session, gains: readonly Gain[]): void {
  const shared = session.shared(tianjie);
  const lines = gains.map(({ item, count }) => ({
    time: session.now,
    content: `${session.player.name} 获得了 ${ItemConfig.getCfg(item)?.name}×${count}`,
  }));
  // Prayers made as a, b, c are stored as c, b, a before the older news. They share one time, so
  // their order is all that tells which came last.
  shared.gains = [...lines.reverse(), ...shared.gains].slice(0, REMEMBERED);
}

/** Eight chapters in the sky, each section with three stars, and the prayers that their feathers pay for. */
export const tianjie: Family<State, Shared> = {
  name: 'tianjie',
  start: () => ({ chapter: 1, section: 1, stars: {}, claimed: [], prayers: {} }),
  share: () => ({ gains: [] }),
  data: [tell(CMD_GET_TIAN_JIE_COPY_DATA, dataOf)],
  now(world, server) {
    const { openLevel } = copyTable.get(TIANJIE)!;
    const around = neighboursOf(world, server).filter((each) => isAround(each) && each.player.level >= openLevel);
    // The index ranges over PIOUS times the number of neighbours, so it finds one on about one
    // beat in twenty however many there are: with 10 of them, 0 to 9 out of 200 hit. With none it
    // finds nobody.
    const pious = around[Math.floor(Math.random() * around.length * PIOUS)];
    // The prayer raises the neighbour's own count and makes news, but the prize isn't put in his
    // bag.
    if (pious) noteGains(pious, [pray(pious, copyTianJiePoolTable.get(1)!)]);
  },
  withholds: (session, { chapter }) => Number(chapter) > session.of(tianjie).chapter,
  calls: {
    'RPC_TianJie_Proxy.async_challengeTianJieCopy': (session, chapter, section) => {
      const { copyMonsterId } = reached(session, chapter, section);
      enter<Goal>(session, TIANJIE, { foe: foes(copyMonsterId), goal: { chapter, section } });
    },
    'RPC_TianJie_Proxy.async_sweepTianJieCopy': (session, chapter, section) => {
      const { rewards } = reached(session, chapter, section);
      // The stars may come from several fights, as settle merges them.
      if ((session.of(tianjie).stars[chapter]?.[section]?.length ?? 0) < STARS) throw new Refusal('SweepNotPassed');
      useEntry(session, copyTable.get(TIANJIE)!);
      earn(session, 'BagFull', rewards);
    },
    'RPC_TianJie_Proxy.async_getStarReward': (session, id) => {
      const state = session.of(tianjie);
      const target = copyTianJieTargetTable.all().find((row) => row.id === id);
      if (!target) throw new Refusal('RowMissing');
      if (state.claimed.includes(id)) throw new Refusal('RewardTaken');
      if (starsOf(state, target.chapter) < target.stars) throw new Refusal('ConditionNotMet');
      // Noted before the reward goes out, and before tellData, which sends the new list.
      state.claimed.push(id);
      earn(session, 'BagFull', target.rewards);
      tellData(session);
    },
    'RPC_TianJie_Proxy.async_prayer': (session, poolId, times) => {
      const pool = copyTianJiePoolTable.get(poolId);
      const prices = pool && pricesOf(pool, times);
      // An unknown pool and a number of prayers without a price both end here, so the loop below
      // runs just for counts that pricesOf accepts.
      if (!prices) throw new Refusal('BadParameter');
      if (session.of(tianjie).chapter < pool.chapter) throw new Refusal('ConditionNotMet');
      // The price is paid wholly in feathers if they suffice, otherwise wholly in diamonds. Paying
      // precedes the draws, so a refused payment doesn't advance the count towards the sure prize.
      pay(session, [canPay(session, [prices.feathers]) ? prices.feathers : prices.diamonds]);
      // Drawn one after another, so a batch can cross the end of a cycle: after 7 prayers with a
      // cycle of 10, the third of a batch is the sure one.
      const gains = Array.from({ length: times }, () => pray(session, pool));
      give(
        session,
        gains.map(({ item: id, count }) => ({ id, count })),
      );
      noteGains(session, gains);
      tellData(session);
      return [record(SPrayerGain, { prayerIds: gains.map(({ prayer }) => prayer) })];
    },
    'RPC_TianJie_Proxy.async_getPrayerRecord': (session, num) => {
      const { gains } = session.shared(tianjie);
      const shown = gains.slice(0, num || REMEMBERED).map((gain) => record(SSinglePrayerRecord, gain));
      return [Object.fromEntries(shown.entries())];
    },
  },
};

settle<SCompleteTianJieCopy, Goal>(CopyType.TianJie, CMD_COMPLETE_TIANJIECOPY, (session, fought) => {
  const { won, goal, film, actions } = fought;
  const { chapter, section } = goal;
  const row = getSection(chapter, section)!;
  const party = film.sides[0].fighters;
  // A task without a check in TASKS earns nothing, and a lost fight earns no stars.
  const starTaskIds = won ? row.starTasksList.filter((task) => TASKS[task]?.(party, fought)) : [];
  if (won) {
    const state = session.of(tianjie);
    const sections = (state.stars[chapter] ??= {});
    // Stars add up over attempts without repeats: tasks 1 and 2 from before and 1 and 4 now make
    // 1, 2 and 4.
    sections[section] = [...new Set([...(sections[section] ?? []), ...starTaskIds])];
    // Must follow the line above, since it reads the stars just stored to decide whether the next
    // chapter opens.
    advance(state, goal);
    earn(session, 'BagFull', row.rewards, true);
    tellData(session);
  }
  // The time of the last action, or 0 for a fight without actions.
  const clock = actions.at(-1)?.clock ?? 0;
  return record(SCompleteTianJieCopy, { chapter, section, starTaskIds, clock });
});

rankPlayers(Toplist.TianJie, (session) => ({ value: totalStars(session), value2: heroes.power(session) }));
