/** Whatever players raise has to reach their heroes in battle, and the page. */
import { afterAll, beforeAll, expect, test } from 'vitest';
import { CMD_PLAYER_ROLE_UPDATE, type SUpdateRole } from '#protocol/player';
import type { TPlayerRole } from '#protocol/playerrows';
import { CopyType } from '#rules/copies/CopyType';
import { BRAINS } from '#rules/heroes/brains';
import { DressType } from '#rules/player/DressType';
import { MoneyId } from '#rules/player/MoneyId';
import { type Caller, type TestWorld, testWorld } from '../../testWorld';
import { foeOf, sideOf } from '../fights/battle';
import { bag, give } from '../goods/bag';
import { combatOf, giveHero, grown, heroes, heroOf } from '../people/heroes';
import { neighbours } from '../people/neighbours';
import { personOf } from '../people/people';
import { joinArena } from '../ranks/arenaRanks';
import { growTo } from '../stages';
import { addActivity } from './guild/life';
import { gainSkin } from './skinshop';

/** A hero of the party who has a weapon and a skin of his own. */
const ONE = { heroId: 10505, level: 100, star: 11, stage: 4 };
/** Earned in the campaign. */
const TITLE = 30002;
/**
 * Items are written as id#count and joined with &, a form that give accepts as text. The pieces
 * 271505, 205201 and 630011 are looked up again by piece in FOR_ONE, so they have to stay in the
 * list.
 */
const SUPPLIES =
  '110030001#90000000&325001#9000&332001#900&131011#1&110050001#999&25904#900&110120001#999&310001#99&310002#9&271505#1&308001#900&205201#1&630011#1';

let place: TestWorld;
let player: Caller;
let roleId: number;
/**
 * The combat last pushed for a hero, by role id. The wrapped send fills it, and the battle test
 * empties it before a raise, so an entry there proves a fresh push.
 */
const told = new Map<number, number>();
// One world serves the whole list of tests. What a raise adds stays in force for the cases after
// it, so they compare before with after instead of expecting fixed numbers.
beforeAll(async () => {
  place = await testWorld();
  place.world.live(1);
  player = place.join('builder');
  const { session } = player;
  place.world.act(() => {
    // a good place in the arena opens the seats of the temple
    joinArena(session, 9999);
    growTo(session, 60);
    const [hero] = session.of(heroes).heroes;
    // Object.assign changes the hero in place and returns him: he gets the values of ONE but keeps
    // the role id he had.
    ({ roleId } = Object.assign(hero!, ONE));
    give(session, SUPPLIES);
  });
  // The former send is kept and called first, so whoever listened to the session before still
  // hears the pushes.
  const { send } = session;
  session.send = (command, record) => {
    send?.(command, record);
    if (command !== (CMD_PLAYER_ROLE_UPDATE as unknown)) return;
    // A later push for the same hero replaces the earlier one, which leaves the final number when
    // a raise takes several calls.
    for (const role of (record as SUpdateRole).updateRoles as TPlayerRole[]) told.set(role.roleId, role.combat);
  };
});
afterAll(() => place.close());

const act = (deed: () => void): void => place.world.act(deed);
function times(count: number, deed: () => void): void {
  for (let i = 0; i < count; i++) deed();
}
/** The number of a piece in the bag. */
const piece = (id: number): number => player.session.of(bag).stacks.findLast((stack) => stack.id === id)!.uid;

/**
 * The key has to be the exact name of a family, because the battle test finds the family by it.
 */
type Raises = Record<string, () => void>;
/** By the family of rules that knows them. */
const FOR_ALL: Raises = {
  playerzone: () => player.call('RPC_Game_Proxy.async_equipDressShow', DressType.Title, TITLE, 0),
  stele: () => player.call('RPC_ResonanceStele_Proxy.async_upgradeSteleAmpl'),
  robots: () => player.call('RPC_Machine_Proxy.async_upgradeFightFactory'),
  corps: () => player.call('RPC_ArmyGroup_Proxy.async_upgradeCorps', 1, 1),
  assistant: () => times(10, () => player.call('RPC_Assistant_Proxy.async_upgradeAssistant', 1)),
  zhanjian: () => player.call('RPC_ZhanJian_Proxy.async_starZhanJian', 1),
  guild: () => act(() => addActivity(player.session, 9999)),
  guildskill() {
    for (const career of [1, 2, 4, 8]) player.call('RPC_Guild_Proxy.async_learnGuildSkill', career, 1);
  },
  recharge: () => act(() => give(player.session, [{ id: MoneyId.vipExp, count: 100_000 }])),
  temple() {
    player.call('RPC_Copy_Proxy.async_challengeStarWar', 5, 1);
    player.call('RPC_Copy_Proxy.async_finishCopy', 601);
  },
  brains() {
    for (const race of BRAINS) {
      times(3, () => player.call('RPC_DigitalBrain_Proxy.async_upgradeBrain', race));
      // The hero's id is built from the race: race 2 gives 20401. This roleId hides the outer one
      // inside the loop and goes straight into evolveBrain.
      const { roleId } = place.world.act(() => giveHero(player.session, race * 10_000 + 401, 4));
      player.call('RPC_DigitalBrain_Proxy.async_evolveBrain', race, [roleId]);
    }
  },
  herorelation() {
    for (const id of [20508, 10505]) act(() => giveHero(player.session, id, 8));
    player.call('RPC_HeroRelation_Proxy.async_completeRelationStory', 15);
  },
};
/**
 * Here growth is expected of the hero behind roleId alone; the battle test leaves the rest of the
 * party out.
 */
const FOR_ONE: Raises = {
  equip() {
    // The uid is read once, before the piece is put on, since piece searches the bag; the upgrades
    // go on using the same number.
    const uid = piece(271505);
    player.call('RPC_Equip_Proxy.async_equip', roleId, { 7: uid });
    times(9, () => player.call('RPC_Equip_Proxy.async_upgradeMoNengEquip', roleId, uid));
  },
  runes: () => player.call('RPC_Equip_Proxy.async_equip', roleId, { 5: piece(205201) }),
  mech: () => player.call('RPC_Mech_Proxy.async_dress', roleId, { 3: piece(630011) }),
  skinshop: () => act(() => gainSkin(player.session, 2)),
};

// The comparison works both ways: a family that strengthens but has no raise fails it, and so does
// a raise whose family strengthens nothing. Sorting makes the order of the two lists irrelevant.
test('every source of strength is tried below', () => {
  // what neighbours wear strengthens no player
  const families = place.world.families.filter(({ name }) => name !== neighbours.name);
  const sources = families.filter(({ common, bonus, skills }) => common ?? bonus ?? skills);
  expect(sources.map(({ name }) => name).sort()).toEqual(Object.keys({ ...FOR_ALL, ...FOR_ONE }).sort());
});

test.each([...Object.entries(FOR_ALL), ...Object.entries(FOR_ONE)])(
  'what %s adds is there in the next battle, and told at once',
  (name, raise) => {
    const { session } = player;
    const { bonus, common, skills } = place.world.families.find((family) => family.name === name)!;
    // Builds the side that a battle would get from the player's present state, and reduces a
    // fighter to the sum of his attributes and the number of his skills. The sum shows that
    // something grew, not which attribute it was.
    const party = () =>
      place.world
        .act(() => sideOf(foeOf(personOf(session), CopyType.MainLine)))
        .fighters.map((fighter) => ({
          id: fighter.roleId!,
          worth: (Object.values(fighter.attributes) as number[]).reduce((sum, value) => sum + value),
          skills: fighter.skills.length,
        }));
    const before = party();
    // This has to come before raise: a number left from an earlier case could otherwise stand in
    // for a push that was not sent.
    told.clear();
    raise();
    const meant = party().filter(({ id }) => name in FOR_ALL || id === roleId);
    for (const now of meant) {
      const old = before.find(({ id }) => id === now.id)!;
      if (common || bonus) expect(now.worth).toBeGreaterThan(old.worth);
      if (skills) expect(now.skills).toBeGreaterThan(old.skills);
      // The pushed number must equal the combat worked out anew from the grown hero. Without a
      // push the map gives undefined, and the case fails.
      expect(told.get(now.id)).toBe(combatOf(grown(session, heroOf(session, now.id))));
    }
  },
);
