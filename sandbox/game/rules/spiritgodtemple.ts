import { constTable } from '#core/tables/t_const';
import { copyTable } from '#core/tables/t_copy';
import { type CopyValhallaRow, copyValhallaTable } from '#core/tables/t_copy_valhalla';
import { record } from '#net/records';
import { CMD_COMPLETE_VALHALLA, SCompleteValhalla } from '#protocol/copyresult';
import { CMD_PLAYER_VALHALLA_INFO, SPlayerValhallaInfos } from '#protocol/misc';
import { ActivityType } from '#rules/activities/ActivityType';
import { CopyType } from '#rules/copies/CopyType';
import { AGAIN, FIRST, floorOf, VALHALLA } from '#rules/copies/valhalla';
import { readRewards } from '#rules/items/rewardText';
import { Toplist } from '#rules/ranks/Toplist';
import { type Family, Refusal, tell } from '../family';
import { type Foe, foes } from '../fights/battle';
import { enter, settle } from '../fights/copies';
import { during, findRun, runOfType, tellAfterSwitch } from '../goods/activities';
import { pay } from '../goods/bag';
import { earn } from '../goods/letters';
import { heroes } from '../people/heroes';
import { isNeighbour } from '../people/neighbours';
import { payRanks, rankPlayers } from '../ranks/toplists';
import type { Session } from '../Session';
import { DAY, dayOf } from '../time/calendar';
import { lastRun, period } from '../time/periods';
import type { World } from '../World';
import { hurtOf } from './guild/strikes';

interface Climb {
  /** The first floor that isn't cleared, and the life left to its boss. */
  floor: number;
  blood: number;
  challenges: number;
  /** How many of them were bought; they are used last. */
  bought?: number;
  /** The last day whose challenges were added. */
  day: number;
  /** The boss's life before the last, lost fight; 0 once the player has accepted its result. */
  before: number;
  /** When the last floor was cleared, and how. */
  clearedAt: number;
  videoId: number;
}
interface Goal {
  floor: number;
  kind: number;
  before: number;
}

const CLIMB = 'valhalla';
const DAILY = 3;
const PURCHASES = 5;
const REPEATS = 3;
/** Neighbours clear floors that need a little less than their power; one in so many buys a challenge a day. */
const ENOUGH = 0.9;
const BUYERS = 4;

const most = (): number => constTable.get('Valhalla')?.value ?? 0;
const climbOf = during(CLIMB, ActivityType.Valhalla, (session): Climb => {
  const day = dayOf(session.now);
  const blood = floorOf(1)!.bossHp;
  return { floor: 1, blood, challenges: most(), day, before: 0, clearedAt: 0, videoId: 0 };
});
const today = period({
  name: 'valhalla.day',
  start: ({ now }) => dayOf(now),
  first: () => ({ bought: 0, repeated: 0 }),
});

/** The player's climb. Each midnight adds some challenges, up to a limit; bought ones come on top. */
function current(session: Session): Climb {
  const climb = climbOf(session);
  const day = dayOf(session.now);
  const days = Math.round((day - climb.day) / DAY);
  if (days > 0) {
    const free = climb.challenges - (climb.bought ?? 0);
    climb.challenges += Math.max(0, Math.min(most() - free, days * DAILY));
    climb.day = day;
  }
  return climb;
}
function infoOf(session: Session): SPlayerValhallaInfos | null {
  if (!findRun(session, ActivityType.Valhalla)) return null;
  const { floor, blood, challenges, videoId } = current(session);
  const { bought, repeated } = today(session);
  return record(SPlayerValhallaInfos, {
    floor,
    blood,
    videoId,
    challengeNum: challenges,
    challengeBuy: PURCHASES - bought,
    reChallengeNum: REPEATS - repeated,
  });
}
const tellInfo = (session: Session): void => session.push(CMD_PLAYER_VALHALLA_INFO, infoOf(session));
tellAfterSwitch(ActivityType.Valhalla, tellInfo);

/** The guardian of a floor. Its wounds stay. */
function guardianOf({ copyMonsterId, bossHp }: CopyValhallaRow, life: number): Foe {
  const { force, ...foe } = foes(copyMonsterId);
  return { ...foe, force: [{ ...force[0]!, attributes: { maxLife: bossHp }, life }] };
}

/** The last moment of the event; 0 while it is closed. */
function endOf(world: World, server: number): number {
  const anybody = world.everyone(server)[0];
  const end = anybody && findRun(anybody, ActivityType.Valhalla)?.endDt;
  return end ? end - 1 : 0;
}

/** A tower whose bosses keep their wounds between fights. */
export const spiritgodtemple: Family<object, object> = {
  name: 'valhalla',
  start: () => ({}),
  share: () => ({}),
  next(world, server) {
    const end = endOf(world, server);
    return end > world.now ? end : dayOf(world.now) + DAY;
  },
  due(world, server, time) {
    if (time === endOf(world, server)) payRanks(world, server, Toplist.Valhalla, 'ValhallaRank');
  },
  data: [tell(CMD_PLAYER_VALHALLA_INFO, infoOf)],
  day: tellInfo,
  // what the ranking shows can be watched
  videos: (world) =>
    world.players.everyone.flatMap(({ id }) => lastRun<Climb>(world.session(id), CLIMB)?.videoId || []),
  calls: {
    'RPC_Valhalla_Proxy.async_challengeCopy': (session, floor, kind) => {
      runOfType(session, ActivityType.Valhalla);
      const climb = current(session);
      const row = floorOf(floor);
      if (!row || floor !== climb.floor) throw new Refusal('CopyLocked', String(climb.floor));
      const isAgain = kind === AGAIN;
      const day = today(session);
      if (isAgain && !climb.before) throw new Refusal('ConditionNotMet');
      if (isAgain ? day.repeated >= REPEATS : climb.challenges <= 0) throw new Refusal('TimesUsedUp');
      const before = isAgain ? climb.before : climb.blood;
      const goal = { floor, kind: isAgain ? AGAIN : FIRST, before };
      enter<Goal>(session, VALHALLA, { foe: guardianOf(row, before), goal, isUnlimited: true });
      if (isAgain) day.repeated++;
      else {
        climb.challenges--;
        climb.bought = Math.min(climb.bought ?? 0, climb.challenges);
      }
      climb.before = 0;
      tellInfo(session);
    },
    // declining gives up the repetition; only a fight uses one up
    'RPC_Valhalla_Proxy.async_reChallenge': (session, _floor, fightsAgain) => {
      if (fightsAgain) return;
      current(session).before = 0;
      tellInfo(session);
    },
    'RPC_Valhalla_Proxy.async_buyChallenge': (session, num) => {
      runOfType(session, ActivityType.Valhalla);
      const climb = current(session);
      const day = today(session);
      if (num < 1 || day.bought + num > PURCHASES || climb.challenges + num > most()) throw new Refusal('BuyLimit');
      const [price] = readRewards(constTable.get('Valhalla')?.text);
      pay(session, [{ id: price!.id, count: price!.count * num }]);
      day.bought += num;
      climb.challenges += num;
      climb.bought = (climb.bought ?? 0) + num;
      tellInfo(session);
    },
  },
};

settle<SCompleteValhalla, Goal>(CopyType.Valhalla, CMD_COMPLETE_VALHALLA, (session, fought) => {
  const { won, goal, videoId } = fought;
  const { floor, kind, before } = goal;
  const monsterBlood = won ? 0 : Math.max(1, before - hurtOf(fought, before));
  const reward = won ? readRewards(floorOf(floor)!.reward) : [];
  const climb = current(session);
  // the event may have ended while the battle was watched
  if (findRun(session, ActivityType.Valhalla) && climb.floor === floor) {
    if (won) {
      const blood = floorOf(floor + 1)?.bossHp ?? 0;
      Object.assign(climb, { floor: floor + 1, blood, before: 0, clearedAt: session.now, videoId });
    } else Object.assign(climb, { blood: monsterBlood, before });
  }
  earn(session, 'BagFull', reward, true);
  tellInfo(session);
  return record(SCompleteValhalla, {
    layer: floor,
    challengeType: kind,
    monsterBlood,
    videoId,
    reward: Object.fromEntries(reward.map(({ id, count }) => [id, count])),
  });
});

rankPlayers(Toplist.Valhalla, (session) => {
  const run = findRun(session, ActivityType.Valhalla);
  if (!run) return { value: 0 };
  if (!isNeighbour(session)) {
    const { floor, clearedAt, videoId } = current(session);
    return { value: floor - 1, value2: -clearedAt, property4: String(videoId) };
  }
  const { openLevel } = copyTable.get(VALHALLA)!;
  const power = session.player.level < openLevel ? 0 : heroes.power(session) * ENOUGH;
  const able = copyValhallaTable.all().filter(({ combat }) => combat <= power).length;
  return climbedBy(session, able, run.openDt);
});
/** Neighbours have as many challenges as players, and come once a day, each at his own hour. */
function climbedBy({ player: { id }, now }: Session, able: number, opened: number) {
  const first = opened + ((id * 7_919_003) % DAY);
  const daily = DAILY + Number(id % BUYERS === 0);
  const atOnce = most() - DAILY;
  const visits = Math.floor((now - first) / DAY) + 1;
  const value = visits > 0 ? Math.min(able, atOnce + visits * daily) : 0;
  const last = Math.max(1, Math.ceil((value - atOnce) / daily));
  return { value, value2: -(first + (last - 1) * DAY), property4: '0' };
}
