/*
 * Runs the chat's cache, button, news, panels and rows against the engine's own stage and timer,
 * with time moved on by hand. Cache is shared by all tests and filled piecemeal with
 * Object.assign, so a test sets the fields that it depends on. Server answers are played by
 * raising the event or calling the callback that would follow them. Spies that would disturb later
 * tests are restored at the end of their test.
 */
import { readFileSync } from 'node:fs';
import { beforeAll, expect, test, vi } from 'vitest';
import { Cache } from '#core/cache/Cache';
import { OpenConfig } from '#core/config/OpenConfig';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { ModuleType } from '#core/screens/ModuleType';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { PanelType } from '#core/screens/PanelType';
import { ViewIndex } from '#core/screens/ViewIndex';
import { ClockManager } from '#core/time/ClockManager';
import { Milliseconds } from '#core/time/units';
import { Drag } from '#engine/interface/Drag';
import { GTextField } from '#engine/interface/GTextField';
import { UIPackage } from '#engine/interface/UIPackage';
import { stage } from '#engine/stage/Stage';
import { timer } from '#engine/stage/Timer';
import { Tween } from '#engine/stage/Tween';
import { GameProxy } from '#net/GameProxy';
import { Identity } from '#net/Identity';
import { NetEventName } from '#net/NetEventName';
import { Network } from '#net/Network';
import { record } from '#net/records';
import { SMiniPlayer } from '#protocol/cards';
import { SChatRecord } from '#protocol/chat';
import { SGuildRedBagDetail } from '#protocol/guild';
import { NetProxy } from '#protocol/NetProxy';
import { ChatChannel, ChatUtils } from '#rules/chat/ChatUtils';
import { Setting, SettingCache } from '#rules/player/SettingCache';
import type { ChatPanelCommonUI, PrivateChatPanelUI } from '#ui/fields/Chat';
import { guide } from '#ui/hooks/guide';
import { ViewManager } from '#ui/ViewManager';
import { BaseGUIView } from '#ui/views/BaseGUIView';
import type { TabData } from '#ui/views/BaseTabModule';
import { LayerManager } from '#ui/views/LayerManager';
import { openWidgets, press } from '../../../test/openWidgets';
import { ChatCache } from './ChatCache';
import './screens';
import { ChatBroadcastView } from './views/ChatBroadcastView';
import type { ChatCell } from './views/ChatCell';
import { ChatEntrance } from './views/ChatEntrance';
import { ChatModule } from './views/ChatModule';
import { type ChatPanelBase, ChatPanelSys, ChatPanelWorld } from './views/ChatPanelBase';

const { Home, Handup, Mail, Copy } = ModuleType;

// Needs the built chat package on disk, so the assets have to be built before the tests run.
beforeAll(async () => {
  await openWidgets();
  UIPackage.addPackage(readFileSync('build/assets/fui/ui/Chat.bin', 'utf8'));
  Object.assign(Cache, { story: { isPlayStory: true } });
  // Registers a bare view for each of the four screens, enough for ViewManager to show them
  // without their real features. Home gets a layer of its own, the others share the main one.
  for (const screen of [Home, Handup, Mail, Copy]) {
    const layer = screen === Home ? LayerManager.UI_Home : LayerManager.UI_Main;
    // The class is made inside the loop, so each one keeps the screen and the layer of its own
    // round.
    const view = class extends BaseGUIView {
      override moduleType = screen;
      constructor() {
        super(layer);
      }
    };
    ViewManager.register(screen, view, ViewIndex.One);
  }
});

test('the chat button floats at home and on the march, makes room for rows, and rests during fights and lessons', () => {
  const button = new ChatEntrance();
  ViewManager.show(Home);
  button.show();
  // Lets half a second pass before it looks, so that a move under way can end. Visibility is asked
  // first, because the place of a hidden button says nothing; a negative x means that it is partly
  // beyond the left edge.
  const stands = (): string => {
    timer.advance(500);
    if (!button.visible) return 'hidden';
    return button.x < 0 ? 'tucked' : 'whole';
  };
  // The order counts: home comes again after the fight, to show that the button returns from
  // hiding.
  const seen = [Home, Handup, Mail, Copy, Home].map((screen) => {
    ViewManager.show(screen);
    return stands();
  });
  expect(seen).toEqual(['whole', 'whole', 'tucked', 'hidden', 'whole']);
  // a page that is turned or resized has the middle elsewhere
  const { y } = button;
  // The page grows by 280 and shrinks again. The button must go down and then come back to exactly
  // the same y, so that repeated turns cannot make it drift.
  stage.fit(720, 1560);
  expect(button.y).toBeGreaterThan(y);
  stage.fit(720, 1280);
  expect(button.y).toBe(y);
  // Comes last, since a running lesson hides the button and would spoil the steps above.
  guide.isRunning = () => true;
  expect(stands()).toBe('hidden');
});

test('the chat button stays at the edge over which it is dragged, until it is put back', () => {
  ViewManager.show(Home);
  const button = new ChatEntrance();
  button.show();
  const { x } = button;
  Drag.start(button, { stageX: 0, stageY: 0 });
  // 5000 lies far beyond the right edge. The drag has to end by itself there, which empties
  // Drag.object, and leave the button's right side flush with its parent.
  stage.event('move', { stageX: 5000, stageY: 0 } as never);
  expect([Drag.object, button.x + button.width]).toEqual([null, button.parent!.width]);
  button.putBack();
  expect(button.x).toBe(x);
});

test('news make way for the title of a window that opens over them', () => {
  Object.assign(Cache, { evocation: { canTouch: true } });
  const news = new ChatBroadcastView();
  news.show({ text: '早', type: 1 });
  const window = new BaseGUIView(LayerManager.UI_Popup);
  // Raises the event by hand with the window as its argument and returns where the news are
  // afterwards.
  const tell = (event: LocalEventName.ViewOpenComplete | LocalEventName.ViewCloseComplete): number => {
    Dispatcher.raise(event, '', window);
    return news.y;
  };
  const { y } = news;
  // The window opens at the very height of the news, so that the two collide. A smaller y
  // afterwards means that the news have moved up.
  window.showByXY(0, y);
  expect(tell(LocalEventName.ViewOpenComplete)).toBeLessThan(y);
  window.hide();
  expect(tell(LocalEventName.ViewCloseComplete)).toBe(y);
  news.hide();
});

test('of the news that a hidden page has missed only the latest are told', () => {
  Object.assign(Cache, { evocation: { canTouch: true } });
  const news = new ChatBroadcastView();
  // An hour of waiting drops the news, a minute lets them through. The test leaves open where
  // between the two the limit lies.
  const told = [Milliseconds.hour, Milliseconds.minute].map((waited) => {
    Network.waited = waited;
    news.show({ text: '早' });
    const isTold = news.isShow;
    news.hide();
    return isTold;
  });
  expect(told).toEqual([false, true]);
  // The waiting time is shared by all tests; left at a minute it would go into the news of the
  // next ones.
  Network.waited = 0;
});

// A short text stops at 240. For longer ones the end moves left as the width grows: 550 + 76 = 626
// and 1000 - 370 = 630, so their last words come to rest at nearly the same place.
test.each([
  [200, 240],
  [550, 76],
  [1000, -370],
])('news %i wide end right of the megaphone, or where their last words are seen', (textWidth, end) => {
  Object.assign(Cache, { evocation: { canTouch: true } });
  // Only listens: the tween still runs, and its target can be read from the call.
  const move = vi.spyOn(Tween, 'to');
  const news = new ChatBroadcastView();
  // Fixes the measured width, so that the result does not depend on a font. It has to be in place
  // before the news are shown.
  vi.spyOn(GTextField.prototype, 'textWidth', 'get').mockReturnValue(textWidth);
  news.show({ text: '早', type: 1 });
  expect(move.mock.calls.at(-1)![1]).toEqual({ x: end });
  news.hide();
  // The width getter sits on the prototype and would otherwise give its fixed answer to every text
  // field in later tests.
  vi.restoreAllMocks();
});

test('a line that nobody can read takes no other with it', () => {
  vi.useFakeTimers();
  const chat = new ChatCache();
  // The cast lets a record through whose content is undefined, which the types would forbid. The
  // records name no channel and are read back from channel 0.
  const say = (content: unknown): SChatRecord =>
    record(SChatRecord, { content: content as string, fromPlayer: record(SMiniPlayer, { name: '晨灯' }) });
  chat.setRecords([say('早'), say(undefined), say('晚')]);
  expect(chat.getChannelMsg(0).map(({ content }) => content)).toEqual(['早', '晚']);
  vi.useRealTimers();
});

test('a login brings the last lines of every partner, and a new one takes the place of the oldest', () => {
  Object.assign(Cache, { setting: new SettingCache(), role: { entityId: new Identity(1, 1, 1, 7) } });
  const chat = new ChatCache();
  // The player himself is 7, the partners are 8 and 9.
  const partners = [8, 9].map((id) => record(SMiniPlayer, { name: '晨灯', entityId: new Identity(1, 1, 1, id) }));
  const say = (fromPlayer: SMiniPlayer): SChatRecord =>
    record(SChatRecord, { channel: ChatChannel.Private, content: '早', fromPlayer, chatDt: 1 });
  const kept = (): number[] => partners.map(({ entityId }) => chat.getChannelMsgByEntityId(entityId).length);
  // All 30 lines of the first partner come before those of the second, and all bear the same time,
  // so the oldest line is one of the first partner's.
  chat.setRecords(partners.flatMap((partner) => Array.from({ length: 30 }, () => say(partner))));
  expect(kept()).toEqual([30, 30]);
  chat.addMsg(say(partners[1]!));
  // The total stays at 60: the new line of the second partner makes 31 and costs the first one a
  // line, which leaves 29.
  expect(kept()).toEqual([29, 31]);
});

test('a partner who has taken another name has it above the talk from his next line on', () => {
  const chat = new ChatCache();
  // The list is read after each line. The third line has an empty name, which must not wipe out
  // the last known one.
  const names = ['晨灯', '夜灯', ''].map((name) => {
    const fromPlayer = record(SMiniPlayer, { name, entityId: new Identity(1, 1, 1, 8) });
    chat.addMsg(record(SChatRecord, { channel: ChatChannel.Private, content: '早', fromPlayer }));
    return chat.getChatFriendList().map((partner) => partner.name);
  });
  expect(names).toEqual([['晨灯'], ['夜灯'], ['夜灯']]);
});

test('a message of another platform is not kept, and its markup stays text wherever it is shown', () => {
  Object.assign(Cache, { role: { entityId: new Identity(1, 1, 1, 7) } });
  const chat = new ChatCache();
  // Differs from the player's identity in the second number, which makes the sender one of another
  // platform.
  const fromPlayer = record(SMiniPlayer, { name: '晨灯', entityId: new Identity(1, 2, 1, 9) });
  const message = record(SChatRecord, { content: '<b>', fromPlayer });
  chat.addMsg(message);
  // The message object itself is changed: its markup is escaped although the cache does not keep
  // it. A view that gets the same object therefore shows text.
  expect([chat.getChannelMsg(ChatChannel.World), message.content]).toEqual([[], '&lt;b&gt;']);
});

/**
 * Opens a panel outside the chat window. The package and view names are set by hand and must be
 * there before show, which builds the view from them.
 */
function openChat(panel: ChatPanelBase = new ChatPanelWorld()): ChatPanelCommonUI {
  Object.assign(panel, { packageName: PackNameEnum.Chat, viewName: 'ChatPanelCommonUI' });
  panel.show();
  return panel.view as unknown as ChatPanelCommonUI;
}

test('a line stays in the input until the server has taken it, a newer one stays, and blanks go at once', () => {
  Object.assign(Cache, { chat: new ChatCache(), role: {} });
  // Each line passes as sent without reaching a server; the test raises the success event itself.
  vi.spyOn(ChatUtils, 'sendMsg').mockReturnValue(true);
  const panel = new ChatPanelWorld();
  const { base } = openChat(panel);
  // Sends a line and returns the input's text before and after the success event. A text passed as
  // `typed` is written between the two, as by a player who goes on typing.
  const left = (typed: string): string => {
    Object.assign(base.input, { text: '早' });
    press(base.sendBtn);
    if (typed) base.input.text = typed;
    const refused = base.input.text;
    Dispatcher.raise(NetEventName.ChatSendMsgSucc);
    return `${refused}, ${base.input.text}`;
  };
  // The untouched line goes with the success, while the newer one is the same before and after it.
  expect([left(''), left('早安')]).toEqual(['早, ', '早安, 早安']);
  // nor does it stay where the player has gone to another channel meanwhile
  panel.hide();
  expect(left('')).toBe('早, ');
  // what is written there anew stays when something is sent elsewhere
  base.input.text = '早';
  Dispatcher.raise(NetEventName.ChatSendMsgSucc);
  expect(base.input.text).toBe('早');
  base.input.text = '  ';
  // No success event follows here: blanks have to vanish on the press itself.
  press(base.sendBtn);
  expect(base.input.text).toBe('');
});

// A line holds 20 characters: the 21st moves to a second line, and a break that is already there
// is kept, with the second line cut at 20. An emoji counts as two, so 19 letters and one emoji
// make 21; the break then falls before the emoji and does not split it.
test.each([
  ['a'.repeat(20), 'a'.repeat(20)],
  ['a'.repeat(21), `${'a'.repeat(20)}\na`],
  ['a'.repeat(45), 'a'.repeat(41)],
  [`${'a'.repeat(19)}😀😀`, `${'a'.repeat(19)}\n😀😀`],
  [`${'a'.repeat(20)}\n${'a'.repeat(21)}`, `${'a'.repeat(20)}\n${'a'.repeat(20)}`],
])('what is typed has two lines at most: %j', (typed, left) => {
  Object.assign(Cache, { chat: new ChatCache(), role: {} });
  const { input } = openChat().base;
  input.text = typed;
  // Raised by hand, because the panel corrects the text when this event comes.
  input.event('input', {});
  expect(input.text).toBe(left);
});

test('who reads earlier messages keeps them in sight while new ones push out the oldest', () => {
  const chat = new ChatCache();
  Object.assign(Cache, { chat, role: {} });
  // The lengths vary with the number, for example 51 extra characters for 3 and 40 for 50. Rows
  // thus differ in height, and a correction by a fixed row height would not pass.
  const say = (i: number): void => {
    const fromPlayer = record(SMiniPlayer, { name: '晨灯' });
    chat.addMsg(record(SChatRecord, { content: `${i}${'长'.repeat((i * 17) % 90)}`, fromPlayer }));
  };
  for (let i = 0; i < chat.maxMsgNum; i++) say(i);
  const { chatCellList: list } = openChat();
  const pane = list.scrollPane!;
  // Notes each row's text and its distance from the top of the visible part. The rows are sorted
  // by y, since the order of the children need not be that on the screen.
  const seen = (): [string, number][] =>
    (list.children as ChatCell[])
      .toSorted((a, b) => a.y - b.y)
      .map((row) => [row.getData()!.content, Math.round(row.y - pane.posY)]);
  expect(pane.atEnd).toBe(true);
  // Leaves the end of the list, which marks the player as reading earlier messages.
  pane.posY = 900;
  const before = seen();
  // Each of the three lines is announced on its own, so the position has to hold through several
  // updates in a row.
  for (let i = 50; i < 53; i++) {
    say(i);
    Dispatcher.event(NetEventName.ChatUpdateInfo);
  }
  expect(seen()).toEqual(before);
});

test('news on the open system page come last, also after notices', () => {
  const chat = new ChatCache();
  Object.assign(Cache, { chat, role: {} });
  const say = (channel: ChatChannel, content: string): void => chat.addMsg(record(SChatRecord, { channel, content }));
  say(ChatChannel.Notice, '维护');
  // The page is opened between the notice and the news, so the news reach a list that is already
  // filled.
  const { chatCellList } = openChat(new ChatPanelSys());
  say(ChatChannel.System, '喜讯');
  Dispatcher.event(NetEventName.ChatUpdateInfo);
  expect((chatCellList.data!.at(-1) as SChatRecord).content).toBe('喜讯');
});

test('the row of a message holds all lines of its text', () => {
  const row = UIPackage.createObject('Chat', 'ChatCell') as ChatCell;
  // One character against 120, which need several lines. The row must be higher than the top of
  // its background plus the text, and the long one higher than the short one.
  const heights = ['早', '长'.repeat(120)].map((content) => {
    row.setData(record(SChatRecord, { content, fromPlayer: record(SMiniPlayer, { name: '晨灯' }) }));
    expect(row.height).toBeGreaterThan(row.view.contentBg.y + row.view.content.textHeight);
    return row.height;
  });
  expect(heights[1]).toBeGreaterThan(heights[0]!);
});

test("a speaker's name is a link to his card", () => {
  const row = UIPackage.createObject('Chat', 'ChatCell') as ChatCell;
  const entityId = new Identity(1, 1, 1, 7);
  row.setData(record(SChatRecord, { content: '早', fromPlayer: record(SMiniPlayer, { name: '晨灯', entityId }) }));
  const opened = vi.spyOn(Dispatcher, 'raise');
  row.view.getChild('name')!.event('link', '');
  // The link event carries an empty text, so the identity must come from the message in the row.
  expect(opened).toHaveBeenCalledWith(LocalEventName.CommonViewPlayerOtherInfo, entityId);
  opened.mockRestore();
});

test('whoever takes a share of a red packet sees who else has one, even if its row shows another message by then', () => {
  const row = UIPackage.createObject('Chat', 'ChatCell') as ChatCell;
  // Collects the questions about red packets with their callbacks, so that the test chooses when
  // each is answered.
  const asked: [id: number, told: (detail: SGuildRedBagDetail) => void][] = [];
  let taken = (): void => {};
  const queryRedBag = (...question: (typeof asked)[number]): void => void asked.push(question);
  // Keeps the callback of a taken share, to be called only after the row has moved on to another
  // message.
  const getRedBag = (_: number, done: () => void): void => void (taken = done);
  Object.assign(GameProxy, { allianceParty: { queryRedBag, getRedBag } });
  const opened = vi.spyOn(ViewManager, 'showView').mockReturnValue();
  const show = (id: number): void => {
    const extend = JSON.stringify([{ type: 'ALLIANCEREDBAG', str: ' ', value: { id, title: '晨灯' } }]);
    row.setData(record(SChatRecord, { extend, fromPlayer: record(SMiniPlayer, { name: '晨灯' }) }));
  };
  const answer = (): void => {
    // Takes the latest question. After `taken` that is the one about packet 1, whose share was
    // taken, and not the one that came with the second message.
    const [id, told] = asked.pop()!;
    told(record(SGuildRedBagDetail, { id, totalCount: 2 }));
  };
  show(1);
  answer();
  press(row.view.redbag);
  // The same row now shows packet 2 while the share of packet 1 is still under way.
  show(2);
  taken();
  answer();
  // The match also fixes the length: exactly one window opens, and it belongs to packet 1.
  expect(opened.mock.calls.map(([, , detail]) => detail)).toMatchObject([{ id: 1 }]);
  opened.mockRestore();
});

test('a long press on a portrait calls its player, and a finger that scrolls the list from there does not', () => {
  const row = UIPackage.createObject('Chat', 'ChatCell') as ChatCell;
  const called = vi.spyOn(row as unknown as { addName(): void }, 'addName').mockReturnValue();
  // Hides the imported helper of the same name within this test. It puts the finger down, cancels
  // if asked, and then lets two seconds pass, with no lifting in between.
  const press = (end?: 'cancel'): void => {
    row.view.playerHead.event('down', {});
    if (end) row.view.playerHead.event(end, {});
    timer.advance(2000);
  };
  // The cancelled press comes first, as the spy adds up its calls: none so far, then exactly one.
  press('cancel');
  expect(called).not.toHaveBeenCalled();
  press();
  expect(called).toHaveBeenCalledOnce();
});

test('who asks for another partner during a private talk gets to him, or to nobody while the list is full', () => {
  Object.assign(Cache, { chat: new ChatCache(), role: {} });
  vi.spyOn(OpenConfig, 'isOpen').mockReturnValue(true);
  const window = new ChatModule();
  // Asks for eleven partners one after another in the same window and notes who is selected each
  // time.
  const names = Array.from({ length: 11 }, (_, i) => {
    const partner = record(SMiniPlayer, { name: `远砂${i}`, entityId: new Identity(1, 1, 1, 8 + i) });
    window.show();
    window.openTab({ tabType: PanelType.ChatPrivateChannel, partner } as TabData);
    const { chatFriendList } = window.curPanel!.view as unknown as PrivateChatPanelUI;
    return (chatFriendList.selectedData as SMiniPlayer | undefined)?.name;
  });
  // The list holds ten talks: the tenth partner still gets in, and for the eleventh nobody is
  // selected, rather than the one before him.
  expect([names[0], names[9], names[10]]).toEqual(['远砂0', '远砂9', undefined]);
  window.hide();
});

test('what comes while the dots of the chat are switched off is not counted', () => {
  const chat = new ChatCache();
  const setting = new SettingCache();
  Object.assign(Cache, { setting });
  // The count goes to 1, stays there for the message that comes while the dots are off, and
  // reaches 2 with the third. The missed one is not made up for.
  const seen = [true, false, true].map((isOn) => {
    setting.setIsDone(Setting.ChatRedDot, isOn);
    chat.setChannelRed(ChatChannel.World);
    return chat.getChatRed();
  });
  expect(seen).toEqual([1, 1, 2]);
});

test('a private talk that was deleted stays away after the next login', () => {
  const chat = new ChatCache();
  const setting = new SettingCache();
  setting.cfg = { extend: '' };
  // Saves nothing, but records each call, so that the number of saves and their text can be
  // checked.
  const save = vi.spyOn(NetProxy.game, 'async_saveConfig').mockReturnValue();
  Object.assign(Cache, { chat, setting, role: { entityId: new Identity(1, 1, 1, 7) } });
  const partner = record(SMiniPlayer, { name: '晨灯', entityId: new Identity(1, 1, 1, 9) });
  const line = (chatDt: number): SChatRecord =>
    record(SChatRecord, { channel: ChatChannel.Private, content: '早', fromPlayer: partner, chatDt });
  const { nowMillisecond: now } = ClockManager.inst;
  chat.setRecords([line(now)]);
  chat.delFriendChatCache(partner);
  // before the page can be closed
  expect(save).toHaveBeenCalledTimes(1);
  timer.advance(1000);
  // on any device: the mark lies with the player's settings, as long as it hides something
  const seen = [[line(now), line(now + 1000)], [line(now + 1000)]].map((records) => {
    const next = new ChatCache();
    next.setRecords(records);
    return [next.getChannelMsgByEntityId(partner.entityId).length, setting.todayKeys.length];
  });
  expect(seen).toEqual([
    [1, 1],
    [1, 0],
  ]);
  // Lets the save that follows the removal of the mark go out. The two saved texts then show the
  // mark present first and gone afterwards.
  timer.advance(1000);
  expect(save.mock.calls.map(([, , , text]) => text.includes('talk_'))).toEqual([true, false]);
});
