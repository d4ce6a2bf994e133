import assert from 'node:assert/strict';
import type { Browser } from 'playwright-core';
import { cutLines } from './cutLines';
import { Player } from './Player';
import { Sandbox } from './Sandbox';

const ACCOUNT = 'captain';
const CUTS = 20;

/** A connection that is lost again and again costs a busy player nothing. */
export default async function cuts(browser: Browser, address: string): Promise<void> {
  const sandbox = new Sandbox(address);
  const player = await Player.visit(browser, `${address}?account=${ACCOUNT}`);
  await player.settleIn();
  await cutLines(player, sandbox, ACCOUNT, CUTS);
  assert.equal((await sandbox.roles(ACCOUNT)).length, 1, 'nobody became a second role');
}
