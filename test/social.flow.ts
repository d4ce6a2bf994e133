import type { Browser } from 'playwright-core';
import { ModuleType } from '#core/screens/ModuleType';
import { PanelType } from '#core/screens/PanelType';
import { Player } from './Player';

async function write(player: Player, text: string): Promise<void> {
  await player.press('input');
  await player.page.keyboard.type(text);
  await player.press('sendBtn');
}

/** Two players meet: a typed tag stays text, one becomes the other's friend, and they talk in private. */
export default async function social(browser: Browser, address: string): Promise<void> {
  await fetch(`${address}sandbox/conditions`, { method: 'POST', body: '{"level":40}' });
  const anna = await Player.visit(browser, `${address}?account=anna`);
  await anna.settleIn();
  const bela = await Player.visit(browser, `${address}?account=bela`);
  await bela.settleIn();

  const open = ({ page }: Player, module: ModuleType, panel: PanelType | null = null): Promise<void> =>
    page.evaluate(
      ([id, tab, chat]) => {
        // a talk lies above the other screens
        ViewManager.hideView(chat!);
        ViewManager.showView(id!, tab);
      },
      [module, panel, ModuleType.Chat] as const,
    );
  await open(anna, ModuleType.Chat);
  await write(anna, '<ITEM>301001</ITEM>');
  await open(bela, ModuleType.Chat);
  await bela.reads('&lt;ITEM&gt;');

  const name = await anna.page.evaluate(() => (globalThis as unknown as { Cache: Own }).Cache.role.playerInfo.name);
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
  await write(anna, '走廊的灯亮了');
  await open(bela, ModuleType.Chat, PanelType.ChatPrivateChannel);
  await bela.reads('走廊的灯亮了');

  await bela.page.reload();
  await bela.enter();
  await bela.seesHome();
  await open(bela, ModuleType.Chat, PanelType.ChatPrivateChannel);
  await bela.reads('走廊的灯亮了');
}
interface Own {
  role: { playerInfo: { name: string } };
}
