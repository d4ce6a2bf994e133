/** Whatever players raise for all heroes has to reach them, and their page. */
import { afterAll, beforeAll, expect, test } from 'vitest';
import { CMD_PLAYER_ROLE_UPDATE } from '#protocol/player';
import type { TPlayerRole } from '#protocol/playerrows';
import { CopyType } from '#rules/copies/CopyType';
import { DressType } from '#rules/player/DressType';
import { type Caller, type TestWorld, testWorld } from '../../testWorld';
import { give } from '../goods/bag';
import { combatOf, partyOf } from '../people/heroes';

const TITLE = 30002;
const STEPS: [what: string, price: string, raise: (player: Caller) => void][] = [
  [
    'titles',
    '1130002#1',
    (player) => {
      player.call('RPC_Game_Proxy.async_activeDressShow', TITLE);
      player.call('RPC_Game_Proxy.async_equipDressShow', DressType.Title, TITLE, 0);
    },
  ],
  ['steps of the stele', '325001#9000', (player) => player.call('RPC_ResonanceStele_Proxy.async_upgradeSteleAmpl')],
  [
    'brains',
    '310001#99',
    (player) => {
      for (const race of [1, 2, 3, 4, 5])
        for (let i = 0; i < 3; i++) player.call('RPC_DigitalBrain_Proxy.async_upgradeBrain', race);
    },
  ],
  ['steps of the factory', '332001#900', (player) => player.call('RPC_Machine_Proxy.async_upgradeFightFactory')],
  ['legions', '131011#1', (player) => player.call('RPC_ArmyGroup_Proxy.async_upgradeCorps', 1, 1)],
  [
    'assistants',
    '110050001#999',
    (player) => {
      for (let i = 0; i < 10; i++) player.call('RPC_Assistant_Proxy.async_upgradeAssistant', 1);
    },
  ],
  ['warships', '25904#900', (player) => player.call('RPC_ZhanJian_Proxy.async_starZhanJian', 1)],
  [
    'guild skills',
    '110120001#999',
    (player) => {
      for (const career of [1, 2, 4, 8]) player.call('RPC_Guild_Proxy.async_learnGuildSkill', career, 1);
    },
  ],
];

let place: TestWorld;
let player: Caller;
beforeAll(async () => {
  place = await testWorld();
  place.world.live(1);
  player = place.grown('builder', 60);
});
afterAll(() => place.close());

test.each(STEPS)('%s make each hero of the party stronger at once', (_, price, raise) => {
  const powers = (): number[] => partyOf(player.session, CopyType.MainLine).map(combatOf);
  place.world.act(() => give(player.session, `${price}&110030001#9000000`));
  const before = powers();
  raise(player);
  const after = powers();
  expect(after.filter((power, i) => power <= before[i]!)).toEqual([]);
  const told = player.last(CMD_PLAYER_ROLE_UPDATE)!.updateRoles.map((role) => (role as TPlayerRole).combat);
  expect(told).toEqual(expect.arrayContaining(after));
});
