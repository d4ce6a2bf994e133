/*
 * Two accounts at stage 20 meet through a line in the chat: ben posts it, anna presses the head
 * beside it and challenges him. The presses of the two alternate, since what one client does has
 * to show up in the other before the next step can be taken. In the end the video id in both
 * caches must be equal.
 */
import assert from 'node:assert/strict';
import type { Browser } from 'playwright-core';
import { ModuleType } from '#core/screens/ModuleType';
import { PanelType } from '#core/screens/PanelType';
import { Player } from './Player';

/** One player wants to be asked before duels; another one asks, and both watch the same duel. */
export default async function duel(browser: Browser, address: string): Promise<void> {
  const enter = async (name: string): Promise<Player> => {
    const player = await Player.visit(browser, `${address}?account=${name}&stage=20`);
    await player.enter();
    await player.seesHome();
    return player;
  };
  const anna = await enter('anna');
  const ben = await enter('ben');

  await ben.open(ModuleType.Setting);
  // Ticked before anna challenges him, so that the duel waits for his answer, the press on btn_pk.
  await ben.press('checkbox_fightConfirm');
  await ben.closeWindow();
  await ben.open(ModuleType.Chat);
  await ben.press('input');
  await ben.page.keyboard.type('谁来切磋');
  await ben.press('sendBtn');
  await ben.reads('谁来切磋');
  await ben.page.evaluate((id) => ViewManager.hideView(id), ModuleType.Chat);

  await anna.open(ModuleType.Chat);
  await anna.reads('谁来切磋');
  await anna.pressBeside('谁来切磋', 'playerHead');
  await anna.press('btn_fight');
  await ben.press('btn_pk');
  await ben.press('btn_2');
  await ben.reaches('jump_btn');
  // the bar leads out of it, too, as long as it goes on
  await ben.press('btn_zhandou');
  await ben.press('btn_2');
  // Ben is out of the duel before anna skips it on her side.
  await ben.until((march) => ViewManager.isShow(march), ModuleType.Handup);
  await anna.skipBattle(PanelType.FightResultPkWindow);
  const film = (player: Player): Promise<number> => player.until(() => theGame.Cache.playerPk.pkVideoId);
  assert.equal(await film(anna), await film(ben));
}
