/*
 * Buys and claims the offers of several families through the calls that the page makes, and checks
 * the refusals around each sale. The tests share one world, so each lets a player of its own join,
 * and those that depend on a server's age set its opening themselves. Expected arrays list the
 * results of calls in the order in which they run, and later entries rely on the earlier ones.
 */
import { afterAll, beforeAll, expect, test } from 'vitest';
import { CMD_COMPLETE_SKIN } from '#protocol/copyresult';
import { CMD_FIGHT_INFO, type SFightSide, type SMapFightEntity } from '#protocol/fight';
import { CMD_ACTIVE_HERO_BUY, CMD_ACTIVE_SUPER_FUND } from '#protocol/fund';
import { CMD_ACTIVE_CUSTOM_GIFT, CMD_ACTIVE_NEW_SERVER_EXCLUSIVE, CMD_ACTIVE_TIMED_GIFT } from '#protocol/giftpack';
import { CMD_PLAYER_ROLE_LIST } from '#protocol/player';
import type { TPlayerRole } from '#protocol/playerrows';
import { CMD_FIRST_RECHARGE_DATA } from '#protocol/recharge';
import { CMD_PLAYER_SKIN_SHOP_INFO } from '#protocol/shop';
import { CMD_DISCOUNT_GIFT, CMD_FAILURE_GIFT_DATA, CMD_NEW_DISCOUNT_GIFT } from '#protocol/welfare';
import { Deed } from '#rules/missions/Deed';
import { PayType } from '#rules/recharge/PayType';
import { type TestWorld, testWorld } from '../../testWorld';
import { give, owned } from '../goods/bag';
import { openOrder, settlePayment } from '../goods/purchases';
import { giveHero, grown, heroes } from '../people/heroes';
import { DAY, dayOf, HOUR } from '../time/calendar';
import { handup } from './handup';
import { skinshop } from './skinshop';
import { trialtower } from './trialtower';

/**
 * Codes of refusals as the page gets them. A 0 in the same arrays means that the call went
 * through.
 */
const [TAKEN, UNMET, BAD, ROW_MISSING, ENDED, LIMIT] = [1006, 1007, 1010, 1011, 1016, 1018];

let place: TestWorld;
beforeAll(async () => {
  place = await testWorld();
});
afterAll(() => place.close());

test('packs of a new server are sold out one by one, and for good after two weeks', () => {
  const hugo = place.join('hugo');
  const server = place.world.server(1);
  // Opens the server at this moment, so that the packs are on sale whatever the other tests did to
  // its age.
  server.opened = place.world.now;
  const pack = (): number => hugo.buy(PayType.NewServerExclusive, 300, 30701, 3070103);
  expect([pack(), pack(), pack()]).toEqual([0, 0, LIMIT]);
  expect(hugo.last(CMD_ACTIVE_NEW_SERVER_EXCLUSIVE)!.maps).toEqual({ 3070103: 2 });
  // Ages the server instead of moving the clock: 14 days after its opening the run is over. The
  // code is now that of an ended activity, no longer that of the limit.
  server.opened -= 14 * DAY;
  expect(pack()).toBe(ENDED);
});

test('a first payment pays on three days, and once a day by its amount', () => {
  const anna = place.join('anna');
  const claim = (id: number): number => anna.refusal('RPC_RechargeReward_Proxy.async_getFirstRechargeReward', id);
  expect([claim(211), claim(101)]).toEqual([UNMET, UNMET]);
  anna.buy(PayType.Diamonds, 60, 0, 701);
  // The payment of 60 opens the first day's reward 211 and the daily 101. 212 waits for the next
  // day, and 221 and 102 for higher amounts.
  expect([211, 211, 212, 221, 101, 101, 102].map(claim)).toEqual([0, TAKEN, UNMET, UNMET, 0, TAKEN, UNMET]);
  anna.wait(DAY);
  // The second day opens 212 but not 213. The daily reward needs a payment on the day itself, so
  // 101 is closed again.
  expect([claim(212), claim(213), claim(101)]).toEqual([0, UNMET, UNMET]);
  // This opens the daily reward once more. It is left unclaimed on purpose, so that the letter
  // below has something to bring.
  anna.buy(PayType.Diamonds, 300, 0, 702);
  anna.wait(3 * DAY);
  // By now the days of both rows have passed, and 300 more were paid, so the higher row can be
  // claimed in one go.
  expect([213, 221, 222, 223].map(claim)).toEqual([0, 0, 0, 0]);
  expect(anna.letters).toContain('没领的每日首充豪礼');
  expect(anna.last(CMD_FIRST_RECHARGE_DATA)!.rewardState).not.toHaveProperty('101');
});

test('a fund waits for the supreme card, and for those who miss days', () => {
  const bert = place.join('bert');
  const fund = (): number => bert.buy(PayType.SuperFund, 1280, 19801, 0);
  const claim = (id: number): number => bert.refusal('RPC_Active_Proxy.async_getSuperFundRewards', 19801, 100, id);
  // Without the card neither the purchase nor a claim goes through.
  expect([fund(), claim(10001)]).toEqual([UNMET, UNMET]);
  // This purchase brings the supreme card that the fund asks for.
  bert.buy(PayType.Diamonds, 980, 0, 704);
  expect([fund(), fund()]).toEqual([0, LIMIT]);
  expect([10002, 10001, 10001, 10002].map(claim)).toEqual([UNMET, 0, TAKEN, UNMET]);
  bert.wait(2 * DAY);
  // Nothing was claimed for two days, yet the rewards of days 2 and 3 are both there. Day 4 has
  // not come.
  expect([10002, 10003, 10004].map(claim)).toEqual([0, 0, UNMET]);
  expect(bert.last(CMD_ACTIVE_SUPER_FUND)).toMatchObject({ superFund: { 100: 3 }, hasGot: { 100: [1, 2, 3, 4] } });
});

test('the pack after a defeat fits the checkpoint, and is sold once a day', () => {
  const cleo = place.join('cleo');
  const { session } = cleo;
  const take = (id: number): number => cleo.refusal('RPC_FailureGift_Proxy.async_buyFailureGift', id);
  const show = (): void => void cleo.call('RPC_FailureGift_Proxy.async_setOpenedState');
  const isOffered = (): boolean => place.current(CMD_FAILURE_GIFT_DATA, session).isOpened;
  place.world.act(() => {
    session.of(handup).checkpoint = 90;
    // The pack is paid from the bag and not with an order, so the player needs the means first.
    give(session, '110010001#1000');
  });
  // The pack is on offer, but it can't be bought before the page has reported that it was opened.
  expect([isOffered(), take(2)]).toEqual([true, UNMET]);
  show();
  // Opening it ends the offer and allows the purchase. Pack 1 is refused because it isn't the one
  // for checkpoint 90.
  expect([isOffered(), take(1), take(2), take(2)]).toEqual([false, ROW_MISSING, 0, LIMIT]);
  cleo.wait(DAY);
  // A new day resets both the opening and the count, so the pack must be opened again before it is
  // sold.
  expect([isOffered(), take(2)]).toEqual([true, UNMET]);
});

test('who has a five-star hero may buy its packs, each so often a day', () => {
  const dora = place.join('dora');
  const pack = (): number => dora.buy(PayType.FiveStarHero, 300, 0, 100502);
  expect(pack()).toBe(UNMET);
  // The hero alone makes the difference between the refusal above and the sale below.
  place.world.act(() => giveHero(dora.session, 10402, 5));
  expect([pack(), pack()]).toEqual([0, LIMIT]);
  dora.wait(DAY);
  expect(pack()).toBe(0);
});

test('goals of the grow-up gift pay whoever bought it', () => {
  const emma = place.join('emma');
  const gift = (): number => emma.buy(PayType.GrowUpGift, 1280, 20401, 101);
  const claim = (id: number): number => emma.refusal('RPC_Active_Proxy.async_getGrowUpGiftReward', 20401, id);
  // Floor 10 is reached before the gift is bought: goals 1 and 2 are met by it, goal 3 is not.
  place.world.act(() => Object.assign(emma.session.of(trialtower), { floor: 10 }));
  // Goal 1 is refused although its floor is reached, because the gift hasn't been bought yet.
  expect([claim(1), gift(), gift()]).toEqual([UNMET, 0, LIMIT]);
  expect([1, 1, 2, 3].map(claim)).toEqual([0, TAKEN, 0, UNMET]);
});

test('gifts renew, and a whole page is bought or its single gifts', () => {
  const fred = place.join('fred');
  const free = (activeId: number, id: number): number =>
    fred.refusal('RPC_Active_Proxy.async_getTimedFreeGift', activeId, id);
  const gift = (id: number, price: number): number => fred.buy(PayType.TimedGift, price, 20218, id);
  const left = () => fred.last(CMD_ACTIVE_TIMED_GIFT)!.timedGift_Info;
  // Gift 2 has a price, so it can't be taken as a free one. Gift 11 belongs to another activity
  // and has a count of its own.
  expect([free(20218, 1), free(20218, 1), free(20218, 2), free(20219, 11)]).toEqual([0, LIMIT, BAD, 0]);
  // Gift 5 is a whole page and uses up its single gifts, so gift 2 is sold out afterwards. It
  // works the other way, too: once the single gift 7 is bought, the whole page 10 can't be.
  expect([gift(5, 90), gift(5, 90), gift(2, 10), gift(7, 120), gift(10, 500)]).toEqual([0, LIMIT, LIMIT, 0, LIMIT]);
  // Gifts 6 and 8 are still left, since only 7 was bought from their page.
  expect(left()).toMatchObject({ 1: 0, 2: 0, 3: 0, 4: 0, 5: 0, 6: 1, 7: 0, 8: 1, 11: 0, 12: 2 });
  fred.wait(DAY);
  // Those that were used up are back at 1, while the untouched gift 12 stays at 2 and doesn't add
  // up.
  expect(left()).toMatchObject({ 1: 1, 2: 1, 5: 1, 7: 1, 12: 2 });
});

test('a custom gift brings what was picked when it was ordered', () => {
  const gina = place.join('gina');
  const { session } = gina;
  const choose = (id: number, first: number, second: number): number =>
    gina.refusal('RPC_Active_Proxy.async_chooseCustomGift', 20001, id, first, second);
  const order = (id: number, price: number): number =>
    gina.refusal('RPC_Recharge_Proxy.async_prepareRecharge', PayType.GrowUpGift, price, 20001, id);
  const free = (id: number): number => gina.refusal('RPC_Active_Proxy.async_getTimedFreeGift', 20001, id);
  // Even the free gift needs a choice first, and the same item can't be picked twice.
  expect([free(1), choose(1, 304201, 304201), choose(1, 304201, 302001), free(1), free(1)]).toEqual([
    UNMET,
    UNMET,
    0,
    0,
    LIMIT,
  ]);
  // An order needs a choice, too. The choice may still be changed while the order is open, which
  // the last call does.
  expect([order(3, 300), choose(3, 301002, 356002), order(3, 300), choose(3, 302001, 307001)]).toEqual([
    UNMET,
    0,
    0,
    0,
  ]);
  const before = owned(session, 301002);
  // Pays the order that was opened under the first choice, though another one has been made since.
  place.world.act(() => settlePayment(session, openOrder(session)!.id));
  // Three of 301002 arrive, so the order kept its own picks. After the sale neither a new order
  // nor a new choice is accepted.
  expect([owned(session, 301002) - before, order(3, 300), choose(3, 301002, 356002)]).toEqual([3, LIMIT, LIMIT]);
  // The page is shown the picks that were paid for, not the later ones.
  expect(gina.last(CMD_ACTIVE_CUSTOM_GIFT)!.buyGift[3]).toMatchObject({ first: 301002, second: 356002 });
});

test('a newcomer gets a hero and its clothes, and buys another one once', () => {
  const ida = place.join('ida');
  const free = (): number => ida.refusal('RPC_Active_Proxy.async_getFreeHeroOrSkin', 30001);
  const sale = (): number => ida.buy(PayType.Hero, 300, 30301, 24);
  const isOwned = (id: number): boolean => ida.session.of(heroes).heroes.some(({ heroId }) => heroId === id);
  const worn = (): number | undefined =>
    grown(ida.session, ida.session.of(heroes).heroes.find(({ heroId }) => heroId === 40508)!).skin;
  const skin = (): number => ida.refusal('RPC_Active_Proxy.async_getFreeHeroOrSkin', 30101);
  // The hero is there after the first claim only, and the hero for sale isn't on offer on the
  // first day.
  expect([isOwned(40508), free(), free(), isOwned(40508), sale()]).toEqual([false, 0, TAKEN, true, ENDED]);
  ida.wait(DAY);
  expect([sale(), sale(), isOwned(50502), skin()]).toEqual([0, LIMIT, true, UNMET]);
  ida.wait(DAY);
  // Bought before the free skin is claimed, so that the check below can tell whether the gift
  // replaces what is worn.
  expect(ida.buy(PayType.SkinShop, 680, 0, 1)).toBe(0);
  // the clothes that were paid for stay on
  expect([skin(), skin(), worn(), ida.session.of(skinshop).owned]).toEqual([0, TAKEN, 1, [5, 1]]);
  expect(ida.last(CMD_ACTIVE_HERO_BUY)!.maps).toEqual({ 24: 1 });
});

test('a success starts its pack once, and a pack without an end goes with its window', () => {
  const jack = place.join('jack');
  const { session } = jack;
  const pack = (id: number, price: number): number => jack.buy(PayType.HugeDiscountGift, price, 0, id);
  const offered = (): number[] => Object.keys(jack.last(CMD_DISCOUNT_GIFT)?.showGift ?? {}).map(Number);
  // Sets the level within `act`, so that the world reacts to it as it does to any other deed.
  const reach = (level: number): void => place.world.act(() => void Object.assign(session.touch(), { level }));
  reach(7);
  reach(12);
  // Levels 7 and 12 have each started a pack, and the list holds both. Number-like keys come in
  // ascending order.
  expect(Object.keys(jack.last(CMD_NEW_DISCOUNT_GIFT)!.showGift)).toEqual(['2', '8']);
  // Pack 5 waits for level 18, so it can't be bought yet.
  expect([pack(8, 10), pack(8, 10), pack(5, 180)]).toEqual([0, LIMIT, ENDED]);
  expect(offered()).toEqual([2]);
  reach(18);
  // Opens the order without paying it. Closing the window then takes the pack off the list, while
  // the order stays open.
  jack.refusal('RPC_Recharge_Proxy.async_prepareRecharge', PayType.HugeDiscountGift, 180, 0, 5);
  jack.call('RPC_DiscountGift_Proxy.async_endGiftBuy');
  expect(offered()).toEqual([2]);
  const before = owned(session, 302001);
  place.world.act(() => settlePayment(session, openOrder(session)!.id));
  // The late payment still brings the goods, and it counts as the one purchase that the pack
  // allows.
  expect([owned(session, 302001) - before, pack(5, 180)]).toEqual([12, LIMIT]);
  // Pack 2 has a time limit, which is over after an hour.
  place.conditions.clockAhead += HOUR;
  expect(pack(2, 120)).toBe(ENDED);
});

test('who has paid before gets three days of rewards for a yuan, also later', () => {
  const kate = place.join('kate');
  const offer = (): number => kate.buy(PayType.OneRMBSnapped, 10, 30801, 30801);
  const first = (): number => kate.refusal('RPC_Active_Proxy.async_getOneRMBSnappedReward', 30801);
  const later = (id: number): number => kate.refusal('RPC_Mission_Proxy.async_commit', id);
  const signIn = (): void => place.world.act(() => kate.session.report(Deed.Login));
  // Signs in before anything is paid: this login must not count towards the rewards of the later
  // days.
  signIn();
  expect([offer(), first()]).toEqual([UNMET, UNMET]);
  kate.buy(PayType.Diamonds, 60, 0, 701);
  // The first reward comes with the purchase, while mission 25001 needs a login on a later day.
  expect([offer(), offer(), first(), first(), later(25001)]).toEqual([0, LIMIT, 0, TAKEN, UNMET]);
  // Each new day with a login completes the next of the two missions.
  for (const id of [25001, 25002]) {
    kate.wait(DAY);
    signIn();
    expect(later(id)).toBe(0);
  }
});

test('the last day of a server sale has packs of its own', () => {
  const leo = place.join('leo');
  const server = place.world.server(1);
  const pack = (id: number, price: number): number => leo.buy(PayType.NewServerLimitBuy, price, 0, id);
  // Starts at the beginning of the day, so that whole days can be taken off below without shifting
  // the hour.
  server.opened = dayOf(place.world.now);
  expect([pack(3, 680), pack(3, 680), pack(4, 120)]).toEqual([0, LIMIT, ENDED]);
  // This is now the server's seventh day: the last set replaces the first, so pack 4 opens and
  // pack 2 closes.
  server.opened -= 6 * DAY;
  expect([pack(4, 120), pack(2, 300)]).toEqual([0, ENDED]);
});

test('whoever tries a skin sees it win, though its hero comes without any equipment', () => {
  const tina = place.grown('tina', 30);
  place.world.act(() => void Object.assign(place.world.server(1), { opened: dayOf(place.world.now) - 4 * DAY }));
  // Collects the skins that win, so that a failure names the ones that lost.
  const wins = [1, 2, 3, 4].filter((id) => {
    tina.call('RPC_ShopSkin_Proxy.async_heroSkillFight', id);
    return !tina.finish(2101, CMD_COMPLETE_SKIN).failed;
  });
  expect(wins).toEqual([1, 2, 3, 4]);
});

test('a skin dresses and strengthens its hero, and is sold once, for money or nothing', () => {
  const mia = place.join('mia');
  const { session } = mia;
  const skin = (id: number, price: number): number => mia.buy(PayType.SkinShop, price, 0, id);
  const hero = (): TPlayerRole => {
    const roles = place.current(CMD_PLAYER_ROLE_LIST, session).roleList as TPlayerRole[];
    return roles.find(({ heroId }) => heroId === 30101)!;
  };
  // Puts the server on its fifth day, whatever age the tests before have left it with.
  place.world.act(() => void Object.assign(place.world.server(1), { opened: dayOf(place.world.now) - 4 * DAY }));
  expect(skin(1, 680)).toBe(0);
  // Taken after skin 1 was bought and before skin 4, so it shows that a skin for another hero
  // leaves this one as it was.
  const plain = hero();
  // Skin 4 costs nothing but is still sold only once. Skin 5 can't be bought in the shop.
  expect([skin(4, 0), skin(4, 0), skin(5, 0)]).toEqual([0, LIMIT, ROW_MISSING]);
  expect(mia.last(CMD_PLAYER_SKIN_SHOP_INFO)!.skinInfo).toEqual({ 1: true, 2: false, 3: false, 4: true });
  expect([plain.skinId, hero().skinId]).toEqual([0, 4]);
  const life = (row: TPlayerRole): number => JSON.parse(row.totalAttrs)[0];
  // The skin adds about 2% life: the ratio must lie within 0.005 of 1.02.
  expect(life(hero()) / life(plain)).toBeCloseTo(1.02, 2);
  // Skin 3 isn't owned, as the list above shows, but it can be tried in a fight.
  mia.call('RPC_ShopSkin_Proxy.async_heroSkillFight', 3);
  const [own] = mia.last(CMD_FIGHT_INFO)!.sides as SFightSide[];
  const shows = (own!.entities as SMapFightEntity[]).map(({ entityShows }) => [entityShows[1], entityShows[5]]);
  // The hero on the player's own side must wear the skin on trial.
  expect(shows).toContainEqual([50101, 3]);
  expect(mia.finish(2101, CMD_COMPLETE_SKIN).copyCode).toBe(2101);
});
