/*
 * Simulates a regular player on the sandbox's rules: it calls services by name through a Caller
 * and reads the outcome from the session's state. A visit collects rewards, spends them on the
 * party and then uses the party in battles. A refused call comes back from tries as false, so many
 * loops simply ask until the rules refuse. Behind tries, counts books what each service gave and
 * took. The party is worked out afresh at each reading, so growth can change who belongs to it.
 */
import { compoundTable } from '#core/tables/t_compound';
import { copyTable } from '#core/tables/t_copy';
import { dailyActivityTable } from '#core/tables/t_daily_activity';
import { heroTable } from '#core/tables/t_hero';
import { heroStageTable } from '#core/tables/t_hero_stage';
import { type ItemEquipRow, itemEquipTable } from '#core/tables/t_item_equip';
import { missionTable } from '#core/tables/t_mission';
import { summonPoolTable } from '#core/tables/t_summon_pool';
import { CMD_COMPLETE_CHECKPOINT } from '#protocol/copyresult';
import type { Calls } from '#protocol/servercalls';
import { clearRewards } from '#rules/campaign/CheckpointConfig';
import { CopyType } from '#rules/copies/CopyType';
import { cellsOf } from '#rules/formation/grid';
import { HeroConfig } from '#rules/heroes/HeroConfig';
import { starNeeds } from '#rules/heroes/starNeeds';
import { ItemConfig } from '#rules/items/ItemConfig';
import { readConditions } from '#rules/missions/conditions';
import { MissionStatus } from '#rules/missions/MissionRecord';
import { MoneyId } from '#rules/player/MoneyId';
import { Draw } from '#rules/summon/draws';
import { bag, owned } from '../../sandbox/game/bag';
import { type Hero, heroes } from '../../sandbox/game/heroes';
import { guildskill } from '../../sandbox/game/rules/guildskill';
import { handup } from '../../sandbox/game/rules/handup';
import { mission } from '../../sandbox/game/rules/mission';
import { trialtower } from '../../sandbox/game/rules/trialtower';
import type { Caller } from '../../sandbox/testWorld';

const MAIN_LINE = 2;
const CAMPAIGN = 101;
const PARTY = 5;
/** Most of a profession in the party: somebody must stand in front, and somebody heal. */
const ALIKE = 2;
const EQUIPMENT = 2;
const PROP = 3;
const GIFTS = [PROP, 5];
const MAIN_MISSIONS = 1;
const FRAGMENT = 4;
/** What is left over goes into summons. */
const SAVED = 1500;
const BEST_POOL = 200;
const SLOTS = [1, 2, 3, 4];
/** More than there are grades of a colour. */
const GRADES = 10;
const CAREERS = [1, 2, 3, 4];
const SHIPS = 5;
/** Five-star heroes are what the highest stars are made of. */
const PARTS = 5;
/** Nobody goes on after so many lost bosses. */
const LOSSES = 2;
const RIVALS = 5;
const ARENA = 401;
const TOWER = 1201;
const TOWER_LEVEL = 14;
const DAILY = 5;
/** What the books tell of: diamonds, coins, hero experience, alloy. */
export const COUNTED = [MoneyId.diamond, MoneyId.coin, MoneyId.heroExp, 304201];
/**
 * From 20 down to 1, so that a search which stops at the first success finds the highest floor.
 */
const FLOORS = Array.from({ length: 20 }, (_, i) => 20 - i);

/** Plays as somebody does who comes twice a day, takes all that is there and spends it where it helps. Pays nothing. */
export class SensiblePlayer {
  /**
   * Both numbers count campaign battles only; the other modes leave them alone.
   */
  won = 0;
  lost = 0;
  /** What the calls of each service gave and took. */
  readonly books = new Map<string, { gave: number[]; took: number[] }>();
  /** A battle pays for whoever began it. */
  private payer = '';

  constructor(private readonly caller: Caller) {}

  get session() {
    return this.caller.session;
  }
  get checkpoint(): number {
    return this.session.of(handup).checkpoint;
  }
  /** The strongest, of several professions. */
  get party(): Hero[] {
    // Sorts a copy by stars, then by level, and leaves the session's own list in its order. The
    // heroes in the result are still the session's objects, which later comparisons by identity
    // need.
    const all = this.session.of(heroes).heroes.toSorted((a, b) => b.star - a.star || b.level - a.level);
    const best: Hero[] = [];
    for (const hero of all) {
      if (best.length === PARTY) break;
      const career = heroTable.get(hero.heroId)?.career;
      const alike = best.filter(({ heroId }) => heroTable.get(heroId)?.career === career).length;
      const isNew = !best.some(({ heroId }) => heroId === hero.heroId);
      // A hero who fails one of these tests is skipped, not the end of the search, so a weaker one
      // further down may fill the place. With too few suitable heroes the party stays smaller than
      // five.
      if (isNew && alike < ALIKE && this.placeFor(hero, best)) best.push(hero);
    }
    return best;
  }
  /**
   * Places everybody again with the newcomer. Whoever finds no free cell is absent from the map,
   * so with two others fewer than three cells means that the newcomer doesn't fit.
   */
  private placeFor(hero: Hero, others: readonly Hero[]): boolean {
    const cells = new Set(this.placed([...others, hero]).values());
    return cells.size === others.length + 1;
  }
  /** Who can stand in few places chooses first. */
  private placed(party: readonly Hero[]): Map<number, number> {
    const places = new Map<number, number>();
    const cells = (hero: Hero): readonly number[] => cellsOf(heroTable.get(hero.heroId)?.career);
    for (const hero of party.toSorted((a, b) => cells(a).length - cells(b).length)) {
      const free = cells(hero).find((cell) => ![...places.values()].includes(cell));
      if (free) places.set(hero.roleId, free);
    }
    return places;
  }

  /**
   * True means that the call was accepted. The call is really carried out, so this is no mere
   * question whether it would be possible.
   */
  private tries<N extends keyof Calls>(name: N, ...args: Calls[N]['args']): boolean {
    return this.counts(name, () => !this.caller.refusal(name, ...args));
  }
  /**
   * Compares the counted goods before and after the deed. Only the net change is seen: a call that
   * takes 50 coins and gives 80 is booked as 30 given.
   */
  private counts<T>(name: string, deed: () => T): T {
    const left = (): number[] => COUNTED.map((id) => owned(this.session, id));
    const before = left();
    const result = deed();
    // RPC_Shop_Proxy.async_compound is booked under Shop. Names that end in finishCopy keep the
    // last payer, so the reward of an arena fight goes to Arena, provided that no other call comes
    // between its start and its end.
    if (!name.endsWith('finishCopy')) this.payer = name.replace(/^RPC_|_Proxy.*/g, '');
    const page = this.books.get(this.payer) ?? { gave: COUNTED.map(() => 0), took: COUNTED.map(() => 0) };
    this.books.set(this.payer, page);
    for (const [i, now] of left().entries()) {
      const change = now - before[i]!;
      (change > 0 ? page.gave : page.took)[i]! += Math.abs(change);
    }
    return result;
  }

  /**
   * The order matters: what is collected and drawn feeds the first growth, and the spoils of the
   * first march feed a second round of both. The last collection picks up missions completed by
   * the battles.
   */
  visit(): void {
    this.story();
    this.collect();
    this.summon();
    this.grow();
    this.march();
    this.grow();
    this.march();
    this.otherModes();
    this.collect();
  }

  /** The page asks for the next mission by itself, plays its plot and takes its reward. */
  private story(): void {
    // Walks the missions by step, passing over those already committed. The first refused request
    // or commit ends the walk, so later steps wait for another call; march makes one after each
    // victory.
    for (const { id, conditions } of missionTable.where({ type: MAIN_MISSIONS }).toSorted((a, b) => a.step - b.step)) {
      const known = this.session.of(mission).missions.find((each) => each.id === id);
      if (known?.status === MissionStatus.Committed) continue;
      if (!this.tries('RPC_Mission_Proxy.async_request', id)) return;
      // Only the first condition is looked at. The three types below are met by a call of their
      // own, while other types get none here and the commit shows whether they are fulfilled.
      const [{ type = 0, num = 0 } = {}] = readConditions(conditions);
      if (type === 1) this.tries('RPC_Mission_Proxy.async_drama', num);
      if (type === 41) this.tries('RPC_Mission_Proxy.async_compelteGuide', num);
      if (type === 7) this.tries('RPC_Game_Proxy.async_rename', 0, `${this.session.player.name}一`, 1);
      if (!this.tries('RPC_Mission_Proxy.async_commit', id)) return;
    }
  }

  private collect(): void {
    this.tries('RPC_Checkpoint_Proxy.async_getHangupAward', true);
    for (let quick = 0; quick < 3; quick++) this.tries('RPC_Checkpoint_Proxy.async_quickFinishHangup', true);
    this.tries('RPC_BenefitSystem_Proxy.async_getDailySignReward');
    for (const { id } of clearRewards())
      if (id < this.checkpoint && !this.session.of(handup).passed.includes(id))
        this.tries('RPC_Checkpoint_Proxy.async_getPassReward', id);
    const known = new Set(this.session.of(mission).missions.map(({ id }) => id));
    for (const { id, type } of missionTable.all())
      if (type !== MAIN_MISSIONS && !known.has(id)) this.tries('RPC_Mission_Proxy.async_request', id);
    // Goes through a copy, since a commit may change the list while it is being read. The same
    // holds for the stacks of the bag below.
    for (const { id, status } of [...this.session.of(mission).missions])
      if (status === MissionStatus.Completed) this.tries('RPC_Mission_Proxy.async_commit', id);
    for (const { id } of dailyActivityTable.all()) this.tries('RPC_DailyActivity_Proxy.async_getActivityRewards', id);
    for (const { uid, id, num } of [...this.session.of(bag).stacks]) {
      const { type = 0, contents = '', effectEx = 0 } = ItemConfig.getCfg(id) ?? {};
      // Fragments are used only once there are enough for effectEx, other gifts at once and as a
      // whole stack. The last argument is the third field of the first entry in contents:
      // "1#2#7&3#4#8" gives 7, and empty contents give 0.
      if ((type === FRAGMENT && num >= effectEx) || GIFTS.includes(type))
        this.tries('RPC_Bag_Proxy.async_use', 1, uid, num, Number(contents.split('&')[0]!.split('#')[2] ?? 0));
    }
  }
  private summon(): void {
    for (const { id, costsList } of summonPoolTable.all()) {
      this.tries('RPC_Summon_Proxy.async_lottery', id, Draw.Free);
      const ticket = costsList.find(({ draw }) => draw === Draw.Once)?.id ?? 0;
      // tickets only: diamonds wait for better use
      while (ItemConfig.getCfg(ticket)?.type === PROP && this.has(ticket))
        if (!this.tries('RPC_Summon_Proxy.async_lottery', id, Draw.Once)) break;
    }
    // The limit is checked before each draw, so exactly 1500 diamonds start none, but a draw begun
    // above that may end below it.
    while (owned(this.session, MoneyId.diamond) > SAVED)
      if (!this.tries('RPC_Summon_Proxy.async_lottery', BEST_POOL, Draw.Ten)) break;
  }
  private has(id: number): boolean {
    return this.session.of(bag).stacks.some((stack) => stack.id === id);
  }

  // ---- what makes stronger

  private grow(): void {
    // Each success starts the search again, because new stars can reorder the party and use up
    // heroes. Others are fused only when nobody in the party can gain a star, and the loop ends
    // when both fail.
    for (let again = true; again; ) again = this.party.some((hero) => this.star(hero)) || this.fuse();
    for (let again = true; again; ) {
      const [lowest] = this.party.toSorted((a, b) => a.level - b.level);
      // The lowest hero who can rise goes first. If one is stuck at level 20, the others may still
      // go from 25 to 26 but no further, so experience isn't heaped on a single hero.
      again = this.party
        .toSorted((a, b) => a.level - b.level)
        .some((hero) => this.stage(hero) || (hero.level <= lowest!.level + 5 && this.level(hero)));
    }
    this.forge();
    for (const hero of this.party) this.dress(hero);
    for (let ship = 1; ship <= SHIPS; ship++) {
      this.tries('RPC_ZhanJian_Proxy.async_unlockZhanJian', ship);
      while (this.tries('RPC_ZhanJian_Proxy.async_upgradeZhanJian', ship, 0));
    }
    for (const career of CAREERS) while (this.learn(career));
    // Comes last, since all the growth above may have changed the party. The inner object maps
    // each hero's roleId to a cell.
    this.tries('RPC_Role_Proxy.async_setArrange', MAIN_LINE, 1, { 0: Object.fromEntries(this.placed(this.party)) });
  }
  private learn(career: number): boolean {
    const level = (this.session.of(guildskill).levels[career] ?? 0) + 1;
    return this.tries('RPC_Guild_Proxy.async_learnGuildSkill', career, level);
  }
  private level(hero: Hero): boolean {
    // An accepted call may leave the level as it was. Without this comparison the loop in grow
    // would take that for progress and might not end.
    const before = hero.level;
    return this.tries('RPC_Role_Proxy.async_upgradeRole', hero.roleId, 1) && hero.level > before;
  }
  private stage(hero: Hero): boolean {
    const due = heroStageTable.get(hero.stage)?.level === hero.level;
    return due && this.tries('RPC_Role_Proxy.async_stageRole', hero.roleId);
  }
  /** Others are raised until they are what the party's next stars are made of. */
  private fuse(): boolean {
    const { party } = this;
    const races = new Set(party.map(({ heroId }) => heroTable.get(heroId)?.phyle));
    // Candidates have fewer than five stars, stand outside the party and share a race with one of
    // its members. Those with the most stars come first, being closest to the goal.
    return this.session
      .of(heroes)
      .heroes.filter(
        (hero) => hero.star < PARTS && !party.includes(hero) && races.has(heroTable.get(hero.heroId)?.phyle),
      )
      .toSorted((a, b) => b.star - a.star)
      .some((hero) => this.star(hero));
  }
  private star(hero: Hero): boolean {
    const party = new Set(this.party.map(({ roleId }) => roleId));
    // Neither the hero nor anybody in the party can be used up, even when a hero outside the party
    // is raised.
    const free = this.session.of(heroes).heroes.filter((each) => each !== hero && !party.has(each.roleId));
    // copies of the party's own heroes are kept for them
    const own = new Set(this.party.map(({ heroId }) => heroId));
    // The three lists are for heroes asked for by id, by race, and without either condition. The
    // call below passes them as separate arguments.
    const given: number[][] = [[], [], []];
    const needs = starNeeds(hero.heroId, hero.star);
    for (const need of needs)
      for (let i = 0; i < need.count; i++) {
        const at = free.findIndex(
          (each) =>
            each.star === need.star &&
            (need.heroId ? each.heroId === need.heroId : !own.has(each.heroId)) &&
            (!need.phyle || heroTable.get(each.heroId)?.phyle === need.phyle),
        );
        // Gives up before any call is made, so an incomplete set costs nobody. Taking each match
        // out of the free heroes keeps one from filling two needs.
        if (at < 0) return false;
        given[need.heroId ? 0 : need.phyle ? 1 : 2]!.push(free.splice(at, 1)[0]!.roleId);
      }
    if (!needs.length || hero.star >= HeroConfig.getMaxStar(hero.heroId)) return false;
    const [same, ofRace, any] = given as [number[], number[], number[]];
    return this.tries('RPC_Role_Proxy.async_starRole', hero.roleId, same, ofRace, {}, any, {});
  }
  /** The party wears one of each at most five times; the rest becomes better pieces. */
  private forge(): void {
    for (const { key, input } of compoundTable.all()) {
      const [id = 0, pieces = 1] = input.split('#').map(Number);
      // With 14 pieces and 3 for each better one, this makes floor((14 - 5) / 3) = 3 and keeps 5.
      // Up to five pieces give zero or less, and nothing is made. If the whole number is refused,
      // a single one is tried.
      const count = Math.floor((owned(this.session, id) - PARTY) / pieces);
      if (count > 0 && !this.tries('RPC_Shop_Proxy.async_compound', { [key]: count }))
        this.tries('RPC_Shop_Proxy.async_compound', { [key]: 1 });
    }
  }
  private dress(hero: Hero): void {
    for (const slot of SLOTS) {
      // Level outweighs grade: level 3 with grade 2 is worth 32, more than level 2 with grade 9 at
      // 29. An empty slot is worth 0.
      const worth = (row?: ItemEquipRow): number => (row ? row.level * GRADES + row.itemLevel : 0);
      const worn = worth(itemEquipTable.get(hero.worn?.[slot]?.id ?? 0));
      const pieces = this.session.of(bag).stacks.flatMap(({ uid, id }) => {
        const row = itemEquipTable.get(id);
        return row?.type === EQUIPMENT && row.subtype === slot && worth(row) > worn ? [{ uid, worth: worth(row) }] : [];
      });
      // Tries the best piece first and moves on to the next if it is refused; the first accepted
      // one settles the slot.
      for (const { uid } of pieces.toSorted((a, b) => b.worth - a.worth))
        if (this.tries('RPC_Equip_Proxy.async_equip', hero.roleId, { [slot]: uid })) break;
    }
  }

  // ---- where it is used

  private march(): void {
    // Losses add up over the whole march and a victory doesn't reset them. A refused challenge
    // ends the march at once.
    for (let losses = 0; losses < LOSSES; ) {
      if (!this.tries('RPC_Checkpoint_Proxy.async_challangeCheckpoint', 0, 0, 0)) return;
      const end = this.counts('finishCopy', () => this.caller.finish(CAMPAIGN, CMD_COMPLETE_CHECKPOINT));
      if (end.failed) losses++;
      else {
        this.won++;
        // A victory may fulfil the current mission, and the next one should be taken up before the
        // next battle.
        this.story();
        continue;
      }
      this.lost++;
    }
  }
  private otherModes(): void {
    for (const { id, code } of copyTable.where({ type: CopyType.Daily }))
      for (let time = 0; time < DAILY; time++) {
        // the highest floor that is open: new ones are fought for, known ones swept
        const isOpen = FLOORS.some((floor) => this.tries('RPC_Copy_Proxy.async_enterDailyCopy', code, floor));
        if (!isOpen) break;
        this.tries('RPC_Copy_Proxy.async_finishCopy', id);
      }
    if (this.session.player.level >= TOWER_LEVEL)
      for (let losses = 0; losses < LOSSES; ) {
        // The floor is noted because the result of the battle isn't returned: an unchanged floor
        // is a loss. Victories go on without a limit until a challenge is refused.
        const before = this.session.of(trialtower).floor;
        if (!this.tries('RPC_CopyTower_Proxy.async_challengeTowerCopy', 0, before + 1)) break;
        this.tries('RPC_Copy_Proxy.async_finishCopy', TOWER);
        if (this.session.of(trialtower).floor === before) losses++;
      }
    // Below level 6 the list is empty, so there is no arena and the loop has no rivals. Asking for
    // the list goes past the books.
    const [arena] = this.session.player.level >= 6 ? this.caller.call('RPC_Arena_Proxy.async_getArenaInfo') : [];
    for (const { entityId } of (arena?.fights ?? []).slice(0, RIVALS))
      if (this.tries('RPC_Arena_Proxy.async_challenge', entityId)) this.tries('RPC_Copy_Proxy.async_finishCopy', ARENA);
    if (this.session.player.level >= 10) {
      const [guilds] = this.caller.call('RPC_Guild_Proxy.async_getGuildList');
      // Stops at the first guild that accepts. Signing is tried in either case, so a membership
      // from an earlier visit is used as well.
      for (const { guildId } of guilds) if (this.tries('RPC_Guild_Proxy.async_joinGuild', guildId)) break;
      this.tries('RPC_Guild_Proxy.async_sign', 1);
    }
  }
}
