import { copyEndlessTable } from '#core/tables/t_copy_endless';
import { skillTable } from '#core/tables/t_skill';
import { Identity } from '#net/Identity';
import { record } from '#net/records';
import { CMD_COMPLETE_ENDLESS, SCompleteEndlessCopy } from '#protocol/copyresult';
import { SEndlessFriendHero, SEndlessHero } from '#protocol/endless';
import type { SFightSide, SMapFightEntity } from '#protocol/fight';
import { CopyType } from '#rules/copies/CopyType';
import { isCanEmploy, NEXT_FLOOR, startFloorOf, TRAIL, TRAIL_BUFFS, type TrailRecords } from '#rules/copies/trail';
import { type Reward, readRewards } from '#rules/items/rewardText';
import { Deed } from '#rules/missions/Deed';
import { Toplist } from '#rules/ranks/Toplist';
import { type Family, Refusal } from '../family';
import { type Challenger, foes } from '../fights/battle';
import { abandon, enter, extras, isFighting, recalls, settle, tellCopyData } from '../fights/copies';
import { earn, send } from '../goods/letters';
import { facts } from '../people/facts';
import { combatOf, heroes, standingOf } from '../people/heroes';
import { lineUpOf } from '../people/lineUps';
import { isNeighbour } from '../people/neighbours';
import { dayOfLevel, paceAt } from '../people/pace';
import { playerOf } from '../people/people';
import { identityOf } from '../people/player';
import { payRanks, rankPlayers } from '../ranks/toplists';
import type { Session } from '../Session';
import { DAY, dayOf, weekOf } from '../time/calendar';
import { period } from '../time/periods';
import { friend } from './friend';
import { checkpointOf } from './handup';

/** One climb, until the first defeat. */
interface Run {
  /** The floor that comes next. */
  floor: number;
  buffs: number[];
  /** Buffs that only help on the next floor. */
  once: number[];
  /** The share of their life that heroes have left: buffs may give them more of it. */
  lives: Record<number, number>;
  hired?: { playerId: number; roleId: number; place: number };
}
interface Goal {
  floor: number;
  /** The heroes who fought. */
  roleIds: number[];
}
interface State {
  best: number;
  /** Floors whose first reward was taken. */
  claimed: number[];
  run?: Run;
}
interface Today {
  best: number;
  /** The highest floor that was paid today. */
  paid: number;
  /** The own hero who helps friends. */
  support: number;
  /** The friend whose hero helps. */
  hired: number;
}

/** Role id of the hired hero, above those of own heroes. */
const HIRED = 100_000;
/** The first floor is as hard as checkpoint 18, each further one by 1.3 checkpoints more. */
const [FIRST, STEP] = [18, 1.3];
/** Before this checkpoint wounds end a climb sooner. */
const LASTING = 82;

const today = period<Today>({
  name: 'trail',
  start: ({ now }) => dayOf(now),
  first: () => ({ best: 0, paid: 0, support: 0, hired: 0 }),
  over(session, { best, paid }) {
    const gains = floorRewards(paid, best);
    if (gains.length) send(session, 'TrailFloors', gains.map(({ id, count }) => `${id}#${count}`).join('&'), best);
  },
});

/** What the floors above one up to another bring together. */
function floorRewards(from: number, to: number): Reward[] {
  const sums = new Map<number, number>();
  for (const row of copyEndlessTable.where({ group: TRAIL }))
    if (row.floor > from && row.floor <= to)
      for (const { id, count } of readRewards(row.floorReward)) sums.set(id, (sums.get(id) ?? 0) + count);
  return [...sums].map(([id, count]) => ({ id, count }));
}
/** Ends the climb and pays the floors above those already paid today. */
function end(session: Session, isSilent: boolean): void {
  const state = today(session);
  const { run } = session.of(trail);
  // the floors below a climb's first one count as passed, also when it is given up there
  if (run) state.best = Math.max(state.best, run.floor - 1);
  session.of(trail).run = undefined;
  // a page that is opened anew can't go on from its last floor
  if (!isFighting(session, TRAIL)) abandon(session, TRAIL);
  if (state.best <= state.paid) return;
  earn(session, 'BagFull', floorRewards(state.paid, state.best), isSilent);
  state.paid = state.best;
  tellCopyData(session, TRAIL);
}

// ---- heroes of friends

const strongest = (session: Session): number =>
  Math.max(0, ...session.of(heroes).heroes.map(({ roleId }) => combatOf(standingOf(session, roleId))));
/** Heroes who were lent may have been used up since. */
const owns = (session: Session, roleId: number): boolean =>
  session.of(heroes).heroes.some((hero) => hero.roleId === roleId);
/** Neighbours always lend the best of their party. */
function supportOf(session: Session): number {
  const { support } = today(session);
  if (!isNeighbour(session)) return owns(session, support) ? support : 0;
  const party = lineUpOf(session, CopyType.Trail).toSorted((a, b) => combatOf(b) - combatOf(a));
  return party[0]?.roleId ?? 0;
}
/** Whose hero is hired, as long as he is there. */
function lenderOf(session: Session): Session | undefined {
  const { hired } = today(session);
  const lender = hired ? session.world.session(hired) : undefined;
  return lender && supportOf(lender) ? lender : undefined;
}
/** Whether a friend climbs with a hero of that number. */
const isLent = (session: Session, roleId: number): boolean =>
  session.of(friend).friends.some((id) => {
    const { hired } = session.world.session(id).of(trail).run ?? {};
    return hired?.playerId === session.player.id && hired.roleId === roleId;
  });
function tellHero(session: Session, roleId: number): Partial<SEndlessHero> {
  const hero = standingOf(session, roleId);
  return { roleId, heroId: hero.heroId, level: hero.level, star: hero.star, combat: combatOf(hero) };
}
/** The line-up with its wounds and buffs, and who was hired. */
function partyOf(session: Session, { lives, buffs, once, hired }: Run): Challenger[] {
  const own: Challenger[] = lineUpOf(session, CopyType.Trail).filter(({ place }) => place !== hired?.place);
  if (hired) {
    const lender = session.world.session(hired.playerId);
    if (owns(lender, hired.roleId))
      own.push({ ...standingOf(lender, hired.roleId, hired.place), roleId: HIRED + hired.roleId });
  }
  return own.flatMap((one) => {
    const lifeShare = lives[one.roleId!];
    return lifeShare === 0 ? [] : [{ ...one, lifeShare, extras: [...(one.extras ?? []), ...buffs, ...once] }];
  });
}

/** Floors one after the other until the first defeat. Wounds and chosen buffs stay. */
export const trail: Family<State, object> = {
  name: 'trail',
  start: () => ({ best: 0, claimed: [] }),
  share: () => ({}),
  next: ({ now }) => weekOf(now) + 7 * DAY,
  due: (world, server) => payRanks(world, server, Toplist.Trail, 'TrailRank'),
  day: (session) => tellCopyData(session, TRAIL),
  knows(session, roleId) {
    const { lives = {} } = session.of(trail).run ?? {};
    return roleId in lives || roleId === today(session).support || isLent(session, roleId);
  },
  arranged(session, copyType) {
    // changing the line-up ends the present climb
    if (copyType === CopyType.Trail) end(session, false);
  },
  grown(session) {
    // wounds end a neighbour's climb before floors get too hard
    const climbed = Math.floor(((checkpointOf(session) - FIRST) / STEP) * 0.8);
    const floors = copyEndlessTable.where({ group: TRAIL }).filter(({ floor }) => floor <= climbed);
    const best = floors.at(-1)?.floor ?? 0;
    Object.assign(session.of(trail), {
      best,
      claimed: floors.filter((row) => row.firstReward).map(({ floor }) => floor),
    });
  },
  calls: {
    'RPC_Endless_Proxy.async_enterCopy': (session, skillId, place) => {
      const state = session.of(trail);
      const isNew = !state.run;
      const run = (state.run ??= { floor: startFloorOf(state.best), buffs: [], once: [], lives: {} });
      const row = copyEndlessTable.where({ group: TRAIL, floor: run.floor })[0];
      if (!row) throw new Refusal('RowMissing');
      const buff = skillId ? skillTable.get(skillId) : undefined;
      if (skillId && (buff?.type !== TRAIL_BUFFS.type || buff.typeEx !== TRAIL_BUFFS.typeEx))
        throw new Refusal('BadParameter');
      if (buff) (buff.trigger === NEXT_FLOOR ? run.once : run.buffs).push(skillId);
      if (place && isNew) {
        const lender = lenderOf(session);
        if (!lender) throw new Refusal('LentHeroGone');
        run.hired = { playerId: lender.player.id, roleId: supportOf(lender), place };
      }
      const own = partyOf(session, run);
      const goal: Goal = { floor: run.floor, roleIds: own.map(({ roleId = 0 }) => roleId) };
      enter(session, TRAIL, { foe: foes(row.copyMonsterId), own, goal, isFree: !isNew, isUnlimited: true });
      run.once = [];
    },
    'RPC_Endless_Proxy.async_getLayerReward': (session, isQuit) => {
      if (isQuit) abandon(session, TRAIL);
      end(session, !isQuit);
    },
    'RPC_Endless_Proxy.async_getFirstReward': (session, floor) => {
      const state = session.of(trail);
      const rewards = copyEndlessTable.where({ group: TRAIL, floor })[0]?.firstReward;
      if (!rewards || state.best < floor) throw new Refusal('ConditionNotMet');
      if (state.claimed.includes(floor)) throw new Refusal('RewardTaken');
      state.claimed.push(floor);
      earn(session, 'BagFull', rewards);
      tellCopyData(session, TRAIL);
    },
    'RPC_Endless_Proxy.async_support': (session, roleId) => {
      const state = today(session);
      if (supportOf(session)) throw new Refusal('TimesUsedUp');
      standingOf(session, roleId);
      state.support = roleId;
    },
    'RPC_Endless_Proxy.async_getMySupport': (session) => {
      const support = supportOf(session);
      return [record(SEndlessHero, support ? tellHero(session, support) : {})];
    },
    'RPC_Endless_Proxy.async_getFriendSupport': (session) => {
      const { world } = session;
      const lenders = session.of(friend).friends.map((id) => world.session(id));
      const lent = lenders.filter(supportOf).map((each) =>
        record(SEndlessFriendHero, {
          entityId: identityOf(each),
          name: each.player.name,
          ...tellHero(each, supportOf(each)),
        }),
      );
      const lender = lenderOf(session);
      return [lent, lender ? identityOf(lender) : new Identity()];
    },
    'RPC_Endless_Proxy.async_employ': (session, who) => {
      const lender = playerOf(session.world, who);
      const roleId = session.of(friend).friends.includes(who.id) ? supportOf(lender) : 0;
      if (!roleId) throw new Refusal('NotFriend');
      if (!isCanEmploy(combatOf(standingOf(lender, roleId)), strongest(session))) throw new Refusal('ConditionNotMet');
      today(session).hired = who.id;
    },
    'RPC_Endless_Proxy.async_unEmploy': (session) => {
      today(session).hired = 0;
    },
  },
};

settle<SCompleteEndlessCopy, Goal>(CopyType.Trail, CMD_COMPLETE_ENDLESS, (session, { goal, won, lives, info }) => {
  const state = session.of(trail);
  const { floor, roleIds } = goal;
  const { run } = state;
  const day = today(session);
  if (won) state.best = Math.max(state.best, floor);
  // the floors below the first one of a climb count as passed, too
  day.best = Math.max(day.best, won ? floor : floor - 1);
  if (!won) state.run = undefined;
  else if (run?.floor === floor) {
    run.floor++;
    const [own] = info.sides as SFightSide[];
    for (const [i, roleId] of roleIds.entries())
      run.lives[roleId] = lives[i]! / (own!.entities[i] as SMapFightEntity).maxLife;
  }
  tellCopyData(session, TRAIL);
  return record(SCompleteEndlessCopy, { layer: floor });
});
// a page whose line was lost between two floors goes on from the last one
recalls.set(CopyType.Trail, (session) => {
  const { run } = session.of(trail);
  return run && record(SCompleteEndlessCopy, { layer: run.floor - 1, copyCode: TRAIL });
});
extras.set(CopyType.Trail, (session): TrailRecords => {
  const { best, claimed } = session.of(trail);
  const { best: todayBest, paid } = today(session);
  return {
    extend: { 1: best, 2: todayBest, 3: paid },
    extendEx: Object.fromEntries(claimed.map((floor) => [floor, 1])),
  };
});
const floorOf = (session: Session): number => {
  if (!isNeighbour(session)) return session.of(trail).best;
  const { checkpoint } = paceAt(dayOfLevel(session.player.level));
  const last = copyEndlessTable.where({ group: TRAIL }).at(-1)?.floor ?? 0;
  const beyond = Math.max(0, checkpoint - FIRST);
  return Math.min(last, Math.floor((beyond / STEP) * Math.min(1, beyond / (LASTING - FIRST))));
};
rankPlayers(Toplist.Trail, (session) => ({ value: floorOf(session), value2: heroes.power(session) }));
facts.set(Deed.TrailFloor, (session) => session.of(trail).best);
