/*
 * Goes through three games of chance and checks the stored record after each, mostly by exact
 * sums, as the drawn heroes and prizes themselves can't be foretold. The heroes come first, with
 * one free draw and eleven paid ones, then a prize of the cube, then the exchange of a hero. The
 * exchange is broken off by a reload between proposal and consent, so its second half depends on
 * what the sandbox has kept.
 */
import assert from 'node:assert/strict';
import type { Browser } from 'playwright-core';
import { ModuleType } from '#core/screens/ModuleType';
import { PanelType } from '#core/screens/PanelType';
import { MoneyId } from '#rules/player/MoneyId';
import { Player } from './Player';
import { Sandbox } from './Sandbox';

/**
 * The optional fields can be absent from a record, so the code reads them where an earlier step
 * must have filled them.
 */
interface Kept {
  bag: { money: Record<number, number> };
  heroes: { heroes: { roleId: number; heroId: number }[] };
  summon: { total: Record<number, number>; opened?: Record<number, number[]> };
  treasuresseeking: Record<number, { luck: number }>;
  prophetpalace: { proposal?: { roleId: number; heroId: number } };
}
/**
 * The key under which the paid draws and their opened chests are stored.
 */
const RACES = 300;

/**
 * Heroes are drawn for free and for diamonds, prizes of the cube are drawn, and a proposed exchange of a hero waits
 * over a new login.
 */
export default async function lotteries(browser: Browser, address: string): Promise<void> {
  const sandbox = new Sandbox(address);
  await sandbox.pretend({ level: 30 });
  const player = await Player.visit(browser, `${address}?account=drawer`);
  const { page } = player;
  const kept = async (): Promise<Kept> => (await sandbox.roles('drawer'))[0]!.families as unknown as Kept;
  await player.settleIn();
  const before = await kept();
  const diamonds = before.bag.money[MoneyId.diamond]!;

  // the altar opens with the featured race; the common pool before it has a free draw each day
  await player.open(ModuleType.EvocationMainView);
  await player.press('btn_left');
  await player.press('once_btn');
  await player.meetHeroes();
  await player.press('btn_back');
  const called = await kept();
  assert.equal(called.heroes.heroes.length, before.heroes.heroes.length + 1);
  // The free draw adds a hero and leaves the diamonds as they were.
  assert.equal(called.bag.money[MoneyId.diamond], diamonds);

  // spending diamonds is confirmed the first time; two quick presses are one draw
  await player.press('btn_right');
  await player.press('once_btn');
  // The cancelled draw must cost nothing; the sum checked below has no room for it.
  await player.press('btn_cancel');
  await player.pressUntil('once_btn', 'btn_ok');
  await player.press('btn_ok');
  await player.meetHeroes();
  await player.press('btn_back');
  await player.reaches('ten_btn');
  await player.press('ten_btn');
  // The second quick press, a raw click at a fixed point without another search for the button. If
  // it counted, 1800 more diamonds would be gone and the total would be 21.
  await page.mouse.click(390, 938);
  await player.meetHeroes();
  await player.press('btn_back');
  const paid = await kept();
  // One draw for 180 and ten for 1800, together 1980.
  assert.equal(paid.bag.money[MoneyId.diamond], diamonds - 180 - 1800);
  assert.equal(paid.summon.total[RACES], 11);
  await player.pressText('10', true);
  await player.reads('10抽宝箱');
  await player.press('btn_ok');
  await player.closeGains();
  // The total of 11 has passed the mark of 10, so the first chest can be opened, and it is stored
  // by its number.
  assert.deepEqual((await kept()).summon.opened, { [RACES]: [1] });

  await player.open(ModuleType.TreasuresSeeking);
  await player.sees('reward7');
  // The draw waits until the cube's animation has ended.
  await player.until(() => !theGame.Cache.treasureSeek.isPlayAnim);
  await player.press('fc_left_btn');
  await player.reads('再来1次');
  await player.press('btn_ok');
  assert.equal((await kept()).treasuresseeking[1]!.luck, 10);

  await player.open(ModuleType.ProphetPalaceModuleView, PanelType.ProphetExchangePanel);
  await player.reads('选择一位英雄');
  // the cheapest heroes stand last
  const free = await player.until(() => {
    const [list] = theGame.parts({ name: 'exchange_hero_list' });
    // Takes the last unlocked hero among the first twelve entries. While the list is missing or
    // all of them are locked, the result is empty and the wait goes on.
    const hero = list?.children?.slice(0, 12).findLast(({ lock }) => !lock);
    return hero && theGame.middleOf(hero);
  });
  await page.mouse.click(free!.x, free!.y);
  await player.press('btn_exchange');
  await player.reaches('btn_ok');
  // Read once btn_ok is there, so the proposal has been made, and before the reload, so the
  // outcome can be held against it.
  const { proposal } = (await kept()).prophetpalace;
  await page.reload();
  await player.enter();
  await player.seesHome();
  await player.open(ModuleType.ProphetPalaceModuleView, PanelType.ProphetExchangePanel);
  await player.press('btn_ok');
  await player.reads('英雄转换成功');
  // The exchange keeps the roleId and replaces the heroId, so the hero is found by the first and
  // checked by the second.
  const hero = (await kept()).heroes.heroes.find(({ roleId }) => roleId === proposal!.roleId);
  assert.equal(hero?.heroId, proposal!.heroId);
}
