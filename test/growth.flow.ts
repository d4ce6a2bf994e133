/*
 * Two accounts play one after the other, each in its own page. The first changes its heroes step
 * by step, and each step builds on what the earlier ones left. The kept role is read before and
 * after a change, so counts, stars and ids can be compared without trusting the screen alone. At
 * the end the client's list of heroes must agree with the kept one. The second account only needs
 * a lesson with two heroes to choose from.
 */
import assert from 'node:assert/strict';
import type { Browser } from 'playwright-core';
import { ModuleType } from '#core/screens/ModuleType';
import { heroTable } from '#core/tables/t_hero';
import { trainTable } from '#core/tables/t_train';
import { Player } from './Player';
import { Sandbox } from './Sandbox';

interface Hero {
  roleId: number;
  heroId: number;
  star: number;
  level: number;
}
/**
 * Guests are keyed by the roleId of the created hero, seats by their number.
 */
interface Stele {
  guests: Record<number, number>;
  seats: Record<number, { roleId: number }>;
}
const HOUR = 3_600_000;
const DAY = 24 * HOUR;
const HUMANS = 1;
const LIQUID = 325001;
const raceOf = ({ heroId }: Hero): number => heroTable.get(heroId)!.phyle;

/**
 * Heroes are fused, exchanged, returned and taken apart; the stele raises one, makes liquid, and creates one for a
 * limited time.
 */
async function grow(browser: Browser, address: string): Promise<void> {
  const player = await Player.visit(browser, `${address}?account=grower&stage=73`);
  const { page } = player;
  const sandbox = new Sandbox(address);
  // Fetches the role anew at each call, so a result held in a variable stays as it was before the
  // next step.
  const family = async <T>(name: string): Promise<T> => (await sandbox.roles('grower'))[0]!.families[name] as T;
  const heroes = async (): Promise<Hero[]> => (await family<{ heroes: Hero[] }>('heroes')).heroes;
  const humans = async (star: number): Promise<Hero[]> =>
    (await heroes()).filter((hero) => raceOf(hero) === HUMANS && hero.star === star);
  const liquid = (): Promise<number> => page.evaluate((id) => theGame.Cache.pack.itemPack.getItemCountById(id), LIQUID);
  const agree = (): Promise<void> => player.press('btn_2');
  await player.enter();
  await player.seesHome();
  await player.press('btn_temple');
  await player.press('btn_heroTemple');

  // several heroes of four stars become one of five
  const best = await humans(5);
  await player.pressText('4星英雄');
  await player.press('btn_oneKey');
  await player.press('btn_ok');
  await player.press('btn_fsion');
  await player.reads('升星成功');
  assert.equal((await humans(5)).length, best.length + 1);
  await player.press('btn_close');
  await player.loses('txt_closeTip');

  // two equal heroes turn a third one into a copy of theirs
  await player.pressTextUntil('基因置换', 'addBtn');
  // Only the heroId of this one matters, as the list was read before the fusion. The other hero
  // must be of a different kind, or the exchange would change nothing that could be checked.
  const like = best[0]!;
  const [other] = (await humans(6)).filter(({ heroId }) => heroId !== like.heroId);
  assert.ok(other);
  await player.pressRow('can_exchange_list', other.roleId);
  await player.press('addBtn');
  await player.press('btn_once');
  await player.press('btn_ok');
  await player.press('btn_exchange');
  await agree();
  await player.reads('置换成功');
  const exchanged = (await heroes()).find(({ roleId }) => roleId === other.roleId)!;
  // The hero keeps his roleId and his 6 stars and only takes over the heroId.
  assert.deepEqual([exchanged.heroId, exchanged.star], [like.heroId, other.star]);

  await player.pressTextUntil('基因回退', 'btn_add');
  // Which hero the row will hold isn't fixed, so the sum over all of them is compared: it drops
  // whoever is returned.
  const stars = async (): Promise<number> => (await heroes()).reduce((sum, { star }) => sum + star, 0);
  const many = await stars();
  await player.press('btn_add');
  await player.pressRow('list_heroesAdd');
  await player.press('btn_ok');
  await player.press('btn_return');
  await agree();
  await player.closeGains();
  assert.ok((await stars()) < many);

  await player.pressTextUntil('基因分解', 'btn_speed');
  const before = (await heroes()).length;
  await player.press('btn_speed');
  await player.press('btn_decopos');
  await player.press('btn_ok');
  await player.closeGains();
  const left = await heroes();
  // Heroes of up to three stars must be gone, and those of four or more may stay.
  assert.ok(left.length < before && left.every(({ star }) => star > 3));
  await player.press('btn_close');

  // the stele raises a hero, and makes liquid while the player is offline
  await player.press('btn_stele');
  await player.press('btn_add');
  await agree();
  await player.reads('1/20');
  await player.pressBeside('共鸣槽位', 'img_addMark');
  await player.pressRow('list_role');
  await player.press('btn_ok');
  await player.reads('等级共鸣');
  // The row was pressed without an id, so the kept seat tells which hero was put there.
  const { roleId } = (await family<Stele>('stele')).seats[1]!;
  const { level } = (await heroes()).find((hero) => hero.roleId === roleId)!;
  assert.ok(level > 100);
  await player.press('btn_close');
  // its slot shows the new level
  await player.until((level) => {
    // Until the list exists nothing is returned and the wait goes on. The search stays inside the
    // list and wants the whole text, so a level of 120 isn't found in 1200 or elsewhere on the
    // screen.
    const [slots] = theGame.parts({ name: 'list_item' });
    return slots && theGame.parts({ text: String(level), isWhole: true }, slots).length > 0;
  }, level);
  await player.pressText('基因创造', true);
  await player.press('potentialItem_1');
  await player.pressRow('list_role');
  await player.press('btn_ok');
  await player.reads('创造预览');
  await player.press('btn_ok');
  await player.closeGains();
  // Keys of an object are strings, while a roleId is a number; without the conversion the
  // comparisons below would never match. The same id must be gone eight days later.
  const [guest] = Object.keys((await family<Stele>('stele')).guests).map(Number);
  assert.ok((await heroes()).some((hero) => hero.roleId === guest));
  await player.pressText('意识网络', true);
  await player.press('btn_magic');
  await player.press('btn_put');
  await player.reaches('btn_minus');
  await player.press('btn_put');
  await player.reads('取回经验');

  await sandbox.pretend({ clockAhead: 8 * DAY });
  await page.reload();
  await player.enter();
  await player.seesHome();
  assert.ok(!(await heroes()).some((hero) => hero.roleId === guest));
  await player.loses('btn_1');
  const had = await liquid();
  await player.open(ModuleType.Stele);
  await player.press('btn_magic');
  await player.press('btn_get');
  // The amount from before the press is handed into the page, and any gain over it ends the wait.
  await player.until(([id, had]) => theGame.Cache.pack.itemPack.getItemCountById(id!) > had!, [LIQUID, had]);
  const shown = await page.evaluate(() => theGame.Cache.player.roles.map(({ roleId, star }) => `${roleId}*${star}`));
  // Both sides become texts such as 17*5, for roleId 17 with five stars. Sorting them makes the
  // order of the two lists irrelevant.
  assert.deepEqual(shown.sort(), (await heroes()).map((hero) => `${hero.roleId}*${hero.star}`).sort());
  await page.close();
}

/** With the wrong hero a lesson is lost, with the right one it is won. */
async function learn(browser: Browser, address: string): Promise<void> {
  const player = await Player.visit(browser, `${address}?account=pupil&stage=30`);
  const lesson = trainTable.get(1)!;
  // Entries are parted by &, and parseInt reads the digits each one begins with, so 7&9 would give
  // 7 and 9. The order in the table decides: the first hero is expected to lose, the second to
  // win.
  const [wrong = 0, right = 0] = lesson.selectableHeroes.split('&').map((hero) => Number.parseInt(hero, 10));
  const fight = async (heroId: number, outcome: string): Promise<void> => {
    await player.pressUntil('btn_ok', 'loader_lesson');
    await player.press('btn_close');
    await player.pressRow('list_hero', heroId);
    await player.press('btn_ok');
    await player.sees('heroList');
    // Skips the fight only once heroList is visible, when it is on the screen.
    await player.page.evaluate(() => theGame.Cache.copy.skipCopy());
    await player.reads(outcome);
    await player.press('btn_get');
  };
  await player.enter();
  await player.seesHome();
  await player.open(ModuleType.Training);
  // The loss comes first and must leave the lesson open, as the second fight enters it in the same
  // way.
  await fight(wrong, '失 败');
  await fight(right, '胜 利');
  await player.reads('已通过');
}

export default async function growth(browser: Browser, address: string): Promise<void> {
  await grow(browser, address);
  await learn(browser, address);
}
