import assert from 'node:assert/strict';
import { isDeepStrictEqual } from 'node:util';
import type { Player } from './Player';
import type { Sandbox } from './Sandbox';

/** Milliseconds after which a connection is cut at the latest: enough to log in, receive everything and play on. */
const LONGEST = 2500;
/** How often both sides are compared without a change before a difference counts as a fault. */
const PATIENCE = 30;

/** The data about a player that client and server both keep, in one form. */
interface State {
  name: string;
  level: number;
  exp: number;
  /** Rows of ids and numbers. */
  money: number[][];
  items: number[][];
  heroes: number[][];
  places: number[][];
  checkpoint: number;
  quickFights: number;
}
type Row = Record<string, number>;
interface Books {
  player: { exp: number };
  bag: { money: Row; stacks: Row[] };
  heroes: { heroes: Row[]; arranges: Row[] };
  campaign: { checkpoint: number };
  periods: { quick: { state: { used: number } } };
}
const rows = (records: Row[], ...columns: string[]): number[][] =>
  records.map((record) => columns.map((column) => record[column]!)).sort((a, b) => a[0]! - b[0]!);
const amounts = (money: Row): number[][] =>
  Object.entries(money)
    .map(([id, amount]) => [Number(id), amount])
    .filter(([, amount]) => amount);

async function serverState(sandbox: Sandbox, account: string): Promise<State> {
  const [role] = await sandbox.roles(account);
  const { player, bag, heroes, campaign, periods } = role!.families as unknown as Books;
  return {
    name: role!.name,
    level: role!.level,
    exp: player.exp,
    money: amounts(bag.money),
    items: rows(bag.stacks, 'uid', 'id', 'num'),
    heroes: rows(heroes.heroes, 'roleId', 'heroId', 'level', 'star', 'stage'),
    places: rows(heroes.arranges, 'roleId', 'copyType', 'pos'),
    checkpoint: campaign.checkpoint,
    quickFights: periods.quick.state.used,
  };
}

/** The parts of the caches that are compared. */
interface Client {
  role: { playerInfo: Pick<State, 'name' | 'level' | 'exp'>; money: { sMoney: Row } };
  pack: { itemPack: { itemDatas: Row[] } };
  player: { roles: Row[] };
  formation: { arranges: Row[] };
  handup: { id: number; quickChallegeCout: number };
}
async function clientState({ page }: Player): Promise<State> {
  const { info, money, items, heroes, places, handup } = await page.evaluate(() => {
    const { role, pack, player, formation, handup } = (globalThis as unknown as { Cache: Client }).Cache;
    return {
      info: role.playerInfo,
      money: role.money.sMoney,
      items: pack.itemPack.itemDatas.map(({ uid, id, itemAmount }) => ({ uid, id, itemAmount }) as Row),
      heroes: [...player.roles],
      places: formation.arranges,
      handup: { id: handup.id, quick: handup.quickChallegeCout },
    };
  });
  return {
    name: info.name,
    level: info.level,
    exp: info.exp,
    money: amounts(money),
    items: rows(items, 'uid', 'id', 'itemAmount'),
    heroes: rows(heroes, 'roleId', 'heroId', 'level', 'star', 'stage'),
    places: rows(places, 'roleId', 'copyType', 'pos'),
    checkpoint: handup.id,
    quickFights: handup.quick,
  };
}

/** Requests in random order, as from an impatient player; `of` makes the requests of a family. */
const WHIMS = `[
  () => of.PlayerProxy.upgradeRole(pick(Cache.player.roles).roleId, 1),
  () => of.HandupProxy.quickFinishHandup(),
  () => of.PackProxy.use(pick(Cache.pack.itemPack.itemDatas)),
  () => of.PackProxy.sell([pick(Cache.pack.itemPack.itemDatas)]),
]`;

/** Spends and gains without a pause, whether or not there is a connection. Returns a function that stops it. */
export async function play({ page }: Player): Promise<() => Promise<void>> {
  // drawing takes time, and only the connection matters here
  await page.evaluate(() => (globalThis.drawEvery = Infinity));
  const game = await page.evaluate<number>(`{
    const of = new Proxy({}, { get: (_, name) => new (NxModule.get(name))() });
    const pick = (list) => list[Math.floor(Math.random() * list.length)];
    const whims = ${WHIMS};
    setInterval(() => pick(whims)(), 100);
  }`);
  return () => page.evaluate((game) => clearInterval(game), game);
}

/** Cuts the connection of a busy player again and again; at the end client and server must hold the same data. */
export async function cutLines(player: Player, sandbox: Sandbox, account: string, times: number): Promise<void> {
  const { page } = player;
  const stop = await play(player);
  for (let cuts = 0; cuts < times; cuts++) {
    // the cut may come during the login, while data is being loaded, or during a purchase
    await page.waitForTimeout(Math.random() * LONGEST);
    const next = page.waitForEvent('websocket');
    await sandbox.pretend({ cut: 1 });
    await next;
    await sandbox.pretend({ cut: 0 });
  }
  await stop();
  await agree(player, sandbox, account);
}

/**
 * Waits until client and server hold the same data: after a reconnect it may still be loading, and a page on a busy
 * machine still takes in what it was told.
 */
export async function agree(player: Player, sandbox: Sandbox, account: string): Promise<void> {
  let last: State | undefined;
  for (let tries = PATIENCE; ; tries--) {
    const [client, server] = await Promise.all([clientState(player), serverState(sandbox, account)]);
    if (!isDeepStrictEqual(client, last)) tries = PATIENCE;
    last = client;
    if (!tries || isDeepStrictEqual(client, server)) return assert.deepEqual(client, server);
    await player.page.waitForTimeout(1000);
  }
}
