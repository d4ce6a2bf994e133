import assert from 'node:assert/strict';
import type { Browser } from 'playwright-core';
import { ModuleType } from '#core/screens/ModuleType';
import { PanelType } from '#core/screens/PanelType';
import { Player } from './Player';

async function write(player: Player, text: string): Promise<void> {
  await player.press('input');
  await player.page.keyboard.type(text);
  await player.press('sendBtn');
}
/**
 * On many phones the keyboard makes the page lower: the typed text must stay visible, and the game must keep its size.
 * Others push the page up. The last word is still being composed when the finger is on the button.
 */
async function writeOnPhone(player: Player, text: string): Promise<void> {
  const { page } = player;
  // other browsers can't be told to compose
  if (page.context().browser()!.browserType().name() !== 'chromium') return write(player, text);
  const size = page.viewportSize()!;
  const height = (): Promise<number> => page.evaluate(() => theGame.root.height);
  await player.press('input');
  const before = await height();
  await page.setViewportSize({ ...size, height: 620 });
  await player.until(() => document.activeElement!.getBoundingClientRect().bottom < innerHeight);
  const phone = await page.context().newCDPSession(page);
  await phone.send('Input.imeSetComposition', { text, selectionStart: text.length, selectionEnd: text.length });
  assert.equal(await height(), before);
  await player.reaches('sendBtn');
  const button = await page.evaluate(() => {
    document.documentElement.style.cssText = 'height: 200%; overflow: auto';
    scrollTo(0, 50);
    const { x, y } = theGame.middleOf(theGame.parts({ name: 'sendBtn' })[0]!);
    return { x, y: y - scrollY };
  });
  await phone.send('Input.dispatchTouchEvent', { type: 'touchStart', touchPoints: [button] });
  await phone.send('Input.dispatchTouchEvent', { type: 'touchEnd', touchPoints: [] });
  await player.until(() => scrollY === 0);
  await page.setViewportSize(size);
}

/** Two players: typed markup is shown as text, one becomes the other's friend, and they talk in private. */
export default async function social(browser: Browser, address: string): Promise<void> {
  await fetch(`${address}sandbox/conditions`, { method: 'POST', body: '{"level":40}' });
  const anna = await Player.visit(browser, `${address}?account=anna`);
  await anna.settleIn();
  const bela = await Player.visit(browser, `${address}?account=bela`);
  await bela.settleIn();

  const open = async (player: Player, module: ModuleType, panel: PanelType | null = null): Promise<void> => {
    // the chat lies above other screens, so it is closed first
    await player.page.evaluate((chat) => ViewManager.hideView(chat), ModuleType.Chat);
    await player.open(module, panel);
  };
  await anna.press('chatEntrance');
  await write(anna, '<ITEM>301001</ITEM>');
  await open(bela, ModuleType.Chat);
  await bela.reads('&lt;ITEM&gt;');

  const name = await anna.page.evaluate(() => theGame.Cache.role.playerInfo!.name);
  await open(bela, ModuleType.Friend, PanelType.AddFriend);
  await bela.press('playerNameInput');
  await bela.page.keyboard.type(name);
  await bela.press('searchBtn');
  await bela.reads('搜索结果');
  await bela.press('addBtn');
  await open(anna, ModuleType.Friend, PanelType.FriendApply);
  await anna.press('agreeBtn');
  await open(anna, ModuleType.Friend, PanelType.MyFriend);
  await anna.press('chatBtn');
  await writeOnPhone(anna, '走廊的灯亮了');
  await open(bela, ModuleType.Chat, PanelType.ChatPrivateChannel);
  await bela.reads('走廊的灯亮了');

  await bela.page.reload();
  await bela.enter();
  await bela.seesHome();
  await open(bela, ModuleType.Chat, PanelType.ChatPrivateChannel);
  await bela.reads('走廊的灯亮了');
}
