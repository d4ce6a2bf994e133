/*
 * Tests the guild feature on real cells and windows built from the interface package, with spies
 * in place of requests and notices. Tests swap entries of the shared Cache with Object.assign and
 * don't put them back, so a test has to set up the entries it depends on. Time in the tapping test
 * is moved by hand through the engine's timer.
 */
import { readFileSync } from 'node:fs';
import { beforeAll, expect, test, vi } from 'vitest';
import { Cache } from '#core/cache/Cache';
import { notices } from '#core/device/notices';
import { Dispatcher } from '#core/events/Dispatcher';
import { ModuleType } from '#core/screens/ModuleType';
import { missionTable } from '#core/tables/t_mission';
import { UIPackage } from '#engine/interface/UIPackage';
import { timer } from '#engine/stage/Timer';
import { GameProxy } from '#net/GameProxy';
import { Identity } from '#net/Identity';
import { NetEventName } from '#net/NetEventName';
import { Network } from '#net/Network';
import { record } from '#net/records';
import { CMD_GUILD_UPDATE, SGuild, SGuildJoin } from '#protocol/guild';
import { TPlayer, TPlayerMission } from '#protocol/playerrows';
import { GuildCache } from '#rules/guild/GuildCache';
import { GuildUtil } from '#rules/guild/GuildUtil';
import { MissionCache } from '#rules/missions/MissionCache';
import { MissionStatus } from '#rules/missions/MissionRecord';
import { SettingCache } from '#rules/player/SettingCache';
import type { GButton } from '#ui/parts/GButton';
import { openWidgets, press, tapAfter } from '../../../test/openWidgets';
import './guild';
import './screens';
import { GuildController } from './GuildController';
import { BeforeEnterGuildView } from './views/BeforeEnterGuildView';
import { GuildEditTextView, GuildEditView } from './views/editWindows';
import type { GuildActivationCell } from './views/GuildActivationView';
import { type GuildApplyCell, GuildApplyView } from './views/GuildApplyView';
import { inFrame } from './views/GuildModule';
import { GuildRecruitView } from './views/GuildRecruitView';

// The Guild package must be loaded before a cell or window is created from it. Its path is
// relative to the working directory, so the assets have to be built and the tests started from the
// project's root.
beforeAll(async () => {
  await openWidgets();
  UIPackage.addPackage(readFileSync('build/assets/fui/ui/Guild.bin', 'utf8'));
});

/**
 * A mission that depends on the player's level: 12 is too low for it, 20 is enough.
 */
const FROM_15 = 9003;
// The first and third rows both lack a record, and only the level tells them apart: at 12 the
// condition fails, so the mission is still to come; at 20 it holds, so the mission must have been
// completed. In the second row the record decides, since Taken isn't Committed.
test.each([
  ['waits for players of a lower level', 12, undefined, 'unfinished'],
  ['is there', 20, MissionStatus.Taken, 'unfinished'],
  ['was done, and has left the list', 20, undefined, 'finished'],
])('work for the guild that %s', (_, level, status, page) => {
  // Fresh caches for each row, so the mission set in the second one doesn't reach the third.
  Object.assign(Cache, { mission: new MissionCache(), setting: new SettingCache() });
  Cache.role.playerInfo = record(TPlayer, { level });
  if (status) Cache.mission.setList([record(TPlayerMission, { missionId: FROM_15, status })]);
  const row = UIPackage.createObject('Guild', 'GuildActivationCell') as GuildActivationCell;
  row.setData(missionTable.get(FROM_15)!);
  expect(row.view.c_state.selectedPage).toBe(page);
});

test('what was said in a guild can be read until the member is in another one', () => {
  // The spy has to be in place before initServer, which registers the handler that is picked out
  // by its command below.
  const heard = vi.spyOn(Network, 'addMessageHandler');
  new GuildController(ModuleType.Guild).initServer();
  const [, tell] = heard.mock.calls.find(([command]) => command === CMD_GUILD_UPDATE)!;
  const delGuildChatCache = vi.fn();
  Object.assign(Cache, { chat: { delGuildChatCache } });
  // splice(0) counts the calls and empties the log, so each number belongs to one message. Guild 7
  // twice clears nothing, nor does leaving it (0 sends null); 8 and then 9 clear the chat once
  // each.
  const forgets = [7, 7, 0, 8, 9].map((guildId) => {
    tell(guildId ? record(SGuild, { guildId }) : null);
    return delGuildChatCache.mock.calls.splice(0).length;
  });
  expect(forgets).toEqual([0, 0, 0, 1, 1]);
});

test.each([
  [undefined, '您还未加入联盟'],
  [2, '联盟等级3级开启'],
  [3, undefined],
])('a guild of level %s hears whether it can go to war', (level, why) => {
  // mockReset drops the calls of earlier rows. Without it the last row, where nothing is said,
  // would still find an old notice.
  const said = vi.spyOn(notices, 'roll').mockReset();
  Object.assign(Cache, { guild: { myGuildInfo: level && record(SGuild, { level }) } });
  expect([GuildUtil.isOpen(ModuleType.GuildWar), said.mock.lastCall?.[0]]).toEqual([!why, why]);
});

// Few lines keep their breaks and lose only the empty ones; five lines are joined with spaces.
test.each([
  ['keeps the breaks of its president', '周五八点\n\n打首领\n', '周五八点\n打首领'],
  ['of many lines stays in its frame', '1\n2\n3\n4\n5', '1 2 3 4 5'],
])('a notice %s', (_, notice, shown) => {
  expect(inFrame(notice)).toBe(shown);
});

test('a notice of blanks is none', () => {
  const notice = vi.spyOn(GameProxy.guild, 'reNotice').mockReturnValue();
  vi.spyOn(notices, 'roll').mockReturnValue();
  const window = new GuildEditTextView();
  window.show();
  const { view } = window;
  // The blank text must send nothing and the second is sent trimmed, so exactly one call is
  // expected.
  for (const text of [' \n ', ' 周五打首领 ']) {
    view.noticeInput.text = text;
    press(view.okBtn);
  }
  expect(notice.mock.calls).toEqual([['周五打首领']]);
});

// The first three rows climb through the checks of founding a guild: no name, one letter, then a
// two-letter name that gets as far as the price.
test.each([
  ['a guild without a name', '联盟名字为空', BeforeEnterGuildView, 'createBtn', {}],
  ['a guild of one letter', '联盟名字至少两个字', BeforeEnterGuildView, 'createBtn', { guildNameInput: '海' }],
  ['a guild without diamonds', '所需要的钻石数量不足', BeforeEnterGuildView, 'createBtn', { guildNameInput: '望海' }],
  ['no new name', '联盟名称至少两个字', GuildEditView, 'okBtn', {}],
  ['more members than the guild has room for', '您的联盟已满人', GuildRecruitView, 'recruitBtn', {}],
] as const)('whoever wants %s reads %s', (_, words, Window, button, typed) => {
  const roll = vi.spyOn(notices, 'roll').mockReturnValue();
  // An empty guild cache matters here: with a guild in it, BeforeEnterGuildView would close
  // itself.
  Object.assign(Cache, { guild: new GuildCache() });
  for (const asked of ['getGuildList', 'getPlayerApplyGuildList'] as const)
    vi.spyOn(GameProxy.guild, asked).mockReturnValue();
  const window = new Window();
  window.show();
  const parts = window.view as unknown as Record<string, GButton & { text: string }>;
  for (const [input, text] of Object.entries(typed)) parts[input]!.text = text;
  press(parts[button]!);
  expect(roll).toHaveBeenLastCalledWith(words);
});

test.each([
  ['agreeBtn', true],
  ['closeBtn', false],
] as const)('an officer who taps %s just when another one has answered does it to nobody else', (button, agrees) => {
  const answer = vi.spyOn(GameProxy.guild, 'joinGuildAgree').mockReset().mockReturnValue();
  vi.spyOn(GameProxy.guild, 'getJoinList').mockReturnValue();
  Object.assign(Cache, { guild: { myGuildInfo: { curMemberNum: 1, maxMemberNum: 30 } } });
  const window = new GuildApplyView();
  window.show();
  const tell = (...ids: number[]): void => {
    const list = ids.map((id) => record(SGuildJoin, { playerId: new Identity(1, 1, 1, id) }));
    Dispatcher.raise(NetEventName.GuildApplyListSucc, list);
  };
  const tapFirst = (pause: number): void => {
    const [row] = window.view.list_applications.children as GuildApplyCell[];
    tapAfter(pause, row!.view[button]);
  };
  // Applicants 7 and 8 are listed, then 7 disappears and 8 moves up under the officer's finger. A
  // tap 100 ms later may have been meant for 7 and is ignored; one after another 1000 ms counts,
  // and for 8.
  tell(7, 8);
  timer.advance(1000);
  tell(8);
  tapFirst(100);
  expect(answer).not.toHaveBeenCalled();
  tapFirst(1000);
  expect(answer).toHaveBeenCalledWith(8, agrees);
  window.hide();
});
