/*
 * Plays through taking heroes apart, exchanging them, sending them back to a lower star and
 * automatic sorting, in a test world shared by all tests. Each test joins with a player of its
 * own, so their bags and heroes do not mix. Setup that has no client call goes through world.act,
 * while the behaviour under test goes through call, or through refusal where an error code is
 * wanted.
 */
import { afterAll, beforeAll, expect, test } from 'vitest';
import { ErrorCodeConfig } from '#core/config/ErrorCodeConfig';
import { heroTable } from '#core/tables/t_hero';
import { heroTalentTable } from '#core/tables/t_hero_talent';
import { skillTable } from '#core/tables/t_skill';
import { summonPoolTable } from '#core/tables/t_summon_pool';
import { CMD_PLAYER_ROLE_DEL } from '#protocol/player';
import { decomposed } from '#rules/heroes/decomposed';
import { fitOf } from '#rules/heroes/talents';
import { MoneyId } from '#rules/player/MoneyId';
import { Draw } from '#rules/summon/draws';
import { type Caller, type TestWorld, testWorld } from '../../testWorld';
import { bag, give, owned } from '../goods/bag';
import { giveHero, type Hero, heroes, heroOf } from '../people/heroes';
import { setVip } from '../people/player';

/**
 * Set before the first test and closed after the last; the helpers below read it when they are
 * called, not when they are defined.
 */
let place: TestWorld;
beforeAll(async () => {
  place = await testWorld();
});
afterAll(() => place.close());

const [SWORD, CORE, ANNA, BRUNO] = [211001, 353001, 10401, 10501];
/**
 * Fields in more are written straight onto the new hero, past the game's own checks and costs.
 * That allows a state such as level 90 with talents without playing up to it.
 */
function hire(player: Caller, heroId: number, star: number, more: Partial<Hero> = {}): number {
  return place.world.act(() => Object.assign(giveHero(player.session, heroId, star), more).roleId);
}
const careerOf = (heroId: number): number => heroTable.get(heroId)!.career;
const supply = (player: Caller, items: string): void => place.world.act(() => give(player.session, items));
const ids = ({ session }: Caller): number[] => session.of(heroes).heroes.map(({ roleId }) => roleId);

test('heroes that are taken apart leave their things; those in use and the last of the campaign stay', () => {
  const player = place.join('apart');
  const roleId = hire(player, ANNA, 4, { stage: 1 });
  supply(player, `${SWORD}#1`);
  // The sword is needed by uid, since equipping names a single stack and not a kind of item.
  const sword = player.session.of(bag).stacks.findLast(({ id }) => id === SWORD)!;
  // Counted before the sword is put on, so the equal count later shows that it came back from the
  // hero who was taken apart.
  const swords = owned(player.session, SWORD);
  player.call('RPC_Equip_Proxy.async_equip', roleId, { 1: sword.uid });
  const [gains] = player.call('RPC_Role_Proxy.async_sacrificeHero', [roleId]);
  expect(gains).toEqual(
    Object.fromEntries(decomposed([{ heroId: ANNA, stage: 1 }]).map((each) => [each.id, each.count])),
  );
  expect(owned(player.session, SWORD)).toBe(swords);
  expect(player.last(CMD_PLAYER_ROLE_DEL)?.delRoleIds).toEqual([roleId]);

  // The first hero left is one the player had from the start and is expected to stand in the
  // campaign formation.
  const [first = 0] = ids(player);
  const locked = hire(player, ANNA, 4, { locked: 1 });
  // Four choices, each with one fault: a hero in the formation, a locked one, one with 6 stars,
  // and none at all. The order matches the error names below.
  const refused = [[first], [locked], [hire(player, ANNA, 6)], []].map((given) =>
    player.refusal('RPC_Role_Proxy.async_sacrificeHero', given),
  );
  const names = ['HeroInFormation', 'HeroLocked', 'HeroMaterialWrong', 'BadParameter'] as const;
  expect(refused).toEqual(names.map((name) => ErrorCodeConfig.getErrorId(name)));
});

test('an exchanged hero keeps what it has reached and becomes the one that was paid', () => {
  const player = place.join('swap');
  // one talent is for both careers, the other for the old one alone
  const fitting = [1, 0].map(
    (fits) =>
      heroTalentTable.all().find((row) => {
        // Both rows must fit Anna. The number 1 or 0 then says whether Bruno's career must fit as
        // well, which gives the shared talent first and the old one second.
        return row.level === 2 && fitOf(row, careerOf(ANNA)) && Number(fitOf(row, careerOf(BRUNO)) > 0) === fits;
      })!,
  );
  const [both, old] = fitting.map(({ series, level }) => skillTable.where({ series, level })[0]!.id);
  const roleId = hire(player, ANNA, 6, { level: 90, stage: 2, talents: { 1: both!, 2: old! } });
  supply(player, '307001#100');
  // The copies are of hero 10505, which becomes the new hero. Their level of 20 means that
  // something was spent on them that can come back.
  const copies = [1, 2].map(() => hire(player, 10505, 5, { level: 20 }));
  const before = owned(player.session, MoneyId.heroExp);
  // Two heroes of the right star but of Anna's own kind, so exchanging her for them would change
  // nothing and must be refused.
  const twins = [1, 2].map(() => hire(player, ANNA, 5));
  // The first wrong choice is a single copy where two are needed, the second the twins.
  for (const wrong of [copies.slice(1), twins])
    expect(player.refusal('RPC_Role_Proxy.async_replaceHero', roleId, wrong)).toBeGreaterThan(0);
  const crystals = owned(player.session, 302001);
  player.call('RPC_Role_Proxy.async_replaceHero', roleId, copies);
  expect(heroOf(player.session, roleId)).toMatchObject({ heroId: 10505, star: 6, level: 90, stage: 2 });
  // Slot 1 holds the talent that fits both careers and stays; the one in slot 2 is dropped by
  // outgrow.
  expect(heroOf(player.session, roleId).talents).toEqual({ 1: both });
  // The lost talent pays back what it had cost, 10 + 20 = 30 for one of level 2.
  expect(owned(player.session, 302001)).toBe(crystals + 10 + 20);
  expect(ids(player)).not.toContain(copies[0]);
  expect(owned(player.session, MoneyId.heroExp)).toBeGreaterThan(before);
});

test('a return pays back only what was paid', () => {
  const player = place.join('back');
  supply(player, '302002#9');
  // One hero is fresh and one fully grown for the comparison. Only the second has had levels and
  // stages paid for, so only it can get something back.
  const [young, old] = [1, 140].map((level) => hire(player, BRUNO, 6, { level, stage: level > 1 ? 5 : 0 }));
  const gained = [young, old].map((roleId) => {
    const before = owned(player.session, MoneyId.heroExp);
    player.call('RPC_Role_Proxy.async_heroDegeneration', roleId!, 5);
    return owned(player.session, MoneyId.heroExp) - before;
  });
  expect(gained[0]).toBe(0);
  expect(gained[1]).toBeGreaterThan(100_000);
  // Level 140 is too high for 5 stars, so the hero falls to 100 and the experience for the levels
  // between is returned.
  expect(heroOf(player.session, old!).level).toBe(100);
  // the last stage takes a single one
  expect(owned(player.session, CORE)).toBe(1);
});

test('common heroes of a known kind go as they come, for those who may and want it', () => {
  const player = place.join('sort');
  // Without VIP the switch is refused, so the level is given first and the same call repeated.
  expect(player.refusal('RPC_Role_Proxy.async_setAutoSacrifice', 1)).toBeGreaterThan(0);
  place.world.act(() => setVip(player.session, 1));
  player.call('RPC_Role_Proxy.async_setAutoSacrifice', 1);
  const pool = summonPoolTable.all()[0]!.id;
  supply(player, '110010001#90000&301001#500&301002#500');
  for (let i = 0; i < 10; i++) player.call('RPC_Summon_Proxy.async_lottery', pool, Draw.Ten);
  const common = player.session.of(heroes).heroes.filter(({ star }) => star <= 2);
  // As many kinds as heroes means that no common hero is there twice: each double was taken apart
  // on arrival, while the first of its kind stayed.
  expect(new Set(common.map(({ heroId }) => heroId)).size).toBe(common.length);
});
