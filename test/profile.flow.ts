/*
 * Anna puts on a frame and leaves a message on another player's board, then Bela opens Anna's card
 * and waits for that frame's picture. The link between the two pages is Anna's server and id, read
 * from her page and handed to Bela's.
 */
import type { Browser } from 'playwright-core';
import { ModuleType } from '#core/screens/ModuleType';
import { PanelType } from '#core/screens/PanelType';
import { Player } from './Player';

interface Identity {
  server: number;
  id: number;
}
/**
 * The picture's address has to end like this; it belongs to the frame that Anna picks by name, so
 * the two change together.
 */
const FRAME = '/2/20002.png';

/** A player puts on another frame, and another player sees it on their card; a message on the board is answered. */
export default async function profile(browser: Browser, address: string): Promise<void> {
  await fetch(`${address}sandbox/conditions`, { method: 'POST', body: '{"level":40}' });
  const anna = await Player.visit(browser, `${address}?account=anna`);
  await anna.settleIn();
  await anna.press('loader_headBox');
  await anna.press('btn_change1');
  // waits until the window has slid in
  await anna.reaches('btn_main');
  await anna.pressText('头像框', true);
  await anna.pressText('晨港铜环');
  await anna.press('btn_main');
  await anna.reads('更换成功');
  // Results of `evaluate` are serialized, so just the two plain numbers are taken out.
  const { server, id } = await anna.page.evaluate(() => {
    const { server, id } = theGame.Cache.role.entityId!;
    return { server, id };
  });

  await anna.page.evaluate(
    ([module, panel]) => {
      ViewManager.closeAll();
      ViewManager.showView(module, panel);
    },
    [ModuleType.Friend, PanelType.AddFriend] as const,
  );
  await anna.pressFirst('roleImg');
  await anna.press('btn_zone');
  await anna.press('btn_msg');
  await anna.press('input_message');
  await anna.page.keyboard.type('有人在吗');
  await anna.press('btn_send');
  await anna.reads('回复:');
  await anna.page.close();

  const bela = await Player.visit(browser, `${address}?account=bela`);
  await bela.settleIn();
  await bela.page.evaluate(
    ([module, panel, server, id]) => {
      // A class can't be passed into the page, so it is taken from Bela's own id.
      const Who = theGame.Cache.role.entityId!.constructor as new (...numbers: number[]) => Identity;
      ViewManager.showView(module!, panel!, new Who(1, 1, server!, id!));
    },
    [ModuleType.Common, PanelType.PlayerOtherZoneWindow, server, id] as const,
  );
  await bela.until((frame) => theGame.parts().some(({ url }) => url?.endsWith(frame)), FRAME);
}
