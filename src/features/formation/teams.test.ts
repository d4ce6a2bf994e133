/*
 * Checks that line-ups which the client lets a player build are accepted by the server's own
 * rules, and that the save button begins a fight only when it should. The setup joins a sandbox
 * world, gives its player heroes and swaps the network proxy for a function that leaves the
 * server's reply in a shared variable, which the line-up tests read right after saving. Random
 * steps come from a seeded generator, so a failing seed fails the same way again. The last two
 * tests drive the real team window and replace only the saving.
 */
import { readFileSync } from 'node:fs';
import { afterAll, beforeAll, expect, test, vi } from 'vitest';
import { Cache } from '#core/cache/Cache';
import { notices } from '#core/device/notices';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { heroTable } from '#core/tables/t_hero';
import { UIPackage } from '#engine/interface/UIPackage';
import { GameProxy } from '#net/GameProxy';
import { record } from '#net/records';
import { TPlayerRole } from '#protocol/playerrows';
import { FormationCache } from '#rules/formation/FormationCache';
import type { PositionMap } from '#rules/formation/FormationTeams';
import * as grid from '#rules/formation/grid';
import { GRID_SIZE, type Placement } from '#rules/formation/grid';
import { usualTeams } from '#rules/formation/usualTeams';
import { HeroItemData } from '#rules/heroes/HeroItemData';
import type { FormationTeamView } from '#ui/fields/Formation';
import { FuiUtil } from '#ui/packages/FuiUtil';
import { GButton } from '#ui/parts/GButton';
import { giveHero } from '../../../sandbox/game/people/heroes';
import { type Caller, type TestWorld, testWorld } from '../../../sandbox/testWorld';
import { openWidgets, press, tapAfter } from '../../../test/openWidgets';
import './screens';
import { FormationTeamView as TeamWindow } from './views/FormationTeamView';
import { TeamEditor } from './views/TeamEditor';

const CROSS_ARENA = 23;
const TANK = 4;
/**
 * Seeds tried by both random tests; at 30 steps a seed that makes 1200 random steps in a test.
 */
const VISITS = 40;
const STEPS = 30;

let place: TestWorld;
let captain: Caller;
let roles: TPlayerRole[];
/** The server's answer to saving: 0 if it accepts the line-up. */
let answer = -1;
beforeAll(async () => {
  await openWidgets();
  UIPackage.addPackage(readFileSync('build/assets/fui/ui/Formation.bin', 'utf8'));
  place = await testWorld();
  captain = place.join('captain');
  // many tanks, and some heroes twice
  const kinds = heroTable.all().filter(({ id, career }) => career === TANK || id % 3 === 0);
  // The first four kinds are given a second time under role ids of their own, so that two roles
  // can share one heroId.
  const heroes = place.world.act(() => [...kinds, ...kinds.slice(0, 4)].map(({ id }) => giveHero(captain.session, id)));
  roles = heroes.map(({ roleId, heroId }) => record(TPlayerRole, { roleId, heroId }));
  // The race filter is ignored and the roles come back in their own order. The first test relies
  // on this when it uses a position in roles as a position in the hero list.
  Object.assign(Cache.player, {
    getRole: (id: number) => roles.find(({ roleId }) => roleId === id),
    getRolesByPhyle: () => roles,
  });
  Cache.formation = new FormationCache();
  Cache.crossArena = {} as never;
  // Asks the sandbox server directly, so the reply is stored before the caller goes on and needs
  // no waiting.
  const updateFormation = (copyType: number, layout: number, teams: PositionMap): void => {
    answer = captain.refusal('RPC_Role_Proxy.async_setArrange', copyType, layout, teams);
  };
  GameProxy.formation = { updateFormation } as never;
  GameProxy.crossArena = { setHideTeam: () => {} } as never;
});
afterAll(() => place.close());

/**
 * Multiplies the seed modulo a prime, so a start from 1 to 40 never reaches 0. Seed 1 becomes
 * 48271, and a roll of 5 sides then gives 1. The products stay far below 2^53 and are exact.
 */
const dice = (seed: number) => (sides: number) => {
  seed = (seed * 48271) % 2147483647;
  return seed % sides;
};

test('every set of teams that can be put together is accepted', () => {
  const words = vi.spyOn(notices, 'roll').mockImplementation(() => {});
  const view = FuiUtil.createComponent(PackNameEnum.Formation, 'FormationTeamView') as unknown as FormationTeamView;
  const { list_tab: tabs, teamList: rows, heroList: heroes, phyleIconList: phyles } = view;
  const editor = new TeamEditor({ tabs, rows, heroes, phyles });
  const teamOf = (roleId: number): number => Cache.formation.getTeamNumByRoleId(roleId);
  for (let seed = 1; seed <= VISITS; seed++) {
    const roll = dice(seed);
    editor.open(CROSS_ARENA);
    for (let step = 0; step < STEPS; step++) {
      // One step in five turns to another tab, from 0 to 3.
      if (!roll(5)) tabs.selectedIndex = roll(4);
      const role = roles[roll(roles.length)]!;
      const team = tabs.selectedIndex;
      // Read before the tap, because the tap may change the team. Tab 0 has no team of its own to
      // check, so team 1 merely fills in.
      const own = Cache.formation.getFormationRolesByTeamNum(team || 1).flatMap((each) => each ?? []);
      const wasOut = teamOf(role.roleId) < 0;
      // Forgets earlier notices, so that lastCall is undefined unless this very tap told the
      // player something.
      words.mockClear();
      heroes.selectedIndex = roles.indexOf(role);
      // A result is demanded only if the hero was in no team, a team's tab is open, a place is
      // free and no hero of the same heroId stands there. The other taps still count, because they
      // vary the state.
      if (!wasOut || !team || own.length === GRID_SIZE || own.some(({ heroId }) => heroId === role.heroId)) continue;
      // any number of tanks may join
      expect([teamOf(role.roleId), words.mock.lastCall]).toEqual([team, undefined]);
    }
    editor.save(() => {});
    const team = [...Cache.formation.selectRoleObj];
    // A line-up without any hero is left out of the check.
    if (team.some(([, cells]) => cells.some(Boolean))) expect(answer, JSON.stringify(team)).toBe(0);
  }
});

test('so is every party, however its heroes are sent in, away and about', () => {
  for (let seed = 1; seed <= VISITS; seed++) {
    const roll = dice(seed);
    const placed: Placement = new Map();
    for (let step = 0; step < STEPS; step++) {
      const hero = new HeroItemData(roles[roll(roles.length)]);
      const cell = 1 + roll(GRID_SIZE);
      // A quarter of the steps swap two cells, a quarter (3/4 of 1/3) empty one, and the remaining
      // half try to bring a hero in.
      if (!roll(4)) grid.swapItem(placed, cell, 1 + roll(GRID_SIZE));
      else if (!roll(3)) placed.delete(cell);
      else if (!grid.refusal(placed, hero)) {
        // If the cell is taken or not allowed for this hero, pushRole gets no cell and has to find
        // one.
        if (placed.has(cell) || !grid.updateItem(placed, cell, hero)) grid.pushRole(placed, hero);
      }
    }
    // Turns cell to hero into role id to cell, the shape the server takes: role 7 in cell 2
    // becomes { 7: 2 }.
    const cells = Object.fromEntries([...placed].map(([cell, { roleId }]) => [roleId, cell]));
    GameProxy.formation.updateFormation(CROSS_ARENA, 1, { 0: cells });
    expect(answer, JSON.stringify(cells)).toBe(0);
  }
});

test('so are the teams of somebody who has set none', () => {
  const teams = usualTeams(new Map(), roles);
  const cells = teams.map((team) => Object.fromEntries([...team].map(([cell, { roleId }]) => [roleId, cell])));
  expect(cells.map((team) => Object.keys(team).length)).toEqual([0, GRID_SIZE, GRID_SIZE]);
  // Spreading the array makes its indexes the team numbers 0, 1 and 2; team 0 is the empty one.
  GameProxy.formation.updateFormation(CROSS_ARENA, 1, { ...cells });
  expect(answer).toBe(0);
});

test('the second tap on the way to the line-up begins no fight, the third one does', () => {
  const window = new TeamWindow();
  // The first tap lands on an unrelated button before the window opens.
  tapAfter(0, new GButton());
  window.show({ copyType: CROSS_ARENA, isAdjustTeam: true });
  const save = vi.spyOn(window['editor'], 'save').mockReturnValue();
  // The counts add up over both taps: still 0 after the pause of 400, then 1 after 600.
  const pressed = [400, 600].map((pause) => {
    tapAfter(pause, window.view.btn_save);
    return save.mock.calls.length;
  });
  expect(pressed).toEqual([0, 1]);
});

test('whoever closes the line-up before it is saved begins no fight', () => {
  const window = new TeamWindow();
  const fights = vi.fn();
  Cache.copy = { enterCopy: fights } as never;
  vi.spyOn(Cache.formation, 'getFightTeamNum').mockReturnValue(1);
  vi.spyOn(notices, 'roll').mockReturnValue();
  const open = (): void => window.show({ copyType: CROSS_ARENA, isAdjustTeam: true });
  const close = (): void => window.hide();
  // Closed, closed and reopened, and left open. The counter is never reset between them, so the
  // final 1 belongs to the third case alone.
  const begun = [[close], [close, open], []].map((meanwhile) => {
    open();
    const save = vi.spyOn(window['editor'], 'save').mockReturnValue();
    // Puts the press later than any pause the button could wait for.
    vi.spyOn(performance, 'now').mockReturnValue(Infinity);
    press(window.view.btn_save);
    for (const step of meanwhile) step();
    // Runs the callback by hand, as if saving had succeeded only after the window was closed or
    // reopened.
    save.mock.lastCall![0]();
    return fights.mock.calls.length;
  });
  // Comes before the check, so that a failure leaves no mocks behind.
  vi.restoreAllMocks();
  expect(begun).toEqual([0, 0, 1]);
});
