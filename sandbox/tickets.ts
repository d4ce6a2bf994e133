/** Login tickets: what the operator's list hands out, the login server accepts, and the gate asks for again. */
import { createHmac, randomBytes, timingSafeEqual } from 'node:crypto';
import { existsSync, mkdirSync, readFileSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { Milliseconds } from '#core/time/units';

export class Tickets {
  private readonly key: Buffer;

  /** The key is made up on the first start and kept beside the players, so that a restart logs nobody out. */
  constructor(folder: string) {
    const file = join(folder, 'tickets.key');
    mkdirSync(folder, { recursive: true });
    if (!existsSync(file)) writeFileSync(file, randomBytes(32).toString('hex'), { mode: 0o600 });
    this.key = Buffer.from(readFileSync(file, 'utf8'), 'hex');
  }

  /** `purpose` names whom the ticket is for, such as an account or a role. */
  issue(purpose: string, now: number, days = 1): string {
    const until = (now + days * Milliseconds.day).toString(36);
    return `${until}.${this.sign(purpose, until)}`;
  }

  accepts(ticket: string, purpose: string, now: number): 'valid' | 'expired' | 'wrong' {
    const [until = '', signature = ''] = ticket.split('.');
    const right = Buffer.from(this.sign(purpose, until));
    const given = Buffer.from(signature);
    if (given.length !== right.length || !timingSafeEqual(given, right)) return 'wrong';
    return Number.parseInt(until, 36) < now ? 'expired' : 'valid';
  }

  private sign(purpose: string, until: string): string {
    return createHmac('sha256', this.key).update(`${purpose}\n${until}`).digest('base64url').slice(0, 32);
  }
}
