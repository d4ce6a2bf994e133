/*
 * Keeps a store of items for each guild, in which every deposit is a batch with its own expiry.
 * Donations and battle loot go in through put, exchanges take pieces out of chosen batches, and
 * tellMove logs each move and tells the guild. What a member has donated and bought is counted by
 * day and week, apart from the store. Access goes through storeOf, which creates a store at first
 * use and drops expired batches.
 */
import { ConstConfig } from '#core/config/ConstConfig';
import { record } from '#net/records';
import {
  CMD_GUILD_WAREHOUSE_ADD,
  CMD_GUILD_WAREHOUSE_DEL,
  CMD_GUILD_WAREHOUSE_PLAYER_INFO,
  SGuildItem,
  SGuildItemRecord,
  SGuildMiniRecord,
  SGuildWarehousePlayer,
} from '#protocol/guild';
import { COURAGE, LimitKind, StoreDeed, termsOf } from '#rules/guild/guildStore';
import { ItemConfig } from '#rules/items/ItemConfig';
import type { Reward } from '#rules/items/rewardText';
import { type Family, Refusal, tell } from '../family';
import { give, pay, stackOf } from '../goods/bag';
import { type Guild, membersOf, needGuild, tellGuild } from '../people/guilds';
import type { Session } from '../Session';
import { DAY, dayOf, weekOf } from '../time/calendar';
import { period } from '../time/periods';

interface Batch {
  id: number;
  playerId: number;
  itemId: number;
  num: number;
  /**
   * The batch is gone from this moment on: storeOf keeps it only while the time lies ahead.
   */
  effectDt: number;
}
interface Store {
  /**
   * Id of the next batch. It only goes up, so an id that a page still shows can't come to mean a
   * newer batch.
   */
  next: number;
  batches: Batch[];
  log: {
    playerId: number;
    /** Where loot has come from. */
    source?: string;
    oper: StoreDeed;
    recordDt: number;
    items: { id: number; itemId: number; num: number }[];
  }[];
}
const LOG = 50;
/** What neighbours can spare: item and pieces. */
const SPARED = [
  [304201, 10],
  [301001, 1],
  [354001, 5],
  [214001, 1],
  [404003, 5],
  [308001, 20],
  [801002, 1],
  [234001, 1],
  [302001, 5],
  [404004, 5],
  [801003, 1],
  [304202, 5],
] as const;
/** Donations that are there before the first player looks. */
const FIRST = 12;

/**
 * Makes a new object on each call, so that no two periods count in the same one.
 */
const counter = (): Record<number, number> => ({});
const ofDay = period({
  name: 'guild.store',
  start: ({ now }) => dayOf(now),
  first: () => ({ donated: 0, bought: counter() }),
});
const ofWeek = period({
  name: 'guild.store.week',
  start: ({ now }) => weekOf(now),
  first: () => ({ bought: counter() }),
});
const infoOf = (session: Session): SGuildWarehousePlayer =>
  record(SGuildWarehousePlayer, {
    donateTimes: ofDay(session).donated,
    limitSellsDay: ofDay(session).bought,
    limitSellsWeek: ofWeek(session).bought,
  });

/** Removes what was stored for too long. */
function storeOf(session: Session, guild: Guild): Store {
  const stores = session.shared(secureareapack);
  const store = (stores[guild.id] ??= { next: 1, batches: [], log: [] });
  // Puts a new array in place, so hold on to the store and not to its batches: after another call
  // the old list may be out of date.
  store.batches = store.batches.filter(({ effectDt }) => effectDt > session.now);
  return store;
}
type Moved = Pick<Batch, 'id' | 'itemId' | 'num'>;
/**
 * Name and position are looked up when the record is made, not when the move happened. Who has
 * left the guild gets position 0, and a source takes the place of the name.
 */
const recordOf = (session: Session, guild: Guild, { playerId, source, oper, recordDt, items }: Store['log'][number]) =>
  record(SGuildItemRecord, {
    playerId,
    playerName: source ?? session.players.get(playerId)?.name ?? '',
    position: guild.members[playerId]?.position ?? 0,
    oper,
    recordDt,
    records: items.map((item) => record(SGuildMiniRecord, item)),
  });
function tellMove(session: Session, guild: Guild, oper: StoreDeed, items: Moved[], source?: string): void {
  const { log } = storeOf(session, guild);
  const entry = { playerId: session.player.id, source, oper, recordDt: session.now, items };
  log.push(entry);
  // Keeps the newest 50 entries. With 51 the oldest goes; with 30 the count is -20, which splice
  // treats as 0.
  log.splice(0, log.length - LOG);
  const command = oper === StoreDeed.Donation ? CMD_GUILD_WAREHOUSE_ADD : CMD_GUILD_WAREHOUSE_DEL;
  tellGuild(session, command, recordOf(session, guild, entry));
}
function put(session: Session, guild: Guild, itemId: number, num: number): Moved {
  const store = storeOf(session, guild);
  // The second value of this config entry is the storage time in days; the first is the daily
  // limit used in donate.
  const effectDt = session.now + ConstConfig.getValue2('GuildItemNumLimit') * DAY;
  const batch = { id: store.next++, playerId: session.player.id, itemId, num, effectDt };
  store.batches.push(batch);
  return { id: batch.id, itemId, num };
}
/** Stores loot of guild battles, even without room. */
export function storeLoot(session: Session, guild: Guild, loot: readonly Reward[], source: string): void {
  // Unlike donate, this takes nothing from a bag and checks neither room nor daily limit. Empty
  // loot leaves no log entry.
  const items = loot.map(({ id, count }) => put(session, guild, id, count));
  if (items.length) tellMove(session, guild, StoreDeed.Donation, items, source);
}

const held = (store: Store, itemId: number): number =>
  store.batches.reduce((sum, batch) => sum + (batch.itemId === itemId ? batch.num : 0), 0);

function donate(session: Session, uids: Record<string, number>): void {
  const guild = needGuild(session);
  const today = ofDay(session);
  const mostToday = ConstConfig.getValue('GuildItemNumLimit');
  const items: Moved[] = [];
  let earned = 0;
  for (const [uid, num] of Object.entries(uids)) {
    const { stack } = stackOf(session, Number(uid));
    const { donated, most, room } = termsOf(stack.id);
    // The page sends pieces, while limits and points count groups: with a size of 5, 15 pieces are
    // 3 groups, and 12 would be 2.4 and are refused.
    const groups = num / donated.size;
    if (!Number.isInteger(groups) || groups < 1 || groups > most) throw new Refusal('BadParameter');
    // Compares what is held before this donation, so the last one may go above the room: with room
    // for 20 and 19 held, 5 more make 24.
    if (held(storeOf(session, guild), stack.id) >= room)
      throw new Refusal('StoreFull', ItemConfig.getCfg(stack.id)?.name);
    // The limit counts groups of all items together: with 8 donated today and a limit of 10, 3
    // more are refused.
    if (today.donated + groups > mostToday) throw new Refusal('DonateLimit', String(mostToday));
    pay(session, [{ id: stack.id, count: num }]);
    today.donated += groups;
    earned += groups * donated.worth;
    items.push(put(session, guild, stack.id, num));
  }
  give(session, [{ id: COURAGE, count: earned }]);
  tellMove(session, guild, StoreDeed.Donation, items);
  session.push(CMD_GUILD_WAREHOUSE_PLAYER_INFO, infoOf(session));
}
/** Takes items out of the warehouse for points; another member may have been faster. */
function exchange(session: Session, wanted: Record<number, number>, itemId: number): void {
  const guild = needGuild(session);
  const store = storeOf(session, guild);
  const { sold, limitKind, limit } = termsOf(itemId);
  // The keys are batch ids. Several batches can be combined, and only their sum has to fit the
  // group size: 2 and 3 pieces make one group of 5.
  const items = Object.entries(wanted).map(([id, num]) => ({ id: Number(id), itemId, num }));
  const count = items.reduce((sum, { num }) => sum + num, 0);
  const groups = count / sold.size;
  // Each part must be at least 1, since the sum alone would hide a negative one: 6 and -1 also
  // make 5.
  if (!Number.isInteger(groups) || groups < 1 || items.some(({ num }) => num < 1)) throw new Refusal('BadParameter');
  const { bought } = limitKind === LimitKind.Day ? ofDay(session) : ofWeek(session);
  const before = bought[itemId] ?? 0;
  // Without a limitKind there is no limit, and bought is neither checked here nor changed below.
  if (limitKind && before + groups > limit) throw new Refusal('BuyLimit');
  for (const { id, num } of items) {
    // The batch must hold the item whose terms were looked up, or it would be sold at the price of
    // another.
    const batch = store.batches.find((each) => each.id === id && each.itemId === itemId);
    if (!batch || batch.num < num) throw new Refusal('SoldOut');
    batch.num -= num;
  }
  store.batches = store.batches.filter(({ num }) => num > 0);
  pay(session, [{ id: COURAGE, count: groups * sold.worth }]);
  give(session, [{ id: itemId, count }]);
  if (limitKind) bought[itemId] = before + groups;
  tellMove(session, guild, StoreDeed.Exchange, items);
  session.push(CMD_GUILD_WAREHOUSE_PLAYER_INFO, infoOf(session));
}

function spare(session: Session, guild: Guild, turn: number): void {
  // The turn wraps round the list, so 12 gives the first entry again. If the store has no room for
  // the item, nothing is stored or logged.
  const [itemId, num] = SPARED[turn % SPARED.length]!;
  if (held(storeOf(session, guild), itemId) < termsOf(itemId).room)
    tellMove(session, guild, StoreDeed.Donation, [put(session, guild, itemId, num)]);
}
/** The guild's warehouse: members donate items for points, and buy others with them. */
export const secureareapack: Family<object, Record<number, Store>> = {
  name: 'secureareapack',
  start: () => ({}),
  share: () => ({}),
  data: [tell(CMD_GUILD_WAREHOUSE_PLAYER_INFO, infoOf)],
  // Shows the page the counters of the new day.
  day: (session) => session.push(CMD_GUILD_WAREHOUSE_PLAYER_INFO, infoOf(session)),
  guildChore(session, guild) {
    // every third day a neighbour donates something
    const turn = session.player.id + dayOf(session.now) / DAY;
    // The id shifts both the day and the item between members. For id 7 on day 20000, turn is
    // 20007, which is divisible by 3; 6669 + 7 = 6676 then leaves 4 when divided by 12, the fifth
    // entry of SPARED.
    if (Math.floor(turn) % 3 === 0) spare(session, guild, Math.floor(turn / 3) + session.player.id);
  },
  guildBegan({ world }, guild) {
    const givers = membersOf(world, guild);
    // Twelve turns go through SPARED once, with the members taking turns as givers: of five, the
    // first gives at 0, 5 and 10.
    for (let i = 0; i < FIRST; i++) spare(givers[i % givers.length]!, guild, i);
  },
  calls: {
    'RPC_Guild_Proxy.async_getGuildWarehouse': (session) => {
      const guild = needGuild(session);
      const { batches, log } = storeOf(session, guild);
      return [batches.map((batch) => record(SGuildItem, batch)), log.map((entry) => recordOf(session, guild, entry))];
    },
    'RPC_Guild_Proxy.async_donateGuildItem': donate,
    'RPC_Guild_Proxy.async_exchangeGuildItem': (session, ids, itemId) => {
      exchange(session, ids, itemId);
      return [infoOf(session)];
    },
  },
};
