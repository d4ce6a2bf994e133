/** Every player in a file of its own that survives a restart and a crash at any moment. */
import { mkdirSync, readdirSync, readFileSync, renameSync, rmSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';

export interface Player {
  id: number;
  /** The publisher's account and the server on which the role lives. */
  account: string;
  server: number;
  name: string;
  sex: number;
  career: number;
  level: number;
  /** Moments in milliseconds since 1970. */
  created: number;
  levelled: number;
  seen: number;
  /** Seconds played on the day of `seen`. */
  onlineToday: number;
  combat: number;
  /** What each family of the game keeps about the player, by the family's name. */
  families: Record<string, unknown>;
}

const FIRST_ID = 100001;

export class Players {
  private readonly all = new Map<number, Player>();
  /** The texts last written, so that a call that changed nothing writes nothing. */
  private readonly written = new Map<number, string>();

  constructor(private readonly folder: string) {
    mkdirSync(folder, { recursive: true });
    for (const name of readdirSync(folder)) {
      // what a crash left half written was never a player's file yet
      if (name.endsWith('.part')) rmSync(join(folder, name));
      if (!/^\d+\.json$/.test(name)) continue;
      const text = readFileSync(join(folder, name), 'utf8');
      const player = JSON.parse(text) as Player;
      this.all.set(player.id, player);
      this.written.set(player.id, text);
    }
  }

  get(id: number): Player | undefined {
    return this.all.get(id);
  }

  /** The roles of an account, on one server or on all. */
  of(account: string, server?: number): Player[] {
    return [...this.all.values()].filter(
      (player) => player.account === account && (!server || player.server === server),
    );
  }

  named(name: string): Player | undefined {
    return [...this.all.values()].find((player) => player.name === name);
  }

  create(account: string, server: number, name: string, sex: number, career: number, now: number): Player {
    const player: Player = {
      id: Math.max(FIRST_ID - 1, ...this.all.keys()) + 1,
      account,
      server,
      name,
      sex,
      career,
      level: 1,
      created: now,
      levelled: now,
      seen: now,
      onlineToday: 0,
      combat: 0,
      families: {},
    };
    this.all.set(player.id, player);
    this.save(player);
    return player;
  }

  /** Written whole under another name, then renamed: the file is always the old state or the new one. */
  save(player: Player): void {
    const text = JSON.stringify(player);
    if (this.written.get(player.id) === text) return;
    const file = join(this.folder, `${player.id}.json`);
    writeFileSync(`${file}.part`, text);
    renameSync(`${file}.part`, file);
    this.written.set(player.id, text);
  }
}
