/*
 * Lifts weaker heroes to a level set by the player's best ones, and beside that strengthens
 * heroes, turns experience into liquid and creates guests that leave after a time. Calls check a
 * request and change the player's state; afterwards `follow` compares the squad with the one last
 * told and passes a new level on to the seated heroes. Brewing is worked out from stored times
 * when it is looked at, through `refine`. Moments that must happen by themselves go through `plan`
 * into a shared table of ends, which `next` and `due` read to wake `live`.
 */
import { OpenConfig } from '#core/config/OpenConfig';
import { constTable } from '#core/tables/t_const';
import { heroTalentTable } from '#core/tables/t_hero_talent';
import { skillTable } from '#core/tables/t_skill';
import { steleLevelTable } from '#core/tables/t_stele_level';
import { type SteleSacredSquadRow, steleSacredSquadTable } from '#core/tables/t_stele_sacred_squad';
import { steleSlotTable } from '#core/tables/t_stele_slot';
import { record } from '#net/records';
import {
  CMD_AICHEMY_INFO,
  CMD_CREATE_HERO_DELETE,
  CMD_MIGIC_LIQUID_INFO,
  CMD_STELE_ATTRIBUTE,
  CMD_STELE_CREATE_INFO,
  CMD_STELE_SLOTS,
  CMD_STELE_SQUAD_INFO,
  SAichemyInfo,
  SMagicLiquidInfo,
  SSteleAttribute,
  SSteleCreateInfo,
  SSteleSlot,
  SSteleSlotInfo,
  SSteleSquad,
} from '#protocol/stele';
import { SIntIntPair } from '#protocol/value';
import { canReach } from '#rules/heroes/canReach';
import { HeroConfig } from '#rules/heroes/HeroConfig';
import { RUNE_LEFT } from '#rules/heroes/mayWear';
import { LIQUID, Oper, OWN_LEVELS, paidLevels, restHours, SQUAD, SQUAD_STARS } from '#rules/heroes/stele';
import { TALENT_STARS } from '#rules/heroes/talents';
import { readRewards } from '#rules/items/rewardText';
import { MoneyId } from '#rules/player/MoneyId';
import { type Bonus, type Family, Refusal, readBonuses, tell } from '../family';
import { canPay, give, pay } from '../goods/bag';
import { giveHero, growing, type Hero, heroChanged, heroes, heroesChanged, heroOf, tellPower } from '../people/heroes';
import type { Session } from '../Session';
import { DAY, HOUR, weekOf } from '../time/calendar';
import { period } from '../time/periods';
import type { World } from '../World';
import { leave, takeOff } from './hero/equip';
import { outgrow } from './heropalace';

/**
 * A seat outlives its hero: taking the hero out leaves `roleId` 0 and a `cool` time in place. Code
 * that walks the seats must therefore skip a `roleId` of 0.
 */
interface Seat {
  roleId: number;
  /** The hero's own level, which it gets back. */
  oldLevel: number;
  /** Until this time nobody can take the slot. */
  cool: number;
}
interface State {
  /**
   * Slots open in order, so those from 1 to this number are open.
   */
  opened: number;
  seats: Record<number, Seat>;
  /** Levels bought beyond those that heroes reach by themselves. */
  bought: number;
  /**
   * While this is 0, heroes get no bonus from it, but the alchemy already reads the row of level
   * 1.
   */
  amplification: number;
  /** The most stars that a squad ever had. */
  stars: number;
  /** What is being brewed: units left, the experience of each, when the next is done, and what can be collected. */
  brew: { left: number; experience: number; time: number; next: number };
  liquid: number;
  /** Heroes that stay for a time, and when they leave. */
  guests: Record<number, number>;
  /** Who left while the player was away, and what kind of hero that was; he hears of it when he comes. */
  parted?: Record<number, number>;
  /** The squad and its level as the player knows them. */
  told?: string;
}
/** When something next happens to each player. */
type Ends = Record<number, number>;

const creations = period({ name: 'creations', start: ({ now }) => weekOf(now), first: () => ({ count: 0 }) });

const seatOf = (session: Session, { roleId }: Hero): Seat | undefined =>
  Object.values(session.of(stele).seats).find((seat) => seat.roleId === roleId);
export const isLifted = (session: Session, hero: Hero): boolean => !!seatOf(session, hero);
/** Whether a hero stays for a time only. */
export const isGuest = (session: Session, { roleId }: Hero): boolean => roleId in session.of(stele).guests;
/** The level that a hero has reached without the stele. */
export const ownLevel = (session: Session, hero: Hero): number => seatOf(session, hero)?.oldLevel ?? hero.level;
/** Changes a hero's own level. A lifted hero stays lifted. */
export function setOwnLevel(session: Session, hero: Hero, level: number): void {
  const seat = seatOf(session, hero);
  if (seat) {
    seat.oldLevel = level;
    session.push(CMD_STELE_SLOTS, slotRecord(session));
  } else hero.level = level;
}
/**
 * Ranks by own level, so a lifted hero cannot enter on borrowed levels, and leaves guests out.
 * Ties go to more stars, then to the lower `roleId`, which keeps the order steady for the
 * comparison in `follow`. `filter` makes a new array, so the sort leaves the saved list of heroes
 * as it is.
 */
function squadOf(session: Session): Hero[] {
  const { guests } = session.of(stele);
  const level = (hero: Hero): number => ownLevel(session, hero);
  return session
    .of(heroes)
    .heroes.filter(({ roleId }) => !guests[roleId])
    .sort((a, b) => level(b) - level(a) || b.star - a.star || a.roleId - b.roleId)
    .slice(0, SQUAD);
}
const stars = (squad: readonly Hero[]): number[] => squad.map(({ star }) => star);
/** The stele's level: the lowest of the squad. At the heroes' highest level, levels that were bought are added. */
function levelOf(session: Session, squad: readonly Hero[]): number {
  // An incomplete squad gives level 1, whatever its heroes have reached.
  if (squad.length < SQUAD) return 1;
  const lowest = Math.min(...squad.map((hero) => ownLevel(session, hero)));
  // With 3 levels bought, a lowest of `OWN_LEVELS` gives `OWN_LEVELS + 3`; one level less gives
  // just that lower level. The bought ones stay stored and count again once the squad is back.
  return lowest >= OWN_LEVELS ? lowest + session.of(stele).bought : lowest;
}

// ---- what the player is told

function squadRecord(session: Session): SSteleSquad {
  const squad = squadOf(session);
  return record(SSteleSquad, {
    steleLevel: levelOf(session, squad),
    squad: Object.fromEntries(squad.map(({ roleId }, i) => [i + 1, roleId])),
  });
}
const slotRecord = (session: Session): SSteleSlotInfo => {
  const { opened, seats } = session.of(stele);
  // Slots that were not used yet are sent too, with zeros. `isLock` is 1 for an open slot: with
  // `opened` at 2, slots 1 and 2 carry 1 and slot 3 carries 0.
  const slots = steleSlotTable.all().map(({ id }) => {
    const { roleId = 0, oldLevel = 0, cool = 0 } = seats[id] ?? {};
    return record(SSteleSlot, { slot: id, isLock: Number(id <= opened), coolDownDt: cool, heroId: roleId, oldLevel });
  });
  return record(SSteleSlotInfo, { slot: slots });
};
/**
 * Counted in ten-thousandths: 30 stars at a table value of 100 would make 3000, and `starGains`
 * would then turn an attribute of 500 into 150.
 */
const additionOf = (session: Session): number => session.of(stele).stars * (constTable.get('SteleSquad')?.value ?? 0);
/** Life, attack and defence that the stars add at a level of the amplification. */
function starGains(session: Session, level: number): number[] {
  const attributes = readBonuses(steleSacredSquadTable.get(level)?.attributes);
  return [0, 1, 2].map((code) => {
    const value = attributes.find(([, of]) => of === code)?.[2] ?? 0;
    return Math.floor((value * additionOf(session)) / 10_000);
  });
}
function attributeRecord(session: Session): SSteleAttribute {
  const { amplification: level, stars: totalStar } = session.of(stele);
  const [life = 0, damage = 0, defence = 0] = starGains(session, level);
  const next = steleSacredSquadTable.get(level + 1) ? level + 1 : level;
  const [nextLift = 0, nextDamage = 0, nextDefence = 0] = starGains(session, next);
  const addition = additionOf(session);
  return record(SSteleAttribute, {
    level,
    life,
    damage,
    defence,
    nextLift,
    nextDamage,
    nextDefence,
    totalStar,
    addition,
  });
}
const createRecord = (session: Session): SSteleCreateInfo => {
  const guests = Object.keys(session.of(stele).guests).map((roleId) => [roleId, 1]);
  return record(SSteleCreateInfo, { createCount: creations(session).count, createHero: Object.fromEntries(guests) });
};

// ---- alchemy

/** The alchemy has the level of the amplification. */
const refining = (session: Session): SteleSacredSquadRow =>
  steleSacredSquadTable.get(Math.max(1, session.of(stele).amplification))!;
/** Collects all units that are done by now. */
function refine(session: Session): void {
  const state = session.of(stele);
  const { brew } = state;
  // `next` moves on by the brewing time, not from the present, so a late call loses nothing. With
  // 5 units of 10 minutes, a call after 25 minutes yields 2 and leaves the next due at minute 30.
  // A second call at the same moment changes nothing.
  while (brew.left && brew.next <= session.now) {
    brew.left--;
    state.liquid++;
    brew.next += brew.time;
  }
}
/**
 * Settles finished units before reading, so building this record also changes the state. The end
 * counts the units after the next one: 3 left, 10 minutes each and the next at minute 30 give
 * minute 50.
 */
function brewRecord(session: Session): SAichemyInfo {
  refine(session);
  const { brew, liquid } = session.of(stele);
  return record(SAichemyInfo, {
    remainEXP: brew.left * brew.experience,
    finishTime: brew.left ? brew.next + (brew.left - 1) * brew.time : 0,
    nextLiquidTime: brew.left ? brew.next : 0,
    curLiquidNum: liquid,
  });
}
const liquidRecord = (session: Session): SMagicLiquidInfo => {
  const { level, seconds: effic, experience: exch } = refining(session);
  return record(SMagicLiquidInfo, { level, effic, exch, aichemy: brewRecord(session) });
};

// ---- moments

function plan(session: Session): void {
  const { brew, guests } = session.of(stele);
  // Keeps one moment per player, the earliest of guest departures and the next unit: a guest
  // leaving in 7 days and a unit due in 10 minutes give 10 minutes. With nothing ahead the entry
  // goes, so the player is not woken.
  const moments = [...Object.values(guests), ...(brew.left ? [brew.next] : [])];
  const ends = session.shared(stele);
  if (moments.length) ends[session.player.id] = Math.min(...moments);
  else delete ends[session.player.id];
}
const tellParted = (session: Session, roleId: number, heroId: number): void =>
  session.push(CMD_CREATE_HERO_DELETE, record(SIntIntPair, { first: heroId, second: roleId }));
function live(session: Session): void {
  const state = session.of(stele);
  const { guests } = state;
  session.push(CMD_AICHEMY_INFO, brewRecord(session));
  for (const [id, until] of Object.entries(guests)) {
    if (until > session.now) continue;
    const roleId = Number(id);
    // The kind of hero has to be read before `leave` takes the hero away, as the notice needs it.
    const { heroId } = heroOf(session, roleId);
    delete guests[roleId];
    leave(session, [roleId]);
    if (session.isOnline) tellParted(session, roleId, heroId);
    else state.parted = { ...state.parted, [roleId]: heroId };
  }
  // Replaces the moment that has just passed; otherwise `due` would find it again at its next
  // turn.
  plan(session);
}

/** Updates the squad after heroes have changed, and the lifted heroes after the squad. */
function follow(session: Session): void {
  const state = session.of(stele);
  if (!state.amplification && session.player.level >= OpenConfig.levelOf('Stele')) {
    state.amplification = 1;
    session.push(CMD_STELE_ATTRIBUTE, attributeRecord(session));
    heroesChanged(session);
  }
  const squad = squadOf(session);
  const level = levelOf(session, squad);
  // Level and members in order make a fingerprint, such as `100,3,5,8,9,12`. While it stays the
  // same, the seats are not gone through again and no squad record is sent.
  const told = [level, ...squad.map(({ roleId }) => roleId)].join();
  // Less than a full squad counts as 0 stars, and the stored number does not fall: after 50, a
  // squad with 40 changes nothing.
  const best = squad.length < SQUAD ? 0 : stars(squad).reduce((sum, star) => sum + star, 0);
  if (best > state.stars) {
    state.stars = best;
    session.push(CMD_STELE_ATTRIBUTE, attributeRecord(session));
    if (state.amplification) heroesChanged(session);
  }
  if (told === state.told) return;
  state.told = told;
  session.push(CMD_STELE_SQUAD_INFO, squadRecord(session));
  for (const { roleId, oldLevel } of Object.values(state.seats)) {
    // A hero whose own level exceeds the stele's keeps its own: a stele at 20 leaves one of 35 at
    // 35.
    const lifted = Math.max(level, oldLevel);
    const hero = roleId ? heroOf(session, roleId) : undefined;
    if (!hero || hero.level === lifted) continue;
    hero.level = lifted;
    outgrow(session, hero);
    heroChanged(session, hero);
  }
  tellPower(session);
}

/** Heroes who left the stele before an update may still wear a rune where nobody can reach it. */
function freeRunes(session: Session): void {
  for (const hero of session.of(heroes).heroes) {
    if (hero.level >= RUNE_LEFT.level || !hero.worn?.[RUNE_LEFT.slot]) continue;
    takeOff(session, hero, RUNE_LEFT.slot);
    heroChanged(session, hero);
  }
}

/** Refuses talents for a guest that no own hero has learned, whose slot its star doesn't open, or that it has twice. */
function checkTalents(session: Session, star: number, talents: Record<number, number>): void {
  const known = session.of(heroes).heroes.flatMap((hero) => Object.values(hero.talents ?? {}));
  // Talents are compared by series, so a known skill vouches for another of the same series.
  const series = (id: number): number | undefined => skillTable.get(id)?.series;
  const isRight = Object.entries(talents).every(
    ([slot, id]) =>
      star >= (TALENT_STARS[Number(slot) - 1] ?? Number.POSITIVE_INFINITY) &&
      heroTalentTable.where({ series: series(id) ?? 0 })[0] &&
      known.some((each) => series(each) === series(id)),
  );
  // Two picks of one series shrink the set below the list, 1 against 2, and are refused. An empty
  // choice passes both checks.
  const chosen = Object.values(talents).map(series);
  if (!isRight || new Set(chosen).size < chosen.length) throw new Refusal('BadParameter');
}

/**
 * The five best heroes set a level to which others are lifted. Also strengthens all heroes, brews experience, and
 * creates guests.
 */
export const stele: Family<State, Ends> = {
  name: 'stele',
  start: () => ({
    opened: 0,
    seats: {},
    bought: 0,
    amplification: 0,
    stars: 0,
    liquid: 0,
    guests: {},
    brew: { left: 0, experience: 0, time: 0, next: 0 },
  }),
  share: () => ({}),
  data: [
    tell(CMD_STELE_SQUAD_INFO, squadRecord),
    tell(CMD_STELE_ATTRIBUTE, attributeRecord),
    tell(CMD_MIGIC_LIQUID_INFO, liquidRecord),
    tell(CMD_AICHEMY_INFO, brewRecord),
    tell(CMD_STELE_SLOTS, slotRecord),
    tell(CMD_STELE_CREATE_INFO, createRecord),
  ],
  day: (session) => session.push(CMD_STELE_CREATE_INFO, createRecord(session)),
  came(session) {
    const state = session.of(stele);
    for (const [roleId, heroId] of Object.entries(state.parted ?? {})) tellParted(session, Number(roleId), heroId);
    delete state.parted;
    freeRunes(session);
  },
  after: follow,
  // `Math.min` of nothing is `Infinity`, so a server without plans has no next moment.
  next: (world, server) => Math.min(...Object.values(world.shared(stele, server))),
  due(world: World, server, time) {
    for (const [id, end] of Object.entries(world.shared(stele, server)))
      if (end <= time) live(world.session(Number(id)));
  },
  // Still knows a guest that left while the player was away, until `came` has told of it and
  // cleared the list.
  knows(session, roleId) {
    const { guests, parted = {} } = session.of(stele);
    return roleId in guests || roleId in parted;
  },
  holds(session, hero) {
    if (isGuest(session, hero)) return 'HeroForATime';
    return isLifted(session, hero) ? 'HeroInStele' : undefined;
  },
  common(session) {
    const { amplification } = session.of(stele);
    if (!amplification) return [];
    const own = readBonuses(steleSacredSquadTable.get(amplification)!.attributes);
    const ofStars = starGains(session, amplification).map((value, code): Bonus => [0, code, value]);
    return [...own, ...ofStars];
  },
  calls: {
    'RPC_ResonanceStele_Proxy.async_unlockSlot': (session, slot) => {
      const state = session.of(stele);
      const row = steleSlotTable.get(state.opened);
      if (row?.id !== slot) throw new Refusal('BadParameter');
      const [item, instead] = readRewards(row.cost);
      pay(session, [canPay(session, [item!]) ? item! : instead!]);
      state.opened++;
      session.push(CMD_STELE_SLOTS, slotRecord(session));
    },
    'RPC_ResonanceStele_Proxy.async_refreshSlot': (session) => session.push(CMD_STELE_SLOTS, slotRecord(session)),
    'RPC_ResonanceStele_Proxy.async_operSteleSquad': (session, roleId, slot, oper) => {
      const state = session.of(stele);
      const hero = heroOf(session, roleId);
      const seat = state.seats[slot];
      if (oper === Oper.PutIn) {
        const squad = squadOf(session);
        const isTaken = !!seat && (seat.roleId > 0 || seat.cool > session.now);
        if (isGuest(session, hero) || isLifted(session, hero)) throw new Refusal('BadParameter');
        if (slot < 1 || slot > state.opened || isTaken || squad.includes(hero)) throw new Refusal('BadParameter');
        // The current level can be saved as the own one because a lifted hero was refused above;
        // without that, a borrowed level would be stored and given back later.
        state.seats[slot] = { roleId, oldLevel: hero.level, cool: 0 };
        // Cannot lower the hero: whoever is outside a full squad has an own level no higher than
        // its lowest.
        hero.level = levelOf(session, squad);
      } else {
        if (!seat || seat.roleId !== roleId) throw new Refusal('BadParameter');
        hero.level = seat.oldLevel;
        // the place of a rune may close with the level, and nobody can reach into a closed one
        outgrow(session, hero);
        // The seat stays as an empty one to carry the rest time, which a later `PutIn` checks.
        state.seats[slot] = { roleId: 0, oldLevel: 0, cool: session.now + restHours() * HOUR };
      }
      session.push(CMD_STELE_SLOTS, slotRecord(session));
      heroChanged(session, hero);
      tellPower(session);
    },
    'RPC_ResonanceStele_Proxy.async_upgradeSteleSquad': (session) => {
      const squad = squadOf(session);
      const level = levelOf(session, squad);
      const row = steleLevelTable.get(level + 1);
      if (!row || !paidLevels(level, stars(squad))) throw new Refusal('BadParameter');
      pay(session, row.cost);
      // The level itself is not stored here; `levelOf` adds the purchase, and `follow` then
      // carries it to the seats.
      session.of(stele).bought++;
      return [level + 1];
    },
    'RPC_ResonanceStele_Proxy.async_upgradeSteleAmpl': (session) => {
      const state = session.of(stele);
      if (!steleSacredSquadTable.get(state.amplification + 1)) throw new Refusal('BadParameter');
      pay(session, refining(session).cost);
      // Finished units must be settled at the old pace before the time changes. The unit in
      // progress keeps its end, since `next` is not touched below.
      refine(session);
      state.amplification++;
      // what is still to be brewed takes the time that the page names from now on
      state.brew.time = refining(session).seconds * 1000;
      session.push(CMD_STELE_ATTRIBUTE, attributeRecord(session));
      session.push(CMD_MIGIC_LIQUID_INFO, liquidRecord(session));
      heroesChanged(session);
      return [state.amplification];
    },
    'RPC_ResonanceStele_Proxy.async_inputEXP': (session, id, amount) => {
      // Clears a brew that has run out, which would otherwise still count as busy below.
      refine(session);
      const { brew } = session.of(stele);
      const { seconds, experience, maxPut } = refining(session);
      // At 1000 experience a unit, 5000 makes 5, while 1500 makes 1.5 and is refused. A brew that
      // still has units left cannot be added to.
      const left = amount / experience;
      if (id !== MoneyId.heroExp || brew.left || !Number.isInteger(left) || left < 1 || left > maxPut)
        throw new Refusal('BadParameter');
      pay(session, [{ id, count: amount }]);
      const time = seconds * 1000;
      // The experience per unit is kept with the brew, so what comes back does not depend on a
      // later amplification.
      Object.assign(brew, { left, experience, time, next: session.now + time });
      plan(session);
      session.push(CMD_AICHEMY_INFO, brewRecord(session));
    },
    'RPC_ResonanceStele_Proxy.async_getBackEXP': (session) => {
      refine(session);
      const { brew } = session.of(stele);
      // A unit that is partly brewed comes back in full: 3 left at 1000 each return 3000.
      const count = brew.left * brew.experience;
      if (!count) throw new Refusal('BadParameter');
      brew.left = 0;
      give(session, [{ id: MoneyId.heroExp, count }]);
      plan(session);
      session.push(CMD_AICHEMY_INFO, brewRecord(session));
      return [MoneyId.heroExp, count];
    },
    'RPC_ResonanceStele_Proxy.async_getMagicLiquid': (session) => {
      refine(session);
      const state = session.of(stele);
      const count = state.liquid;
      if (!count) throw new Refusal('BadParameter');
      give(session, [{ id: LIQUID, count }]);
      state.liquid = 0;
      return [LIQUID, count];
    },
    'RPC_ResonanceStele_Proxy.async_create': (session, roleId, talents) => {
      const { map: cost = '', value2: most = 0, value3: days = 0 } = constTable.get('ResonanceCreate') ?? {};
      const { heroId } = heroOf(session, roleId);
      const squad = squadOf(session);
      const total = stars(squad).reduce((sum, each) => sum + each, 0);
      // The average of the squad, rounded down: 33 stars among 5 make 6.
      const star = Math.floor(total / SQUAD);
      const week = creations(session);
      if (week.count >= most) throw new Refusal('TimesUsedUp');
      if (squad.length < SQUAD || total < SQUAD_STARS || !canReach(heroId, star)) throw new Refusal('BadParameter');
      if (isGuest(session, heroOf(session, roleId))) throw new Refusal('HeroForATime');
      checkTalents(session, star, talents);
      pay(session, cost);
      // Counted after the checks and the payment, so a request refused there does not use up a
      // creation of the week.
      week.count++;
      const guest = giveHero(session, heroId, star);
      const level = levelOf(session, squad);
      // Marks the hero as a guest, which keeps it out of the squad and out of the seats; `live`
      // removes it once this time is reached.
      session.of(stele).guests[guest.roleId] = session.now + days * DAY;
      growing(session, guest, () =>
        Object.assign(guest, { level, stage: HeroConfig.getMaxStage(heroId, star), talents }),
      );
      plan(session);
      session.push(CMD_STELE_CREATE_INFO, createRecord(session));
    },
  },
};
