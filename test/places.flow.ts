import assert from 'node:assert/strict';
import type { Browser } from 'playwright-core';
import { ModuleType } from '#core/screens/ModuleType';
import { PanelType } from '#core/screens/PanelType';
import { DAY, HOUR, weekOf } from '../sandbox/game/time/calendar';
import { Player } from './Player';
import { Sandbox } from './Sandbox';

interface Kept {
  purchases?: { count: number };
}
interface Way {
  place: string;
  /** What only the client in this place asks for, and what it never asks for. */
  asks: RegExp[];
  never: RegExp;
  /** Where somebody stands who has been sent away. */
  isOut(player: Player): Promise<unknown>;
}
const WAYS: Way[] = [
  {
    place: 'miniGame',
    asks: [/\/js\/Game\.js\?package/, /point\.php.*wx_channel=sandbox/, /filesVersion\.data/],
    never: /audioOgg|native\.js/,
    isOut: ({ page }) => page.getByText('小游戏已关闭').waitFor(),
  },
  {
    place: 'nativeShell',
    asks: [/\/native\.js$/, /\/platform\.js$/, /\/js\/Game\.js$/, /\/audioOgg\/.*\.ogg$/],
    never: /filesVersion\.data|wx_channel|\/audio\/(?!ui\/loading)/,
    isOut: (player) => player.sees('loginBtn'),
  },
];

/** Inside a mini-game container and the native shell players sign in, fight, buy, and are sent away by law, too. */
export default async function places(browser: Browser, address: string): Promise<void> {
  const sandbox = new Sandbox(address);
  const wednesday = weekOf(Date.now()) + 9 * DAY - Date.now();
  for (const { place, asks, never, isOut } of WAYS) {
    await sandbox.pretend({ realName: 1, clockAhead: wednesday + 12 * HOUR });
    const asked: string[] = [];
    const player = await Player.visit(browser, `${address}?account=${place}&stage=20&place=${place}`, async (page) => {
      page.on('request', (request) => asked.push(request.url()));
    });
    const { page } = player;
    // under review it has one server, else the list of servers would cover the next button
    if (place === 'miniGame') await player.press('serverBtn');
    await player.enter();
    await player.seesHome();
    // a page that can be moved would take the player's fingers
    const edges = await page.evaluate(() => {
      const { x, y } = document.querySelector('canvas')!.getBoundingClientRect();
      return [x, y, document.documentElement.scrollHeight - innerHeight];
    });
    assert.deepEqual(edges, [0, 0, 0], place);

    await player.open(ModuleType.Arena, PanelType.ArenaEntence1Panel);
    await player.press('btn_free');
    await player.sees('heroList');
    await page.evaluate(() => theGame.Cache.copy.skipCopy());
    await player.press('btn_get');
    await player.reaches('btn_free');

    await player.open(ModuleType.Recharge, PanelType.RechargeRechargeView);
    await player.pressTextUntil('￥6', 'btn_2');
    await player.press('btn_2');
    await page.getByRole('button', { name: '支付' }).click();
    const kept = async (): Promise<Kept> => (await sandbox.roles(place))[0]!.families as unknown as Kept;
    await sandbox.until(async () => (await kept()).purchases?.count === 1);

    await sandbox.pretend({ realName: 4, clockAhead: wednesday + 22 * HOUR });
    await page.reload();
    await player.sees('loginBtn');
    await page.evaluate(() => {
      (globalThis as unknown as { params: { openIssm: number } }).params.openIssm = 3;
    });
    await player.enter();
    await player.reads('未成年人用户每天22点至次日凌晨8点');
    await player.press('btn_2');
    await isOut(player);

    const missing = asks.filter((each) => !asked.some((url) => each.test(url)));
    assert.deepEqual([missing, asked.filter((url) => never.test(url))], [[], []], place);
    await page.close();
  }
}
