/*
 * Splits diamonds into random shares that members of a guild take from a common packet. A claimed
 * mission leaves an entry in the player's own `earned` list; giving it away turns it into a packet
 * in the shared state, where `take` hands out one share a person. Neighbours issue packets without
 * earning them, and take shares through the same function. Packets run out after some hours and
 * are dropped when somebody next looks. `take` only books a share, and the call for players adds
 * the diamonds to their goods.
 */
import { ConstConfig } from '#core/config/ConstConfig';
import { missionTable } from '#core/tables/t_mission';
import { serverConstTable } from '#core/tables/t_server_const';
import { record } from '#net/records';
import {
  CMD_GUILD_REDBAG_GET,
  CMD_GUILD_REDBAG_NOTIFY,
  CMD_GUILD_REDBAG_UPDATE,
  SGuildRedBagDetail,
  SGuildRedBagGetter,
  SGuildRedBagSimple,
  SGuildRedBagUpdate,
} from '#protocol/guild';
import { PacketStatus } from '#rules/guild/PacketStatus';
import { MissionStatus } from '#rules/missions/MissionRecord';
import { MoneyId } from '#rules/player/MoneyId';
import { type Family, Refusal, tell } from '../family';
import { give } from '../goods/bag';
import { announceTo } from '../people/announce';
import { type Guild, guildOf, membersOf, needGuild, tellGuild } from '../people/guilds';
import { isAround, isNeighbour } from '../people/neighbours';
import { miniOf } from '../people/people';
import type { Session } from '../Session';
import { DAY, dayOf, HOUR } from '../time/calendar';
import { period } from '../time/periods';
import { statusOf } from './mission';

/**
 * A packet that was given to a guild. `amount` stays the same while shares move from `shares` to
 * `taken`.
 */
interface Packet {
  id: number;
  guild: number;
  owner: number;
  task: number;
  amount: number;
  given: number;
  /** What is left in it, each a share. */
  shares: number[];
  taken: { by: number; amount: number }[];
}
interface State {
  /** Packets that were earned and not yet given. */
  earned: Earned[];
}
interface Earned {
  /**
   * Drawn when the packet is earned and kept when it is given, so that the page can name it by one
   * number throughout.
   */
  id: number;
  /** The mission that brings it, and how often it was done: what waits grows, so that nobody has hundreds to give. */
  task: number;
  /**
   * Missing means once.
   */
  times?: number;
}
interface Shared {
  /**
   * One counter serves both waiting and given packets, so their numbers can't clash.
   */
  next: number;
  packets: Packet[];
}
const GIVEN = 3003;
/**
 * Numbers of packets begin above those of missions, since the list names packets that aren't earned yet by their
 * mission.
 */
const FIRST_ID = 100_000;
/** How many neighbours take a share at once. */
const QUICK = 3;

/**
 * How many shares somebody took today and what they came to. `take` changes this object in place.
 */
const today = period({
  name: 'guild.packets',
  start: ({ now }) => dayOf(now),
  first: () => ({ count: 0, amount: 0 }),
});
const terms = (): [shares: number, hours: number] => {
  // The defaults stand in for a missing row as well as for a list that is too short.
  const [shares = 10, hours = 24] = serverConstTable.get('GuildRedPacket')?.list ?? [];
  return [shares, hours];
};
/** Random shares that add up to the amount. Each has at least 1. */
export function share(session: Session, amount: number, count: number): number[] {
  const shares: number[] = [];
  let left = amount;
  for (let others = count - 1; others > 0; others--) {
    // The upper limit is about twice the average of what is left: 100 for 10 people gives a limit
    // of floor(200 / 10) - 1 = 19 for the roll.
    const part = 1 + session.roll(Math.max(1, Math.floor((2 * left) / (others + 1)) - 1));
    // Keeps 1 for each of the others, which needs an amount of at least `count`. With 12 left and
    // 9 others, nobody gets more than 3.
    shares.push(Math.min(part, left - others));
    left -= shares.at(-1)!;
  }
  // The last share is whatever remains, so that the sum is exact despite the rounding.
  return [...shares, left];
}

function packetsOf(session: Session, guild: Guild): Packet[] {
  const shared = session.shared(allianceparty);
  const [, hours] = terms();
  // Drops old packets of all guilds, along with what is left in them. The list is replaced, so
  // don't hold on to the array across calls; the packets themselves stay the same objects.
  shared.packets = shared.packets.filter(({ given }) => given + hours * HOUR > session.now);
  return shared.packets.filter((packet) => packet.guild === guild.id);
}
/** Neighbours have no daily limit: their refusal would let the player's own packet fail. */
const mayTake = (session: Session): boolean =>
  isNeighbour(session) || today(session).count < ConstConfig.getValue('GuildRedBag');
/**
 * The same three conditions that `take` refuses on, so that the page shows as open just what can
 * be taken.
 */
const isOpenFor = ({ shares, taken }: Packet, session: Session): boolean =>
  shares.length > 0 && mayTake(session) && !taken.some(({ by }) => by === session.player.id);
/**
 * Taken and remaining shares together give the original number: 3 and 7 make 10, even if the table
 * has changed since.
 */
const simpleOf = (session: Session, packet: Packet): SGuildRedBagSimple =>
  record(SGuildRedBagSimple, {
    id: packet.id,
    taskId: packet.task,
    taskName: missionTable.get(packet.task)?.text ?? '',
    propId: MoneyId.diamond,
    totalPropCount: packet.amount,
    totalCount: packet.shares.length + packet.taken.length,
    status: isOpenFor(packet, session) ? PacketStatus.Open : PacketStatus.Closed,
    ownerName: session.players.get(packet.owner)?.name ?? '',
  });
/**
 * A mission worth 50 that was done three times makes one packet of 150; an unknown mission is
 * worth 0.
 */
const worthOf = ({ task, times = 1 }: Earned): number => (missionTable.get(task)?.redPacket ?? 0) * times;
const ownOf = (session: Session, packet: Earned, status: PacketStatus): SGuildRedBagSimple =>
  record(SGuildRedBagSimple, {
    id: packet.id,
    taskId: packet.task,
    taskName: missionTable.get(packet.task)?.text ?? '',
    propId: MoneyId.diamond,
    totalPropCount: worthOf(packet),
    totalCount: terms()[0],
    status,
    ownerName: session.player.name,
  });
function find(session: Session, id: number): Packet {
  // Looks only among the packets of one's own guild, so a number from another guild is refused
  // like one that has run out.
  const packet = packetsOf(session, needGuild(session)).find((each) => each.id === id);
  if (!packet) throw new Refusal('RedBagEmpty');
  return packet;
}

/**
 * Leaves `earned` alone: whoever calls this for a waiting packet has to remove it there first.
 */
function issue(session: Session, guild: Guild, earned: Earned): void {
  const { id, task } = earned;
  const amount = worthOf(earned);
  const packet = { id, guild: guild.id, owner: session.player.id, task, amount, given: session.now, taken: [] };
  const shares = share(session, amount, terms()[0]);
  session.shared(allianceparty).packets.push({ ...packet, shares });
  const members = membersOf(session.world, guild);
  const quick = members.filter((each) => each !== session && isNeighbour(each) && isAround(each)).slice(0, QUICK);
  // Neighbours take theirs before the guild is told. There must be a share for each of them, since
  // `take` throws on an empty packet; 10 shares leave at least 7.
  for (const each of quick) take(each, find(session, id));
  tellGuild(session, CMD_GUILD_REDBAG_NOTIFY, record(SGuildRedBagUpdate, { id }));
}
function take(session: Session, packet: Packet): number {
  const mine = today(session);
  if (packet.taken.some(({ by }) => by === session.player.id)) throw new Refusal('RedBagTaken');
  if (!packet.shares.length) throw new Refusal('RedBagEmpty');
  // All refusals come before the first change, so a failed attempt costs neither a share nor one
  // of the day's turns.
  if (!mayTake(session)) throw new Refusal('TimesUsedUp');
  const amount = packet.shares.shift()!;
  packet.taken.push({ by: session.player.id, amount });
  mine.count++;
  mine.amount += amount;
  return amount;
}
const newId = (session: Session): number => session.shared(allianceparty).next++;

const TASKS = [303, 403, 9005];

/** Red packets: who has done something great shares diamonds with the guild. */
export const allianceparty: Family<State, Shared> = {
  name: 'allianceparty',
  start: () => ({ earned: [] }),
  share: () => ({ next: FIRST_ID, packets: [] }),
  // the page asks for its lists by itself
  data: [CMD_GUILD_REDBAG_NOTIFY, CMD_GUILD_REDBAG_UPDATE, CMD_GUILD_REDBAG_GET].map((command) =>
    tell(command, () => null),
  ),
  guildChore(session, guild) {
    // Rises by one a day and differs between people, so each has a turn to issue every sixth day,
    // and not all on the same one. A turn of 20004 is divisible by 6, and 3334 % 3 = 1 picks the
    // second task.
    const turn = session.player.id + dayOf(session.now) / DAY;
    if (Math.floor(turn) % 6) {
      // some neighbours take their share later
      const open = packetsOf(session, guild).find((packet) => packet.shares.length > 2 && isOpenFor(packet, session));
      // Only packets with more than two shares were looked at, so at least two remain for others.
      if (open) take(session, open);
      return;
    }
    issue(session, guild, { id: newId(session), task: TASKS[Math.floor(turn / 6) % TASKS.length]! });
    announceTo(membersOf(session.world, guild), session, GIVEN);
  },
  guildBegan: (founder, guild) => issue(founder, guild, { id: newId(founder), task: TASKS[0]! }),
  missionClaimed(session, { id, redPacket }) {
    if (!redPacket) return;
    const { earned } = session.of(allianceparty);
    const waiting = earned.find(({ task }) => task === id);
    // The first repeat finds no `times` and makes it 2. The number of the waiting packet stays as
    // it was.
    if (waiting) waiting.times = (waiting.times ?? 1) + 1;
    else earned.push({ id: newId(session), task: id });
    session.push(CMD_GUILD_REDBAG_UPDATE, new SGuildRedBagUpdate());
  },
  calls: {
    'RPC_Guild_Proxy.async_getGuildRedBag': (session) => {
      const { count, amount } = today(session);
      const guild = guildOf(session);
      const packets = guild ? packetsOf(session, guild).map((packet) => simpleOf(session, packet)) : [];
      return [packets, count, amount];
    },
    'RPC_Guild_Proxy.async_getMyRedBag': (session) => {
      const { count, amount } = today(session);
      const guild = guildOf(session);
      const { earned } = session.of(allianceparty);
      const given = guild ? packetsOf(session, guild).filter(({ owner }) => owner === session.player.id) : [];
      // Missions that can still bring a packet. Those with a `period` come back once their last
      // packet is neither waiting nor among the given ones.
      const waiting = missionTable
        .all()
        // achievements bring theirs once
        .filter(
          ({ id, period, redPacket }) => redPacket && (period || statusOf(session, id) !== MissionStatus.Committed),
        )
        .filter(({ id }) => ![...earned, ...given].some(({ task }) => task === id));
      return [
        [
          ...earned.map((packet) => ownOf(session, packet, PacketStatus.Own)),
          ...waiting.map(({ id }) => ownOf(session, { id, task: id }, PacketStatus.Unearned)),
          ...given.map((packet) => simpleOf(session, packet)),
        ],
        count,
        amount,
      ];
    },
    'RPC_Guild_Proxy.async_giveRedBag': (session, id) => {
      const state = session.of(allianceparty);
      // Comes before the packet is removed from `earned`: without a guild the call is refused and
      // the packet is kept.
      const guild = needGuild(session);
      const packet = state.earned.find((each) => each.id === id);
      if (!packet) throw new Refusal('ConditionNotMet');
      state.earned = state.earned.filter((each) => each !== packet);
      issue(session, guild, packet);
    },
    'RPC_Guild_Proxy.async_getRedBag': (session, id) => {
      // Throws if no share can be had, so diamonds are given only for a booked one.
      const amount = take(session, find(session, id));
      give(session, [{ id: MoneyId.diamond, count: amount }]);
      tellGuild(session, CMD_GUILD_REDBAG_GET, record(SGuildRedBagUpdate, { id }));
      return [MoneyId.diamond, amount];
    },
    'RPC_Guild_Proxy.async_queryRedBag': (session, id) => {
      const packet = find(session, id);
      const { taken, shares, amount } = packet;
      // Here `ownerName` carries the owner's whole card from `miniOf`, while the lists have just
      // the name. Closed packets can be looked at, too, until they run out.
      return [
        record(SGuildRedBagDetail, {
          id,
          taskId: packet.task,
          taskName: missionTable.get(packet.task)?.text ?? '',
          ownerName: miniOf(session.world.session(packet.owner)),
          propId: MoneyId.diamond,
          totalPropCount: amount,
          hasGetPropCount: taken.reduce((sum, each) => sum + each.amount, 0),
          totalCount: taken.length + shares.length,
          hasGetCount: taken.length,
          getter: taken.map(({ by, amount: getPropCount }) =>
            record(SGuildRedBagGetter, { player: miniOf(session.world.session(by)), getPropCount }),
          ),
        }),
      ];
    },
  },
};
