import assert from 'node:assert/strict';
import type { Browser, Page } from 'playwright-core';
import { Setting } from '#rules/player/SettingCache';
import { Player } from './Player';
import { Sandbox } from './Sandbox';

/** Notes the music that the page plays: of all sounds only music goes on for ever. */
async function listen(page: Page): Promise<void> {
  await page.addInitScript(() => {
    const { start } = AudioBufferSourceNode.prototype;
    const heard = new Set<AudioBufferSourceNode>();
    AudioBufferSourceNode.prototype.start = function (...when) {
      if (this.loop) heard.add(this);
      this.addEventListener('ended', () => heard.delete(this));
      start.apply(this, when);
    };
    Object.assign(window, { heard });
  });
}
async function hearsMusic(player: Player, isPlaying: boolean): Promise<void> {
  await player.until((isPlaying) => {
    const { heard } = window as unknown as { heard: Set<AudioBufferSourceNode> };
    return [...heard].some(({ context }) => context.state === 'running') === isPlaying;
  }, isPlaying);
}
async function openSettings(player: Player): Promise<void> {
  await player.press('loader_headBox');
  await player.press('btn_set');
  await player.reaches('checkbox_music');
}

/**
 * Settings work at once and are kept after a reload, the credits name the authors of the pictures, and the account can
 * be changed.
 */
export default async function settings(browser: Browser, address: string): Promise<void> {
  const player = await Player.visit(browser, `${address}?account=listener`, listen);
  const { page } = player;
  await player.settleIn();
  await hearsMusic(player, true);
  await openSettings(player);
  await player.press('checkbox_music');
  await hearsMusic(player, false);

  const opened = page.context().waitForEvent('page');
  await player.press('btn_credits');
  const credits = await opened;
  assert.match(await credits.innerText('body'), /game-icons\.net/);
  await credits.close();

  await player.press('btn_switch');
  await page.getByText('新游客').click();
  await player.enter();
  await player.press('btn_ok');
  await player.seesHome();
  await hearsMusic(player, true);

  await page.goto(`${address}?account=listener`);
  await player.enter();
  await player.seesHome();
  await hearsMusic(player, false);

  // who leaves at once has changed it all the same
  await openSettings(player);
  await player.press('checkbox_sound');
  await page.reload();
  await player.reaches('loginBtn');
  // music comes after all else
  await page.waitForLoadState('networkidle');
  await hearsMusic(player, false);
  const [role] = await new Sandbox(address).roles('listener');
  const { config } = role!.families.player as { config: string };
  const { a: switches } = JSON.parse(config) as { a: Record<number, number> };
  assert.equal((switches[0]! >> Setting.Sound) & 1, 0);
  await page.close();
}
