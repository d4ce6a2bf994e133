import assert from 'node:assert/strict';
import type { Browser } from 'playwright-core';
import { followLight, missionsOf } from './opening';
import { Player } from './Player';
import { Sandbox } from './Sandbox';

/**
 * A new player presses only what the tutorial lights: the ship wakes, the first fight is won, and the first hero is
 * summoned.
 */
export default async function opening(browser: Browser, address: string): Promise<void> {
  const sandbox = new Sandbox(address);
  await sandbox.pretend({ settled: false });
  const player = await Player.visit(browser, `${address}?account=cadet`);
  // what a lost line shows can't wait for the first visit to the hall
  const sign = player.page.waitForRequest(/MCConnect/);
  const asked: string[] = [];
  player.page.on('request', (file) => asked.push(file.url()));
  const turnOf = (name: string): number => asked.findIndex((address) => address.includes(name));
  await player.enter();
  await followLight(player, 10002);
  await sign;
  // the loading screen stays while anything is on its way, and asks for the hazes when it goes
  const naming = turnOf('/CreateRole.');
  assert.ok(naming < 0 || naming > turnOf('/hazes.'), 'new players wait for no later screen');

  // a page that is loaded again in the middle of a step shows the step anew
  await player.sees('npcSp');
  await player.page.reload();
  await player.enter();
  await player.sees('npcSp');
  await followLight(player, 10003);

  await followLight(player, 10004);
  const [role] = await sandbox.roles('cadet');
  assert.equal((role!.families.heroes as { heroes: unknown[] }).heroes.length, 4);
  assert.ok(!(await missionsOf(player)).includes(10003));
  await player.page.close();
}
