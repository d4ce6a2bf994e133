import assert from 'node:assert/strict';
import type { Browser } from 'playwright-core';
import { ModuleType } from '#core/screens/ModuleType';
import { notFetchedBefore } from './notFetchedBefore';
import { followLight, missionsOf } from './opening';
import { Player } from './Player';
import { Sandbox } from './Sandbox';
import { settle } from './waits';

/** Milliseconds for which the loading screen waits for pictures at most, and a little more. */
const PICTURES = 7000;

/**
 * A new player presses only what the tutorial lights: the ship wakes, the first fight is won, and the first hero is
 * summoned.
 */
export default async function opening(browser: Browser, address: string): Promise<void> {
  const sandbox = new Sandbox(address);
  await sandbox.pretend({ settled: false });
  let bringStory!: () => void;
  const late = new Promise<void>((come) => {
    bringStory = come;
  });
  const player = await Player.visit(browser, `${address}?account=cadet`, (page) =>
    page.route(/\/chunks\/screens-/, (script) => late.then(() => script.continue())),
  );
  // what a lost line shows can't wait for the first visit to the hall
  const sign = player.page.waitForRequest(/MCConnect/);
  const asked: string[] = [];
  player.page.on('request', (file) => asked.push(file.url()));
  const turnOf = (name: string): number => asked.findIndex((address) => address.includes(name));
  await player.enter();
  await player.until((bar) => globalThis.ViewManager?.isShow(bar), ModuleType.Navbar);
  await settle(player.page, PICTURES);
  // the loading screen asks for the hazes when it goes
  assert.ok(turnOf('/hazes.') < 0, 'it stays until the first story can begin');
  assert.deepEqual(await notFetchedBefore(player, 'bin'), []);
  bringStory();
  await followLight(player, 10002);
  await sign;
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
