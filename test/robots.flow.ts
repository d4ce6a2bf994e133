import assert from 'node:assert/strict';
import type { Browser } from 'playwright-core';
import { Player } from './Player';
import { Sandbox } from './Sandbox';

interface Robots {
  egg: number;
  rank: number;
  placed: { uid: number; id: number }[];
  plans: Record<number, Record<number, number>>;
}
interface Built {
  robots: Robots;
  brains: Record<number, { advance: number }>;
  corps: { corps: Record<number, Record<number, number>> };
}
const HOUR = 3_600_000;
/** Levels of the factory before its first rank, which opens the second position. */
const LEVELS = 5;

/** An egg hatches while the player is offline, robots are put in order, and a brain and a mechanical corps advance. */
export default async function robots(browser: Browser, address: string): Promise<void> {
  const player = await Player.visit(browser, `${address}?account=builder&stage=60`);
  const sandbox = new Sandbox(address);
  const built = async (): Promise<Built> => (await sandbox.roles('builder'))[0]!.families as unknown as Built;
  /** The robots of a plan in the order of their turns. */
  const turns = async (): Promise<number[]> => {
    const { plans, placed } = (await built()).robots;
    return Object.values(plans[1] ?? {}).map((uid) => placed.find((each) => each.uid === uid)!.id);
  };
  const openTab = async (name: string): Promise<void> => {
    await player.press('btn_yingxiong');
    await player.pressText(name, true);
  };
  await player.enter();
  await player.seesHome();

  await openTab('机兵');
  // the list of heroes, which stays until then, has a button of the same name
  await player.reads('核心空闲中');
  await player.press('btn_add');
  await player.pressFirst('baseItem');
  await player.pressText('孵化', true);
  await player.reads('生产总时间');
  // an open page would take the robot out as soon as it hears the new time
  const place = player.page.url();
  await player.page.goto('about:blank');
  await sandbox.pretend({ clockAhead: 3 * HOUR });
  await player.page.goto(place);
  await player.enter();
  await player.seesHome();
  await player.reads('孵化成功');
  assert.equal((await built()).robots.egg, 0);
  await player.closeWindow();

  await openTab('机兵');
  await player.pressText('工厂', true);
  const rise = async (news: string): Promise<void> => {
    await player.press('btn_up');
    await player.reads(news);
  };
  for (let level = 1; level <= LEVELS; level++) await rise(`进化等级：${level}/`);
  await rise('变异阶级：一阶');
  await player.press('btn_change');
  await player.press('btn_adjustSkillOrder');
  await player.pressText('火花', true);
  await player.pressText('铆钉', true);
  await player.drag('skillItem1', 'skillItem2');
  await player.press('btn_save');
  await player.reads('方案保存成功');
  assert.deepEqual(await turns(), [820201, 820101]);
  await player.press('btn_close');

  await openTab('智脑');
  await player.pressText('升阶', true);
  await player.press('heroItem');
  await player.press('btn_oneKeySelection');
  await player.press('btn_confirm');
  await player.press('btn_advance');
  await player.reads('进阶成功');
  await player.press('btn_close');

  await player.press('btn_zhandou');
  await player.press('machineStoryBtn');
  await player.press('machineType1');
  await player.pressFirst('loader_loader');
  await player.press('btn_upgrade');
  await player.reads('解锁成功');

  const before = await built();
  assert.deepEqual([before.brains[1]!.advance, before.corps.corps], [1, { 1: { 1: 1 } }]);
  await player.page.reload();
  await player.enter();
  await player.seesHome();
  await openTab('机兵');
  await player.pressText('工厂', true);
  await player.reads('变异阶级：一阶');
  await player.reads('铆钉');
  await openTab('智脑');
  await player.reads('人族智脑Lv.10');
}
