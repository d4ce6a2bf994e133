import assert from 'node:assert/strict';
import { setTimeout as pause } from 'node:timers/promises';
import type { Conditions } from '../sandbox/conditions';
import type { Player as Role } from '../sandbox/players';

/** Milliseconds between two looks, and how many there are: a busy machine may take a minute. */
const LOOK = 100;
const PATIENCE = 1000;

/** The game server and the operator's services as a test uses them: it sets their behaviour and reads their data. */
export class Sandbox {
  constructor(private readonly address: string) {}

  async pretend(conditions: Partial<Conditions>): Promise<void> {
    const answer = await fetch(`${this.address}sandbox/conditions`, {
      method: 'POST',
      body: JSON.stringify(conditions),
    });
    assert.ok(answer.ok, await answer.text());
  }
  /** Waits until its side is as wanted: requests of the page may still be on their way. */
  async until(isTrue: () => Promise<boolean>): Promise<void> {
    for (let looks = 0; !(await isTrue()); looks++) {
      if (looks === PATIENCE) throw new Error(`waited in vain until ${isTrue}`);
      await pause(LOOK);
    }
  }
  async roles(account: string): Promise<Role[]> {
    const answer = await fetch(`${this.address}sandbox/players?account=${account}`);
    return (await answer.json()) as Role[];
  }
}
