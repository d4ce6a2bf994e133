/*
 * Checks the hero rules from end to end in one test world that all tests here share. A test joins
 * a player by name, mostly through `Grower`, which adds a grown hero and a stock of goods. State
 * is set up directly inside `place.world.act`, while the rule under test mostly runs as a remote
 * call of the player. Results are read from the session, from pushed messages or from the computed
 * power; `refusal` gives 0 for a call that went through and an error code otherwise. The clock is
 * shared as well, so a test that moves it a day ahead moves it for those that follow.
 */
import { afterAll, beforeAll, expect, test } from 'vitest';
import { ErrorCodeConfig } from '#core/config/ErrorCodeConfig';
import { heroTalentTable } from '#core/tables/t_hero_talent';
import { ArrayUtil } from '#core/values/ArrayUtil';
import { CMD_GET_ROLE_MECH_DATA } from '#protocol/mech';
import { CMD_PLAYER_SKILL_UPDATE } from '#protocol/role';
import { CopyType } from '#rules/copies/CopyType';
import { AttrUtil } from '#rules/heroes/AttrUtil';
import { LEAST, type MechExtra } from '#rules/heroes/mechPieces';
import { spentOn } from '#rules/heroes/spentOn';
import { LAST_HERO } from '#rules/items/BagKey';
import { ItemConfig } from '#rules/items/ItemConfig';
import { MoneyId } from '#rules/player/MoneyId';
import { type Caller, type TestWorld, testWorld } from '../../../testWorld';
import { bag, give, owned } from '../../goods/bag';
import { combatOf, giveHero, grown, type Hero, heroes, heroOf, wornBags } from '../../people/heroes';
import { identityOf } from '../../people/player';
import type { Session } from '../../Session';
import { DAY } from '../../time/calendar';
import { stele } from '../stele';
import { runOf } from '../thunder/state';
import { voyage } from '../voyage';
import { consume } from './equip';
import { mech } from './mech';

const PARTS = 332001;
/** Stands in for a hero of five stars. */
const VOUCHER = 357005;

/**
 * Filled by `beforeAll`, so it may be read only from code that runs inside a test, as `join` and
 * `Grower` do.
 */
let place: TestWorld;
beforeAll(async () => {
  place = await testWorld();
});
afterAll(() => place.close());

/** Finds its hero anew each time: after a refused call the old object is no longer the player's. */
class Grower {
  readonly session: Session;
  private readonly roleId: number;

  constructor(
    readonly player: Caller,
    star: number,
  ) {
    this.session = player.session;
    // The number is what the deed hands back. Inside the deed `this.hero` would look up a number
    // that is not set yet, so the new hero is used through the local variable.
    this.roleId = this.do(() => {
      this.session.touch().level = 60;
      const hero = giveHero(this.session, 10401, star);
      Object.assign(hero, { level: 120, stage: 4 });
      // Goods are written as item id and count, `302001#900`, joined by `&`. This stock pays for
      // the calls that the tests make later.
      give(this.session, '110030001#90000000&110010001#9000&302001#900&302002#9&332001#900&308001#9000');
      return hero.roleId;
    });
  }
  do<T>(deed: () => T): T {
    return place.world.act(deed);
  }
  get hero(): Hero {
    return heroOf(this.session, this.roleId);
  }
  /**
   * Worked out anew at each reading, so the difference between two readings shows what the steps
   * between them changed.
   */
  get power(): number {
    return combatOf(grown(this.session, this.hero));
  }
  /**
   * Returns one uid for each item, in the order given. `parseInt` stops at the `#`, so `271401#2`
   * is looked up as 271401, and the last stack of that id is taken in case the bag held one
   * before. An item that leaves no stack in the bag makes the lookup fail.
   */
  give(items: string): number[] {
    this.do(() => give(this.session, items));
    return items.split('&').map((item) => {
      const id = Number.parseInt(item, 10);
      return this.session.of(bag).stacks.findLast((stack) => stack.id === id)!.uid;
    });
  }
}
const join = (name: string, star = 11): Grower => new Grower(place.join(name), star);

test('rebirth ends skills, gives back what was spent and what was worn, three times a day', () => {
  const anna = join('anna');
  const { player, session, hero } = anna;
  // Read after the hero was set up, so that the later difference is the refund alone.
  const before = owned(session, MoneyId.heroExp);
  const [uid] = anna.give('211001#1');
  player.call('RPC_Equip_Proxy.async_equip', hero.roleId, { 1: uid! });
  player.call('RPC_Role_Proxy.async_rebirthHero', hero.roleId);
  // The arguments must match the level 120 and stage 4 that `Grower` gives its hero.
  const spent = spentOn(120, 4).find(({ id }) => id === MoneyId.heroExp)!.count;
  expect(anna.hero).toMatchObject({ level: 1, stage: 0, star: 11, worn: {} });
  expect(owned(session, MoneyId.heroExp) - before).toBe(spent);
  // A rebirth leaves the hero at level 1, so he is put up to level 5 before each further try.
  const again = (): number => {
    anna.do(() => Object.assign(anna.hero, { level: 5 }));
    return player.refusal('RPC_Role_Proxy.async_rebirthHero', hero.roleId);
  };
  // One rebirth has been used above. Two more go through, and the next, the fourth in all, is
  // refused.
  expect([again(), again(), again()]).toEqual([0, 0, ErrorCodeConfig.getErrorId('TimesUsedUp')]);
});

test('a talent takes its own slot, fits the career, and acts in fights until it is forgotten', () => {
  const bert = join('bert', 6);
  const { player, session } = bert;
  const { roleId } = bert.hero;
  const learn = (series: number, slot: number): number =>
    player.refusal('RPC_Role_Proxy.async_upgradeTalent', roleId, series, slot);
  // The search has an effect: `learn` is a real call, so the series that `find` stops at has
  // already been learned in slot 1.
  const fits = heroTalentTable.where({ level: 1 }).find(({ series }) => learn(series, 1) === 0)!.series;
  // The entries are worked out from left to right. The same series is refused in slot 2, a second
  // call for slot 1 raises it, and only then are the talents read, which now hold `fits + 1`.
  expect([learn(fits, 2), learn(fits, 1), bert.hero.talents]).toEqual([1010, 0, { 1: fits + 1 }]);
  expect(grown(session, bert.hero).extras).toContain(fits + 1);
  player.call('RPC_Role_Proxy.async_forgetTalent', roleId, 1);
  expect(player.last(CMD_PLAYER_SKILL_UPDATE)).toMatchObject({ oper: 1, skills: [{ skillId: fits + 1 }] });
});

test('after the last number those come again that have been free for longest, unless something goes on with them', () => {
  const { player, session, hero } = join('greta');
  const free = ArrayUtil.getNumberList(hero.roleId + 1, LAST_HERO);
  const come = (): number => place.world.act(() => giveHero(session, 10401).roleId);
  place.world.act(() => {
    // Puts the player where the counter has run past the last number and new heroes must draw on
    // `left`. The list is turned round, so it begins 999, 998, 997.
    Object.assign(session.of(heroes), { next: LAST_HERO + 1, left: free.toReversed() });
    // A run still keeps an entry for hero 998, which must hold that number back although no hero
    // bears it.
    runOf(session).lives[998] = { blood: 0, max: 9 };
  });
  const first = come();
  player.call('RPC_Role_Proxy.async_sacrificeHero', [first]);
  // 999 was given up just now, so it has been free for the shortest time and waits behind the
  // others. 998 is passed over because of the run, which leaves 997 and 996.
  expect([first, come(), come()]).toEqual([999, 997, 996]);
  const { heroes: own } = session.of(heroes);
  place.world.act(() => {
    // Fills every number but the one held back: 999 numbers less one make 998 heroes. The set
    // below shows that none was given twice.
    for (let i = own.length; i < LAST_HERO - 1; i++) giveHero(session, 10401);
  });
  expect([own.length, new Set(own.map(({ roleId }) => roleId)).size]).toEqual([998, 998]);
  // With 998 still held back there is no number left, so one more hero is an error and not a
  // double.
  expect(come).toThrow('1');
});

test('heroes who were saved with a higher number get a free one with the next day, wherever they stand', () => {
  const hugo = join('hugo');
  const { session, player, hero } = hugo;
  const [armour = 0, god = 0] = hugo.give('211001#1&610011#1');
  player.call('RPC_Equip_Proxy.async_equip', hero.roleId, { 1: armour });
  player.call('RPC_Mech_Proxy.async_saveMechRecordSlot', hero.roleId, 1, { [god]: 1 });
  hugo.do(() => {
    const state = session.of(heroes);
    // The counter stands above both 1005 and 1006, as it would after these numbers had been handed
    // out.
    state.next = 1007;
    state.arranges.push({ roleId: 1005, copyType: CopyType.Arena, team: 0, arrangeId: 1, pos: 1 });
    session.of(stele).seats = { 1: { roleId: 1005, oldLevel: 120, cool: 0 } };
    session.of(mech).users = { 1: 1005 };
    // Changed in the same deed as the line-up, the seat and the plan that point to 1005. If they
    // disagreed, the plan would be dropped as one whose hero is gone.
    hero.roleId = 1005;
    giveHero(session, 10401).roleId = 1006;
    // The voyage ends at the present moment, so it can be completed later without a wait, yet hero
    // 1006 counts as away until that is done.
    session.of(voyage).sent = [{ id: 101, ends: session.now, heroes: [1006], seconds: 1 }];
  });
  // Moves the shared clock on by a day and wakes the session, which is when the new day is dealt
  // with.
  const sleep = (): void => {
    place.conditions.clockAhead += DAY;
    place.world.wake(session);
  };
  // an open page knows them by their numbers
  sleep();
  expect(hero.roleId).toBe(1005);
  player.leave();
  sleep();
  const { arranges } = session.of(heroes);
  expect(hero.roleId).toBeLessThan(1000);
  // Every place that keeps a number of its own must follow the hero to the new one, or it would
  // point to nobody.
  expect([
    arranges.find(({ copyType }) => copyType === CopyType.Arena)?.roleId,
    session.of(stele).seats[1]?.roleId,
    place.current(CMD_GET_ROLE_MECH_DATA, session).usingPlan[1],
  ]).toEqual([hero.roleId, hero.roleId, hero.roleId]);
  // Bag types are the hero's number plus 1000 or 2000. With the number 1005 the first would be
  // 2005, which is also the second bag of hero 5, so the numbers must stay below 1000.
  expect(wornBags(session).map(({ bagType }) => bagType)).toEqual([1000 + hero.roleId, 2000 + hero.roleId]);
  // who is away keeps his until he is back
  const sailor = session.of(heroes).heroes.at(-1)!;
  expect(sailor.roleId).toBe(1006);
  player.call('RPC_XingHang_Proxy.async_complete', [0]);
  player.leave();
  sleep();
  expect(sailor.roleId).toBeLessThan(1000);
});

test('who was saved with more heroes than there are numbers comes in as before', () => {
  const { player, session, hero } = join('ida');
  player.leave();
  // Runs from 1 to 1004, five more than there are numbers, so not everyone can get one below 1000.
  // The expected result is that all keep what they had and the session still wakes.
  const numbers = ArrayUtil.getNumberList(1, LAST_HERO + 5);
  place.world.act(() =>
    Object.assign(session.of(heroes), { next: LAST_HERO + 6, heroes: numbers.map((roleId) => ({ ...hero, roleId })) }),
  );
  place.conditions.clockAhead += DAY;
  place.world.wake(session);
  expect(session.of(heroes).heroes.map(({ roleId }) => roleId)).toEqual(numbers);
});

test('others see all that a hero wears and has learned', () => {
  const vera = join('vera');
  const { player, session, hero } = vera;
  // `mech` is a uid in this test and hides the imported family of the same name.
  const [rune = 0, mech = 0] = vera.give('205201#1&610011#1');
  const talent = heroTalentTable.where({ level: 1 })[0]!.id;
  player.call('RPC_Equip_Proxy.async_equip', hero.roleId, { 5: rune });
  player.call('RPC_Mech_Proxy.async_dress', hero.roleId, { 1: mech });
  // Set directly and not through the call, so the talent need not fit the hero's career.
  vera.do(() => Object.assign(vera.hero, { talents: { 1: talent } }));
  const [shown] = player.call('RPC_Game_Proxy.async_showPlayerRoleInfo', identityOf(session), hero.roleId);
  expect(shown).toMatchObject({ talents: [talent], equipItems: [{ itemId: 205201 }], mechItems: [{ itemId: 610011 }] });
  // `extend` travels as JSON text, so it is parsed before the slot is compared.
  expect(JSON.parse(shown.equipItems[0]!.extend)).toMatchObject({ pos: 5 });
});

test('worn suits give what their tool-tip promises, of several the best', () => {
  const grower = new Grower(place.join('suited'), 5);
  const shares = (...ids: number[]): unknown => {
    // Spreading the list uses its indexes as slots: three ids are worn in slots 0, 1 and 2. This
    // goes past the checks of the equip call, since only the sum of the bonuses matters here.
    grower.do(() => Object.assign(grower.hero, { worn: { ...ids.map((id, uid) => ({ uid, id })) } }));
    return grown(grower.session, grower.hero).bonuses.filter(([group]) => group === 2);
  };
  expect(shares(216001, 214001)).toEqual([]);
  // Three worn pieces bring each share once with 1000. Shares of several suits added together
  // would show as more entries or higher numbers.
  expect(shares(216001, 225001, 235001)).toEqual([
    [2, 0, 1000],
    [2, 2, 1000],
  ]);
});

test('weapons are worn by whom they were made for, and grow', () => {
  const cora = join('cora');
  const { player, session } = cora;
  const { roleId } = cora.hero;
  // Counted before the two weapons are given, hence the `+ 2`. It is the number that must be there
  // again after the reset.
  const weapons = owned(session, 271401) + 2;
  const [uid = 0] = cora.give('271401#2&270001#1');
  const other = cora.do(() => giveHero(session, 10505, 6)).roleId;
  expect(player.refusal('RPC_Equip_Proxy.async_equip', other, { 7: uid })).toBe(1010);
  player.call('RPC_Equip_Proxy.async_equip', roleId, { 7: uid });
  const before = cora.power;
  // Nine upgrades go through; the tenth, tried below, is refused.
  for (let i = 1; i < 10; i++) player.call('RPC_Equip_Proxy.async_upgradeMoNengEquip', roleId, uid);
  expect(cora.power).toBeGreaterThan(before);
  expect(player.refusal('RPC_Equip_Proxy.async_upgradeMoNengEquip', roleId, uid)).toBe(1010);
  player.call('RPC_Equip_Proxy.async_starMoNengEquip', roleId, uid);
  // A uid of 0 empties the slot, which brings the weapon back to the bag before it is reset.
  player.call('RPC_Equip_Proxy.async_equip', roleId, { 7: 0 });
  const back = player.changeBy(() => player.call('RPC_Equip_Proxy.async_resetMoNengEquip', uid));
  // half of what its levels took
  expect(back[308001]).toBe(270 / 2);
  // Nothing of this id may stay spent in the weapon once its star and levels are reset.
  expect(owned(session, 271401)).toBe(weapons);
  const gained = player.changeBy(() => player.call('RPC_Shop_Proxy.async_recycle', { [uid]: 1 }));
  expect(gained).toEqual({ 271401: -1, 308001: 150 });
});

test('god equipment is refined with locks, and plans take pieces from other heroes', () => {
  const dora = join('dora');
  const { player, session, hero } = dora;
  const uids = dora.give('610011#1&620011#1&630011#1&640011#1');
  const bare = dora.power;
  // The call takes uids as keys, so the four pieces become an object of the form `{ uid: 1 }`.
  const items = Object.fromEntries(uids.map((uid) => [uid, 1]));
  player.call('RPC_Mech_Proxy.async_saveMechRecordSlot', hero.roleId, 1, items);
  expect(dora.power).toBeGreaterThan(bare);
  expect(player.last(CMD_GET_ROLE_MECH_DATA)?.usingPlan).toEqual({ 1: hero.roleId });
  const other = dora.do(() => giveHero(session, 10505, 6));
  player.call('RPC_Mech_Proxy.async_assemble', other.roleId, 1);
  // All four pieces moved to the other hero, so the first is back at exactly the power she had
  // without them.
  expect([dora.power, hero.mech, Object.keys(other.mech!).length]).toEqual([bare, {}, 4]);
  // An empty plan has no user, even though the hero still wears the four pieces.
  player.call('RPC_Mech_Proxy.async_saveMechRecordSlot', other.roleId, 1, {});
  expect(player.last(CMD_GET_ROLE_MECH_DATA)?.usingPlan).toEqual({});

  const piece = other.mech![1]!;
  const line = { f: { first: 2, second: 0 }, s: 2000 };
  // Replaces the rolled lines with a single known one, so that the sum after refining can be
  // foretold.
  dora.do(() => Object.assign(piece, { extra: { stage: 1, stageAttr: { 1: line } } }));
  player.call('RPC_Mech_Proxy.async_lockedRefineType', other.roleId, piece.uid, 1, line.f);
  player.call('RPC_Mech_Proxy.async_refineMech', other.roleId, piece.uid);
  const gain = (piece.extra as MechExtra).lastRefine![1]!;
  player.call('RPC_Mech_Proxy.async_saveRefineMech', other.roleId, piece.uid);
  // The locked line keeps its kind and only its strength moves: a gain of 300 would make 2300 out
  // of 2000.
  expect(piece.extra).toMatchObject({ stageAttr: { 1: { ...line, s: 2000 + gain } } });

  // also while a hero wears it
  const [coins, parts] = [owned(session, MoneyId.coin), owned(session, PARTS)];
  player.call('RPC_Mech_Proxy.async_decomposeMech', [piece.uid]);
  // 60% of one refining: 5000 coins and 3 parts
  expect([owned(session, MoneyId.coin) - coins, owned(session, PARTS) - parts]).toEqual([3000, 2 + 1]);
  expect(Object.keys(other.mech!)).toEqual(['2', '3', '4']);
});

test('refining stays within the range that the tool-tip names', () => {
  const greta = join('greta');
  const [uid = 0] = greta.give('612011#1');
  greta.do(() => give(greta.session, `${PARTS}#900&${MoneyId.coin}#9000000`));
  // Each round notes the weakest line before it refines, so the first sample is the piece as it
  // was rolled and the later ones follow one refining each.
  const strengths = Array.from({ length: 40 }, () => {
    const piece = greta.session.of(bag).stacks.find((each) => each.uid === uid)!;
    const before = Object.values((piece.extra as MechExtra).stageAttr!).map(({ s }) => s);
    // The order matters: saving needs the result of a refining. Role 0 means that the piece lies
    // in the bag.
    for (const deed of ['refine', 'saveRefine'] as const) greta.player.call(`RPC_Mech_Proxy.async_${deed}Mech`, 0, uid);
    return Math.min(...before);
  });
  expect(Math.min(...strengths)).toBeGreaterThanOrEqual(LEAST);
});

test('a gun adds the power that its tool-tip names', () => {
  const gunner = join('gunner');
  const [gun = 0] = gunner.give('630011#1');
  const bare = gunner.power;
  gunner.player.call('RPC_Mech_Proxy.async_dress', gunner.hero.roleId, { 3: gun });
  // At least and not exactly, because rolled lines of the piece may add to the attributes of its
  // item.
  expect(gunner.power - bare).toBeGreaterThanOrEqual(AttrUtil.getFight(ItemConfig.getCfg(630011)!.attributes));
});

test('a hero who leaves uses no plan of god equipment any more', () => {
  const emma = join('emma');
  const { player, session, hero } = emma;
  const [uid = 0] = emma.give('610011#1');
  player.call('RPC_Mech_Proxy.async_saveMechRecordSlot', hero.roleId, 1, { [uid]: 1 });
  expect(player.last(CMD_GET_ROLE_MECH_DATA)?.usingPlan).toEqual({ 1: hero.roleId });
  // No call about god equipment is made here, yet the player must be told that the plan is free.
  emma.do(() => consume(session, [hero.roleId]));
  expect(player.last(CMD_GET_ROLE_MECH_DATA)?.usingPlan).toEqual({});
});

test('vouchers of one stack stand in for several heroes, and a fresh hero feels its new star', () => {
  const anna = place.join('anna');
  const { session } = anna;
  const hero = place.world.act(() => {
    give(session, `${VOUCHER}#3&307001#50&110030001#200000`);
    return giveHero(session, 10401, 6);
  });
  const { uid } = session.of(bag).stacks.find(({ id }) => id === VOUCHER)!;
  // The stock is counted and not taken to be the 3 just given.
  const had = owned(session, VOUCHER);
  const raise = (count: number): number =>
    anna.refusal('RPC_Role_Proxy.async_starRole', hero.roleId, [], [], { [uid]: count }, [], {});
  // Looks the hero up by number at each reading, since the refused calls below may leave the old
  // object behind.
  const power = (): number => combatOf(grown(session, heroOf(session, hero.roleId)));
  const before = power();
  // This step costs exactly two vouchers: one is too few, three too many, and neither a negative
  // count nor one beyond the stack may pass. `filter(Boolean)` drops zeros, so four entries left
  // mean four refusals.
  expect([raise(1), raise(3), raise(-2), raise(9999)].filter(Boolean)).toHaveLength(4);
  expect([raise(2), owned(session, VOUCHER)]).toEqual([0, had - 2]);
  expect(power()).toBeGreaterThan(before);
});

test('a hero who begins below four stars is not raised, whatever is given for it', () => {
  const fay = place.join('fay');
  const [hero, ...others] = place.world.act(() => {
    give(fay.session, '110030001#1000000');
    // No star is given, so these heroes begin with the one their kind has. Two of the three are
    // then offered for the first.
    return [1, 2, 3].map(() => giveHero(fay.session, 10301));
  });
  const given = others.map(({ roleId }) => roleId);
  expect(fay.refusal('RPC_Role_Proxy.async_starRole', hero!.roleId, [], given, {}, [], {})).toBeGreaterThan(0);
});
