/*
 * Runs the player's controllers, windows and proxy against stubbed caches and captured network
 * calls. Instead of a server, the tests hold the callbacks that the code passes on and call them
 * when an answer is due, so the state before and after a reply can be compared. The interface
 * packages are read from `build/assets`, which must exist beforehand. What a test puts on `Cache`,
 * `GameProxy` or the session isn't taken back by it, so a new test should set up whatever it
 * depends on.
 */
import { readFileSync } from 'node:fs';
import { beforeAll, expect, test, vi } from 'vitest';
import { Cache } from '#core/cache/Cache';
import { ErrorCodeConfig } from '#core/config/ErrorCodeConfig';
import { notices } from '#core/device/notices';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { ModuleType } from '#core/screens/ModuleType';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { PanelType } from '#core/screens/PanelType';
import { guideTable } from '#core/tables/t_guide';
import { heroTable } from '#core/tables/t_hero';
import { type LevelRow, levelTable } from '#core/tables/t_level';
import { UIPackage } from '#engine/interface/UIPackage';
import { useSession } from '#net/calls';
import { GameProxy } from '#net/GameProxy';
import { Identity } from '#net/Identity';
import { NetEventName } from '#net/NetEventName';
import { Network } from '#net/Network';
import { record } from '#net/records';
import { SPublicPlayer } from '#protocol/cards';
import { RPC_Fans_Proxy } from '#protocol/friend';
import { NetProxy } from '#protocol/NetProxy';
import { CMD_ROLE_COMBAT_CHANGE, SPlayerShowInfo, SRoleCombatChange, SRoleShowInfo } from '#protocol/player';
import { TPlayerRole } from '#protocol/playerrows';
import type { ItemData } from '#rules/items/ItemData';
import { sumRewards } from '#rules/items/rewardText';
import { ViewManager } from '#ui/ViewManager';
import { LayerManager } from '#ui/views/LayerManager';
import { RedTipManager } from '#widgets/reddots/RedTipManager';
import { openWidgets, tapAfter } from '../../../test/openWidgets';
import { GuideManager } from '../guide/GuideManager';
import { PlayerProxy } from './PlayerProxy';
import { PlayerHeroPanel } from './views/PlayerHeroPanel';
import { PlayerHeroWindow } from './views/PlayerHeroWindow';
import { PlayerLevelUpWindow } from './views/PlayerLevelUpWindow';
import { PlayerOtherZoneWindow } from './views/PlayerOtherZoneWindow';

/** The server's number for a hero who isn't there. */
const GONE = 1101;

beforeAll(openWidgets);

test('the way to the heroes lights as soon as one of the party could grow', async () => {
  const checkPlayerHeroTip = vi.fn(() => 0);
  Object.assign(Cache, { hero: { checkPlayerHeroTip }, heroStory: { isRedHeroStory: () => false } });
  // Imported only here, after the stubs are on `Cache`.
  const { PlayerController } = await import('./PlayerController');
  new PlayerController(ModuleType.Player).start();
  Dispatcher.event(LocalEventName.RedTipEnable);
  const { instance } = RedTipManager;
  expect(instance.getNum(ModuleType.Player)).toBe(0);
  // The new value alone reaches nobody; the pack event that follows has to make the count be taken
  // again.
  checkPlayerHeroTip.mockReturnValue(1);
  Dispatcher.event(NetEventName.PackItemsUpdate);
  expect(instance.getNum(ModuleType.Player)).toBe(1);
});

test('the hero whom the tutorial points at is found, however far the list was scrolled', () => {
  UIPackage.addPackage(readFileSync('build/assets/fui/ui/Player.bin', 'utf8'));
  const { id: heroId } = heroTable.all()[0]!;
  // Levels fall from 90 to 1, so row, index and role id agree at first, and row 0 holds the
  // highest level.
  const roles = Array.from({ length: 90 }, (_, i) => record(TPlayerRole, { roleId: i, heroId, level: 90 - i }));
  // Gives row 70 the highest id of all, as the others end at 89. That marks it as the newest hero,
  // whom child -2 is expected to find.
  roles[70]!.roleId = 90;
  // Slot 7 is entered before slot 2 on purpose: child -1 must lead to the hero of slot 2, at row
  // 50, and not to the first entry.
  const party = new Map([
    [7, roles[3]!],
    [2, roles[50]!],
  ]);
  Object.assign(Cache, { formation: { getMainRoles: () => party, isInArrange: () => false } });
  vi.spyOn(Cache.player, 'getRolesByPhyle').mockReturnValue(roles as never);
  const panel = new PlayerHeroPanel(PackNameEnum.Player);
  panel.viewName = 'PlayerHeroPanel';
  panel.setParent(LayerManager.UI_Popup);
  panel.show();
  GuideManager.registerGuide(panel);
  const { list_hero: list } = panel.view;
  for (const [child, row] of [
    [-1, 50],
    [-2, 70],
    [1, 0],
  ] as const) {
    // Starts each round at the last of the 90 rows, so that the wanted row is out of sight and has
    // no target point until `reveal` brings it back.
    list.scrollToView(89);
    const step = guideTable.all().find((each) => each.host === 'PlayerHeroPanel' && each.child === child)!;
    expect(GuideManager.getTargetPoint(step)).toBeUndefined();
    GuideManager.reveal(step);
    expect(list.itemIndexOf(GuideManager.getTargetPoint(step)!)).toBe(row);
  }
  // the newcomer has joined the party before the lesson
  roles[20]!.star = 5;
  // With five stars row 20 takes over from row 70 as the answer for child -2, although its id is
  // lower.
  panel.updateAll();
  const newcomer = guideTable.all().find((each) => each.host === 'PlayerHeroPanel' && each.child === -2)!;
  expect(panel.guideTarget(newcomer)).toBe(20);
});

test('whoever rises several levels at once reads what all of them bring, the newest features first', () => {
  const window = new PlayerLevelUpWindow();
  // Going from 5 to 7 brings the gains of levels 6 and 7; those of level 5 were had before.
  window.show({ preLevel: 5, level: 7 });
  const { list_newLevelIcons: gains, list_functionsOpenedLevel: features } = window.view;
  const [six, seven] = [6, 7].map((level) => levelTable.get(level)!) as [LevelRow, LevelRow];
  // Reduced to id and count, the two values that `sumRewards` gives for both levels together.
  const counts = (gains.data as ItemData[]).map(({ id, itemAmount: count }) => ({ id, count }));
  expect(counts).toEqual(sumRewards([six.rewards, seven.rewards]));
  const told = (features.data as { openDesc: string }[]).map(({ openDesc }) => openDesc);
  expect(told).toEqual([seven.openText1, six.openText1, six.openText2]);
  window.hide();
});

test('windows about others show nothing of the one seen before', () => {
  for (const name of ['PlayerOther', 'PlayerOtherZone'])
    UIPackage.addPackage(readFileSync(`build/assets/fui/ui/${name}.bin`, 'utf8'));
  GameProxy.player = new PlayerProxy();
  // Never answers, so the window stays in the state between asking and being told.
  const asked = vi.spyOn(NetProxy.game, 'async_showPlayerRoleInfo').mockReturnValue();
  const info = record(TPlayerRole, { heroId: heroTable.all()[0]!.id, combat: 900 });
  const hero = new PlayerHeroWindow();
  hero.show(record(SRoleShowInfo, { info }) as never);
  expect(hero.view.txt_combat.text).toBe('900');
  // Only says whom to show, unlike the first call, which brought the data along. The name, power
  // and hero of the first must be gone while the answer is pending.
  hero.show({ entityId: new Identity(1, 1, 1, 8), roleId: 3 });
  expect([hero.view.txt_heroName.text, hero.view.txt_combat.text, hero.view.heroWidget.hero]).toEqual([
    '',
    '',
    undefined,
  ]);
  // he has left since he was talked about
  const refuse = asked.mock.lastCall![2] as (code: number) => void;
  // Argument 2 of the request is the failure callback, after the caller and `done`. This refusal
  // has to close the window.
  refuse(ErrorCodeConfig.getErrorId('HeroNotExist')!);
  expect(hero.isShow).toBe(false);

  for (const call of ['async_getFansNum', 'async_getRelation'] as const)
    vi.spyOn(RPC_Fans_Proxy, call).mockReturnValue();
  const shown = vi.spyOn(NetProxy.game, 'async_showPlayerInfo').mockReturnValue();
  const room = new PlayerOtherZoneWindow();
  room.show(new Identity(1, 1, 1, 8) as never);
  const publicPlayer = record(SPublicPlayer, { entityId: new Identity(1, 1, 1, 8), name: 'bela' });
  // Argument 1 is the success callback; calling it by hand plays the server's answer.
  (shown.mock.lastCall![1] as (info: SPlayerShowInfo) => void)(record(SPlayerShowInfo, { publicPlayer }));
  expect(room.view.txt_playerName.text).toBe('bela');
  // A second player is asked for and not answered, so the fields must be blank instead of still
  // reading `bela`.
  room.show(new Identity(1, 1, 1, 9) as never);
  expect([room.view.txt_playerName.text, room.view.txt_numericId.text]).toEqual(['', '']);
});

test('whoever taps twice to follow somebody reads that he was too fast, and goes on following', () => {
  // Read by the stub at each request, so a later change shows only when the relation is asked for
  // again.
  let follows = false;
  vi.spyOn(RPC_Fans_Proxy, 'async_getRelation').mockImplementation((self, done) =>
    done?.call(self, follows, undefined),
  );
  // `send` keeps the reply to itself, which leaves the first request open while the second tap
  // arrives.
  const [roll, send] = [vi.spyOn(notices, 'roll').mockReturnValue(), vi.fn()];
  useSession({ send, showErrorMsg() {} });
  const room = new PlayerOtherZoneWindow();
  room.show(new Identity(1, 1, 1, 8) as never);
  const { btn_fans } = room.view;
  for (let taps = 0; taps < 2; taps++) tapAfter(300, btn_fans);
  // Two taps make one request and one notice.
  expect([send.mock.calls.length, roll.mock.calls]).toEqual([1, [['点击太快']]]);
  follows = true;
  // Argument 2 of `send` is the reply; code 0 lets the request to follow succeed.
  send.mock.calls[0]![2](0, null);
  // the same button now ends it
  tapAfter(300, btn_fans);
  // The count stays at one: this tap alone sends no request to stop following.
  expect(send).toHaveBeenCalledOnce();
});

test('whoever opens the list of friends hears nothing of followers that the server keeps to itself', () => {
  const showErrorMsg = vi.fn();
  // Refuses whatever is asked, at once. `getMyFansList` brings its own failure callback, so the
  // session must not be told to show the error.
  useSession({ send: (_method, _args, reply) => reply(GONE, null), showErrorMsg });
  const done = vi.fn();
  new PlayerProxy().getMyFansList(done);
  // The outer brackets are the argument list: `done` was called with one empty array.
  expect([showErrorMsg.mock.calls, done.mock.lastCall]).toEqual([[], [[]]]);
});

test('the first change of power of a hero who was put into the stele tells how far it was raised', async () => {
  // Catches the handlers while `initServer` registers them, so that the one for combat changes can
  // be called directly.
  const heard = vi.spyOn(Network, 'addMessageHandler');
  const { RoleController } = await import('./RoleController');
  new RoleController(ModuleType.Player).initServer();
  const [, changed] = heard.mock.calls.find(([command]) => command === CMD_ROLE_COMBAT_CHANGE)!;
  const [lifted, other] = [1, 2].map((roleId) => record(TPlayerRole, { roleId, heroId: 10101 }));
  Cache.player.roles = [lifted!, other!];
  Object.assign(Cache, { stele: { upLevelRoleId: 1 } });
  const show = vi.spyOn(ViewManager, 'showView').mockReturnValue();
  // Hero 2 comes first and isn't the one in the stele, so he must open nothing. Hero 1 has no
  // stored combat data, so his rise counts from 0 to 9.
  for (const roleId of [2, 1]) changed(record(SRoleCombatChange, { roleId, combat: 9 }));
  const opened = show.mock.calls.filter(([module]) => module === ModuleType.Stele);
  expect(opened).toEqual([[ModuleType.Stele, PanelType.SteleHeroUpLevelWindow, lifted]]);
  show.mockRestore();
});
