/*
 * The clock of the sandbox is moved to 7, 14 and 21 days after the first visit, and after each
 * step on the screen the kept role shows whether it counted. The page is loaded again only for the
 * first of these moves; the later ones have to reach the open screen by themselves. Each offset is
 * built on the same base, so none adds to the one before.
 */
import assert from 'node:assert/strict';
import type { Browser } from 'playwright-core';
import { ModuleType } from '#core/screens/ModuleType';
import { PanelType } from '#core/screens/PanelType';
import { DAY, dayOf, HOUR } from '../sandbox/game/time/calendar';
import { Player } from './Player';
import { Sandbox } from './Sandbox';

interface Kept {
  bag: { stacks: { id: number; num: number }[] };
  magicsummon: { wish: number; count: number };
  periods: {
    'festival.logins': { state: { days: number; got: number[] } };
    'packs.211': { state: Record<number, number> };
  };
}
const WISH = 102;
const FRAGMENT = 410503;
const TICKET = 301004;
const WHOLE_HERO = 50;
const PACK = 2110101;

/**
 * Chooses a hero and draws until he comes, claims and buys gifts, and keeps the screen open until the festival ends.
 */
export default async function festival(browser: Browser, address: string): Promise<void> {
  const sandbox = new Sandbox(address);
  // An offset rather than a time, leading to tomorrow at twelve: at 15:00 it is 24 + 12 - 15 = 21
  // hours.
  const noon = dayOf(Date.now()) + DAY + 12 * HOUR - Date.now();
  await sandbox.pretend({ level: 62, clockAhead: noon });
  const player = await Player.visit(browser, `${address}?account=dreamer`);
  const { page: tab } = player;
  const kept = async (): Promise<Kept> => (await sandbox.roles('dreamer'))[0]!.families as unknown as Kept;
  // An item the player has none of may lack a stack, which counts as 0.
  const owned = async (item: number): Promise<number> =>
    (await kept()).bag.stacks.find(({ id }) => id === item)?.num ?? 0;
  const logins = async (): Promise<Kept['periods']['festival.logins']['state']> =>
    (await kept()).periods['festival.logins'].state;
  await player.settleIn();

  await sandbox.pretend({ clockAhead: noon + 7 * DAY });
  await tab.reload();
  await player.enter();
  await player.seesHome();
  const { FestivalEvocationWindow, FestivalSignWindow } = PanelType;
  const open = (page: PanelType): Promise<void> => player.open(ModuleType.Festival, page);
  await open(FestivalEvocationWindow);
  await player.sees('btn_ten');
  await player.press('btn_once');
  await player.reads('请先选择心愿英雄');
  await player.pressUntil('btn_choose', 'list_candidateHeroes');
  await player.reaches('btn_ok');
  await player.pressText('苏眠');
  await player.press('btn_ok');
  await player.reads('剩余');
  assert.equal((await kept()).magicsummon.wish, WISH);
  const before = await owned(FRAGMENT);
  await player.press('btn_once');
  await player.closeGains();
  // The single draw above is the 1, and each round adds ten. The check fails at 61, so the hero
  // has to come within one single draw and six tens. He is recognised by 50 more fragments than
  // before.
  for (let draws = 1; (await owned(FRAGMENT)) < before + WHOLE_HERO; draws += 10) {
    assert.ok(draws < 61, 'the wish never came');
    // Counted before the press, since the draw may use them up: with 9 the question is expected,
    // with 10 it isn't.
    const tickets = await owned(TICKET);
    await player.press('btn_ten');
    // the game asks before it spends diamonds
    if (tickets < 10) await player.press('btn_2');
    await player.closeGains();
  }

  await player.press('btn_close');
  await player.pressTextUntil('签到豪礼', 'btn_get');
  await player.pressFirst('btn_get');
  await player.closeGains();
  assert.deepEqual(await logins(), { days: 1, got: [1] });

  await player.press('btn_close');
  await player.pressText('欧皇福袋');
  await player.reaches('buyBtn');
  await player.pressText('¥6', true);
  await player.press('btn_2');
  // This button belongs to the web page itself, so it is found by its role and not among the parts
  // of the game.
  await tab.getByRole('button', { name: '支付' }).click();
  await player.closeGains();
  assert.deepEqual((await kept()).periods['packs.211'].state, { [PACK]: 1 });

  // the line rolls by while a busy machine may still be answering
  await Promise.all([player.reads('该活动已结束！'), sandbox.pretend({ clockAhead: noon + 14 * DAY })]);
  await player.reads('一期七天，一份不少');
  await sandbox.pretend({ clockAhead: noon + 21 * DAY });
  await player.reads('灯笼挂满了整条甲板');
  await open(FestivalSignWindow);
  await player.reads('明日再来');
  // The count is back at 1 and the claim of the earlier round is gone, so this festival keeps a
  // state of its own.
  assert.deepEqual(await logins(), { days: 1, got: [] });
}
