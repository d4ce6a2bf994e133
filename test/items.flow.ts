/*
 * Changes a bag of items in several ways and after most of them waits until the page's counts
 * equal the sandbox's. Agreement alone would also hold if nothing had happened, so the sums are
 * also compared with those from the step before. Melting and recasting depend on chance, so those
 * steps wait for a sign in the stored record instead of a fixed result. A reload at the end shows
 * that the page gets the same counts from a new login.
 */
import assert from 'node:assert/strict';
import { isDeepStrictEqual } from 'node:util';
import type { Browser } from 'playwright-core';
import { ModuleType } from '#core/screens/ModuleType';
import { PanelType } from '#core/screens/PanelType';
import { MoneyId } from '#rules/player/MoneyId';
import { Player } from './Player';
import { Sandbox } from './Sandbox';

/**
 * Several stacks can share an id, while the uid tells one stack from another.
 */
interface Kept {
  bag: {
    money: Record<number, number>;
    stacks: { uid: number; id: number; num: number; extra?: Record<string, unknown> }[];
  };
}
const TABS = { equipment: '装备', fragments: '碎片' };

/** Items are sold, taken apart, forged and melted; afterwards page and server agree on what is left. */
export default async function items(browser: Browser, address: string): Promise<void> {
  const player = await Player.visit(browser, `${address}?account=smith&stage=45`);
  const { page } = player;
  const sandbox = new Sandbox(address);
  const kept = async (): Promise<Kept['bag']> => ((await sandbox.roles('smith'))[0]!.families as unknown as Kept).bag;
  // Adds up the stacks of each id, as the page is asked for totals: stacks of 2 and 3 with id 7
  // give 7: 5.
  const count = ({ stacks }: Kept['bag']): Record<number, number> => {
    const sums: Record<number, number> = {};
    for (const { id, num } of stacks) sums[id] = (sums[id] ?? 0) + num;
    return sums;
  };
  /** Compares the page's items with the server's. A push may still be on its way. */
  const agrees = async (): Promise<Record<number, number>> => {
    let sums: Record<number, number> = {};
    // Both sides are read anew in each round, and sums keeps the last reading, the one that
    // matched. That is what the caller gets.
    await sandbox.until(async () => {
      sums = count(await kept());
      const told = await page.evaluate((ids) => {
        const { pack } = theGame.Cache;
        return Object.fromEntries(ids.map((id) => [id, pack.itemPack.getItemCountById(id)]));
      }, Object.keys(sums).map(Number));
      return isDeepStrictEqual(told, sums);
    });
    return sums;
  };
  await player.enter();
  await player.seesHome();
  // Waits for the first agreement, so the later comparisons start from a settled bag.
  const before = await agrees();
  const coins = (await kept()).money[MoneyId.coin]!;

  // everything that can be forged from two sailor's blades
  await player.open(ModuleType.Forge, PanelType.ForgeEquip);
  await player.press('btn_onekey');
  await player.press('btn_ok');
  await player.closeGains();
  const forged = await agrees();
  assert.notDeepEqual(forged, before);
  await player.press('btn_close');

  await player.press('btn_cangku');
  await player.pressText(TABS.equipment);
  await player.press('btn_sell');
  await player.press('cb_4');
  await player.press('btn_ok');
  await player.press('btn_ok');
  await player.closeGains();
  const sold = await agrees();
  assert.notDeepEqual(sold, forged);
  // The balance is compared with the one from before the forging, so the sale must bring in more
  // than was spent since.
  assert.ok((await kept()).money[MoneyId.coin]! > coins);

  await player.pressText(TABS.fragments);
  await player.press('btn_decompose');
  await player.sees('phyleList');
  // too few fragments for a hero
  await player.pressText('8/30', true);
  await player.press('btn_decompose');
  await player.press('btn_ok');
  await player.closeGains();
  assert.notDeepEqual(await agrees(), sold);
  await player.press('btn_close');

  // Taken before the melting: the uids show later whether runes were used up, and the coins show
  // that the melting has happened.
  const { stacks: runes, money } = await kept();
  await player.open(ModuleType.Forge, PanelType.ForgeRune);
  await player.press('oneKeyPutInBtn');
  await player.press('forgeBtn');
  // Keeps the question from being answered twice, since the loop below may still see it in a later
  // round.
  let isAsked = false;
  // melting may fail, but then it still counts towards the gift
  await sandbox.until(async () => {
    // The question may or may not come up, so the loop watches for it and for the change of coins
    // at the same time. Waiting for the question alone could hang.
    if (!isAsked && (await page.evaluate(() => theGame.parts({ text: '高级技能' }).length))) {
      isAsked = true;
      await player.press('btn_2');
    }
    return (await kept()).money[MoneyId.coin] !== money[MoneyId.coin];
  });
  const left = new Set((await kept()).stacks.map(({ uid }) => uid));
  // A uid that is gone means that a rune was used up and a window of gains is open. With runes 4
  // and 5 before and 5 and 9 after, 4 is missing. If all are still there, no window is waited for.
  if (runes.some(({ uid }) => !left.has(uid))) await player.closeGains();
  await agrees();

  // the new attributes wait beside the old ones until they are taken
  const uid = await page.evaluate(
    ([module, panel]) => {
      // The view gets the page's own rune object; the uid is returned so the same rune can be
      // found in the sandbox's record.
      const rune = theGame.Cache.pack.itemPack.getBestRune()!;
      ViewManager.showView(module, panel, [rune, undefined, 0]);
      return rune.uid;
    },
    [ModuleType.Rune, PanelType.RuneRecast] as const,
  );
  const rolled = async (): Promise<Record<string, unknown>> =>
    (await kept()).stacks.find((stack) => stack.uid === Number(uid))!.extra!;
  // Read before the recast, as the values to compare with.
  const { atr, sk } = await rolled();
  await player.press('recastBtn');
  await player.press('saveBtn');
  await sandbox.until(async () => {
    const now = await rolled();
    // One changed value is enough, because a new roll may repeat the other.
    return !isDeepStrictEqual([now.atr, now.sk], [atr, sk]);
  });
  await page.reload();
  await player.enter();
  await player.seesHome();
  await agrees();
  await page.close();
}
