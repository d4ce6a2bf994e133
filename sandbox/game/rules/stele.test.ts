/*
 * Checks the stele in a running test world: lifting heroes and giving their level back, runes,
 * brewing, amplification and created guests. The tests share one world whose clock moves forward
 * and is not set back, so they join under different names to keep their players apart. They change
 * things through player calls or directly on the session, then read the hero, the bag or the last
 * record pushed to the player.
 */
import { afterAll, beforeAll, expect, test } from 'vitest';
import { ErrorCodeConfig } from '#core/config/ErrorCodeConfig';
import { steleSacredSquadTable } from '#core/tables/t_stele_sacred_squad';
import { CMD_ROLE_COMBAT_CHANGE } from '#protocol/player';
import {
  CMD_AICHEMY_INFO,
  CMD_CREATE_HERO_DELETE,
  CMD_MIGIC_LIQUID_INFO,
  CMD_STELE_SLOTS,
  CMD_STELE_SQUAD_INFO,
} from '#protocol/stele';
import { CopyType } from '#rules/copies/CopyType';
import { RUNE_LEFT } from '#rules/heroes/mayWear';
import { LIQUID } from '#rules/heroes/stele';
import { MoneyId } from '#rules/player/MoneyId';
import { type Caller, type TestWorld, testWorld } from '../../testWorld';
import { bag, give, owned } from '../goods/bag';
import { combatOf, giveHero, grown, heroes, heroOf } from '../people/heroes';
import { DAY, MINUTE } from '../time/calendar';
import { stele } from './stele';

let place: TestWorld;
beforeAll(async () => {
  place = await testWorld();
});
afterAll(() => place.close());

const KINDS = [10401, 10402, 10501, 10502, 10503];
const RUNE = 205601;
const SLOT = 'RPC_ResonanceStele_Proxy.async_operSteleSquad';
/**
 * Adds `time` to the clock's offset, then runs the world once so that moments now due take place.
 * With 0 the clock stays where it is.
 */
const passes = (time: number): void => {
  place.conditions.clockAhead += time;
  place.world.live(1);
};
/** Five heroes of level 100 and more, and one of level 7. */
function join(name: string): { player: Caller; squad: number[]; small: number } {
  const player = place.join(name);
  const { session } = player;
  return place.world.act(() => {
    // Levels run from 100 to 104 in the order of `KINDS`, so `squad[0]` is the weakest and sets
    // the stele's level. The small hero, at 7, stays outside the squad and can be lifted.
    const squad = KINDS.map((id, i) => Object.assign(giveHero(session, id, 6), { level: 100 + i }).roleId);
    const small = Object.assign(giveHero(session, 10403, 5), { level: 7 }).roleId;
    give(session, `336001#9&${LIQUID}#900&110030001#90000000&${MoneyId.heroExp}#900000`);
    return { player, squad, small };
  });
}
const moveOn = (): void => passes(0);

test('a slot lifts a hero to the level of the squad, follows it, and gives the own level back', () => {
  const { player, squad, small } = join('lift');
  const { session } = player;
  const level = (): number => heroOf(session, small).level;
  expect(player.refusal(SLOT, small, 1, 101)).toBeGreaterThan(0);
  player.call('RPC_ResonanceStele_Proxy.async_unlockSlot', 1);
  player.call(SLOT, small, 1, 101);
  expect(level()).toBe(100);
  expect(player.last(CMD_STELE_SQUAD_INFO)?.steleLevel).toBe(100);
  // With the weakest raised from 100 to 110, the squad holds 101 to 104 and 110, so the lifted
  // hero follows to 101.
  place.world.act(() => Object.assign(heroOf(session, squad[0]!), { level: 110 }));
  expect(level()).toBe(101);

  const inStele = ErrorCodeConfig.getErrorId('HeroInStele');
  expect(player.refusal('RPC_Role_Proxy.async_sacrificeHero', [small])).toBe(inStele);
  expect(player.refusal('RPC_Role_Proxy.async_upgradeRole', small, 1)).toBe(inStele);
  player.call(SLOT, small, 1, 102);
  expect(level()).toBe(7);
  expect(player.refusal(SLOT, small, 1, 101)).toBeGreaterThan(0);
  passes(DAY);
  player.call(SLOT, small, 1, 101);
  expect(player.last(CMD_STELE_SLOTS)?.slot[0]).toMatchObject({ heroId: small, oldLevel: 7 });
  place.world.act(() => Object.assign(session.player, { level: 10 }));
  // The rebirth lands on the own level kept in the seat, from 7 to 1, and the hero remains in its
  // slot.
  player.call('RPC_Role_Proxy.async_rebirthHero', small);
  expect(player.last(CMD_STELE_SLOTS)?.slot[0]).toMatchObject({ heroId: small, oldLevel: 1 });
});

test('a rune comes back when its hero sinks below the level for it', () => {
  const { player, squad, small } = join('rune');
  const { session } = player;
  place.world.act(() => give(session, `${RUNE}#1`));
  // Needs the one rune to be in the bag, as the lookup fails otherwise. Calling it again thus also
  // checks that the rune had come back.
  const dress = (roleId = small): void => {
    const { uid } = session.of(bag).stacks.find(({ id }) => id === RUNE)!;
    player.call('RPC_Equip_Proxy.async_equip', roleId, { [RUNE_LEFT.slot]: uid });
    expect(owned(session, RUNE)).toBe(0);
  };
  player.call('RPC_ResonanceStele_Proxy.async_unlockSlot', 1);
  player.call(SLOT, small, 1, 101);
  dress();
  player.call(SLOT, small, 1, 102);
  expect(owned(session, RUNE)).toBe(1);

  passes(DAY);
  player.call(SLOT, small, 1, 101);
  dress();
  // the squad has no sixth one of its level
  place.world.act(() => Object.assign(heroOf(session, squad[0]!), { level: 20 }));
  // The squad's own levels are now 101 to 104 and 20, so the stele falls to 20 and takes the
  // lifted hero below the rune's level.
  expect(owned(session, RUNE)).toBe(1);

  // files from before have heroes who kept theirs
  dress(squad[1]);
  // This hero sits in no slot, so following the squad does not take its rune off; the check made
  // when the player comes does.
  place.world.act(() => Object.assign(heroOf(session, squad[1]!), { level: 20 }));
  player.come();
  expect(owned(session, RUNE)).toBe(1);
});

test('the alchemy goes on while the player is away; what is not refined comes back', () => {
  const { player } = join('brew');
  const { session } = player;
  moveOn();
  const before = owned(session, MoneyId.heroExp);
  const liquid = owned(session, LIQUID);
  // A unit takes 1000 experience, so this asks for 31 units, more than one brew accepts, though
  // the bag could pay.
  expect(player.refusal('RPC_ResonanceStele_Proxy.async_inputEXP', MoneyId.heroExp, 31_000)).toBeGreaterThan(0);
  player.call('RPC_ResonanceStele_Proxy.async_inputEXP', MoneyId.heroExp, 5000);
  passes(25 * MINUTE);
  // Two of five units are done after 25 minutes, which leaves 3 × 1000 experience waiting.
  expect(player.last(CMD_AICHEMY_INFO)).toMatchObject({ curLiquidNum: 2, remainEXP: 3000 });
  expect(player.call('RPC_ResonanceStele_Proxy.async_getMagicLiquid')).toEqual([LIQUID, 2]);
  player.call('RPC_ResonanceStele_Proxy.async_getBackEXP');
  expect([owned(session, MoneyId.heroExp) - before, owned(session, LIQUID) - liquid]).toEqual([-2000, 2]);
});

test('a higher amplification also speeds up what is being brewed', () => {
  const { player } = join('hurry');
  player.call('RPC_ResonanceStele_Proxy.async_inputEXP', MoneyId.heroExp, 5000);
  // the first one opens it, and brews no faster
  for (let more = 2; more; more--) player.call('RPC_ResonanceStele_Proxy.async_upgradeSteleAmpl');
  const { effic, aichemy } = player.last(CMD_MIGIC_LIQUID_INFO)!;
  // Five units are left, so four follow the next one; their time must be the new one, though the
  // brew began under the old.
  expect(aichemy.finishTime - aichemy.nextLiquidTime).toBe(4 * effic * 1000);
});

test('the amplification strengthens every hero, the more the more stars the squad has', () => {
  const { player, squad, small } = join('amplify');
  const { session } = player;
  const power = (): number => combatOf(grown(session, heroOf(session, small)));
  const before = power();
  player.call('RPC_ResonanceStele_Proxy.async_upgradeSteleAmpl');
  expect(power()).toBeGreaterThan(before);

  session.of(stele).amplification = steleSacredSquadTable.all().at(-1)!.level;
  const amplified = power();
  place.world.act(() => {
    // The five squad heroes go from 6 to 10 stars, 30 to 50 in total. The small hero is not among
    // them, so its gain comes from the stele alone.
    for (const id of squad) heroOf(session, id).star = 10;
  });
  expect(power()).toBeGreaterThan(amplified);
  expect(player.last(CMD_ROLE_COMBAT_CHANGE)).toMatchObject({ roleId: small, combat: power() });
});

test('a created hero has the level of the stele, is nobody to be spent or to spend on, and leaves on time', () => {
  const { player, small } = join('create');
  const { session } = player;
  player.call('RPC_ResonanceStele_Proxy.async_create', small, {});
  const guest = session.of(heroes).heroes.at(-1)!;
  // 30 stars shared by five make a guest of 6 stars, and the weakest of the squad gives it level
  // 100.
  expect(guest).toMatchObject({ heroId: 10403, star: 6, level: 100 });
  const refused = [
    player.refusal('RPC_Role_Proxy.async_sacrificeHero', [guest.roleId]),
    player.refusal('RPC_Role_Proxy.async_upgradeTalent', guest.roleId, 250011, 1),
  ];
  expect(new Set(refused)).toEqual(new Set([ErrorCodeConfig.getErrorId('HeroForATime')]));
  // guests may leave even the campaign's line-up empty
  const { roleId } = guest;
  player.call('RPC_Role_Proxy.async_setArrange', 2, 1, { 0: { [roleId]: 5 } });
  passes(7 * DAY);
  expect(player.last(CMD_CREATE_HERO_DELETE)).toMatchObject({ first: 10403, second: roleId });
  expect(session.of(heroes).heroes.some((hero) => hero.roleId === roleId)).toBe(false);
  expect(session.of(heroes).arranges.filter(({ copyType }) => copyType === CopyType.MainLine)).toHaveLength(1);
});

test('whoever was away when a created hero left hears of it once', () => {
  const { player, small } = join('away');
  const { session } = player;
  player.call('RPC_ResonanceStele_Proxy.async_create', small, {});
  const guest = session.of(heroes).heroes.at(-1)!;
  player.leave();
  // Eight days outlast the guest's stay, so it leaves with nobody online to be told.
  passes(8 * DAY);
  player.come();
  const told = player.last(CMD_CREATE_HERO_DELETE);
  expect(told).toMatchObject({ first: 10403, second: guest.roleId });
  player.leave();
  player.come();
  // The same object, not just an equal one: a second notice would have replaced it.
  expect(player.last(CMD_CREATE_HERO_DELETE)).toBe(told);
});
