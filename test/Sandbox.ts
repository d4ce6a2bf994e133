import assert from 'node:assert/strict';
import type { Conditions } from '../sandbox/conditions';
import type { Player as Role } from '../sandbox/players';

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
  async roles(account: string): Promise<Role[]> {
    const answer = await fetch(`${this.address}sandbox/players?account=${account}`);
    return (await answer.json()) as Role[];
  }
}
