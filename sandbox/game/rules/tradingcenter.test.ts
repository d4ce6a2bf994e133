/*
 * These tests drive the hero market through its remote calls: a swap behind a password, an order
 * taken back or left over when the market shuts, and the opening days of a young server. They
 * share one world whose clock only moves forward, from Saturday noon to the following Monday and
 * then to a Wednesday, so their order matters. Results are read from refusal codes, the pushed
 * trade count and the letters that carry hero fragments.
 */
import { afterAll, beforeAll, expect, test } from 'vitest';
import { moduleHelpTable } from '#core/tables/t_module_help';
import { CMD_PLAYER_MARKET_PLACE_INFO } from '#protocol/market';
import { PayType } from '#rules/recharge/PayType';
import { type Caller, type TestWorld, testWorld } from '../../testWorld';
import { giveHero, heroes } from '../people/heroes';
import { DAY, weekOf } from '../time/calendar';
import { mail } from './mail';

const OFFERED = 50504;
const WANTED = 50501;
let place: TestWorld;
beforeAll(async () => {
  place = await testWorld();
  // the next Saturday at noon
  place.conditions.clockAhead = weekOf(Date.now()) + 12.5 * DAY - Date.now();
});
afterAll(() => place.close());

function trader(name: string, heroId: number): { caller: Caller; roleId: number } {
  const caller = place.join(name);
  const { session } = caller;
  session.player.level = 40;
  const { roleId } = place.world.act(() => giveHero(session, heroId));
  // Without a purchase that counts for the week, checkTrader refuses both publishing and
  // exchanging.
  caller.buy(PayType.Diamonds, 60, 0, 701);
  return { caller, roleId };
}
const owns = ({ session }: Caller, heroId: number): number =>
  session.of(heroes).heroes.filter((hero) => hero.heroId === heroId).length;
/** Letters with fragments of heroes; others tell of ranks. */
const gifts = ({ session }: Caller): string[] =>
  session.of(mail).letters.flatMap((letter) => (letter.gifts.startsWith('4505') ? [letter.gifts] : []));

test('a hero is swapped once, by whoever is first and knows the password', () => {
  const anna = trader('anna', OFFERED);
  const ben = trader('ben', WANTED);
  const cora = trader('cora', WANTED);
  anna.caller.call('RPC_MarketPlace_Proxy.async_publish', anna.roleId, [5], '1234');
  expect([owns(anna.caller, OFFERED), anna.caller.last(CMD_PLAYER_MARKET_PLACE_INFO)?.exchangeNum]).toEqual([0, 1]);

  const [{ infos }] = ben.caller.call('RPC_MarketPlace_Proxy.async_getMarketPlaceList');
  // Other orders may stand in the same list, so hero and seller name together pick out the right
  // one.
  const { id, password } = infos.find(({ sellHero, entity }) => sellHero === OFFERED && entity.name === 'anna')!;
  const take = ({ caller, roleId }: typeof ben, digits: string): number =>
    caller.refusal('RPC_MarketPlace_Proxy.async_exchange', id, [roleId], digits);
  // The entries run from left to right and depend on it: the wrong password leaves the order open,
  // Ben's swap closes it, and Cora then finds no order. The listed password is just the flag '1',
  // not the digits.
  expect([password, take(ben, '9999'), take(ben, '1234'), take(cora, '1234')]).toEqual(['1', 1606, 0, 1605]);
  expect([owns(ben.caller, WANTED), owns(cora.caller, WANTED)]).toEqual([0, 1]);
  expect([gifts(ben.caller), gifts(anna.caller)]).toEqual([[`4${OFFERED}#50`], [`4${WANTED}#50`]]);
});

test('who cancels, or finds nobody until the market closes, gets hero and trade back', () => {
  const dora = trader('dora', OFFERED);
  const { caller } = dora;
  const publish = (roleId: number): void =>
    void caller.call('RPC_MarketPlace_Proxy.async_publish', roleId, [5], '1234');
  publish(dora.roleId);
  const [{ infos }] = caller.call('RPC_MarketPlace_Proxy.async_getMarketPlaceList');
  caller.call('RPC_MarketPlace_Proxy.async_cancelPublish', infos.find(({ entity }) => entity.name === 'dora')!.id);
  expect([gifts(caller), caller.last(CMD_PLAYER_MARKET_PLACE_INFO)?.exchangeNum]).toEqual([[`4${OFFERED}#50`], 0]);

  // The cancelled hero came back as fragments, so a second offer needs a new hero.
  publish(place.world.act(() => giveHero(caller.session, OFFERED)).roleId);
  place.conditions.clockAhead += 2 * DAY;
  place.world.pass(1);
  expect(gifts(caller)).toHaveLength(2);
  // The closed market is checked before anything else, so the made-up role id 1 plays no part.
  expect(caller.refusal('RPC_MarketPlace_Proxy.async_publish', 1, [5], '')).toBe(1005);
});

test('a young server trades on the days that the help tells, also within the week', () => {
  const emma = place.join('emma');
  const wednesday = weekOf(place.world.now) + 9.5 * DAY;
  place.conditions.clockAhead += wednesday - place.world.now;
  const open = Array.from({ length: 14 }, (_, i) => i + 1).filter((day) => {
    // Shifting the opening date sets the server's age: for day 8 it opened seven days before, and
    // 7.5 days since that midnight round down to 7, plus 1 gives 8. Emma may be refused for other
    // reasons on open days, so only code 1005 counts as closed.
    place.world.server(1).opened = wednesday - (day - 1) * DAY;
    return emma.refusal('RPC_MarketPlace_Proxy.async_publish', 1, [5], '') !== 1005;
  });
  const [help] = moduleHelpTable.where({ module: 'TradingCenter', panel: '' });
  expect(help!.text).toContain(`开服第${open[0]}至${open.at(-1)}天`);
});
