import { mkdirSync, mkdtempSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { DAY } from '../../sandbox/game/time/calendar';
import { startSandbox } from '../../sandbox/sandbox';
import { openBrowser } from '../../tools/chromium';
import { Player } from '../Player';
import { Roamer } from './Roamer';
import { slowLine } from './slowLine';
import type { Trial } from './trial';

/** The levels of the players, who share one server. */
const LEVELS = (process.env.LEVELS ?? '1,15,35,80').split(',').map(Number);
const MINUTES = Number(process.env.MINUTES ?? 10);
/** Refusals of requests that the page shouldn't have sent. */
const MINDLESS = /BadParameter|RowMissing|is refused: 1 |Error/;
const MONTH = 28 * DAY;
const DRAW_EVERY = 5000;
const OUT = 'build/robot';

/** Robots on accounts of all levels press everything that can be pressed. `MINUTES=60` lets them run for an hour, `SLOW=1` over a poor line. */
export const roam: Trial = async (lose) => {
  mkdirSync(OUT, { recursive: true });
  const players = mkdtempSync(join(tmpdir(), 'players-'));
  const told = new Map<string, number>();
  const note = (what: unknown): void => {
    const text = String(what);
    // the same fault with other numbers is reported once
    const kind = text.replace(/^.*?: /, '').slice(0, 200);
    const times = (told.get(kind) ?? 0) + 1;
    told.set(kind, times);
    if (times === 1) lose(text);
  };
  const refused = new Map<string, number>();
  const sandbox = await startSandbox({
    port: 0,
    players,
    // each run has another time, so that other events run
    conditions: { settled: true, clockAhead: Math.floor(Math.random() * MONTH) },
    hears: (news) => {
      refused.set(news, (refused.get(news) ?? 0) + 1);
      if (!news.includes('is refused') || MINDLESS.test(news)) note(`sandbox: ${news}`);
    },
  });
  const browser = await openBrowser();
  const roamers: Roamer[] = [];
  const begin = async (level: number, i: number): Promise<void> => {
    const address = `${sandbox.address}?account=robot${i}&stage=${level}`;
    // drawing would take most of the time and isn't needed
    const player = await Player.visit(browser, address, async (page) => {
      await page.addInitScript(`drawEvery = ${DRAW_EVERY}`);
      if (process.env.SLOW) await slowLine(page);
    });
    await player.page.setViewportSize({ width: 270, height: 540 });
    const enter = async (): Promise<void> => {
      await player.enter();
      await player.seesHome();
    };
    const roamer = new Roamer(player.page, `level ${level}`, address, enter, note);
    await roamer.enter();
    roamers.push(roamer);
  };
  try {
    // one after another, since creating a player keeps the new server busy
    for (const [i, level] of LEVELS.entries())
      await begin(level, i).catch((error) => note(`level ${level} never began: ${error.stack}`));
    const end = Date.now() + MINUTES * 60_000;
    await Promise.all(
      roamers.map((each) => each.roam(end).catch((error) => note(`${each.name} ends: ${error.stack}`))),
    );
  } finally {
    await browser.close();
    await sandbox.close();
    rmSync(players, { recursive: true, force: true });
  }
  const lines = (name: string, all: string[]): string => `== ${name}\n${all.join('\n')}\n`;
  const counted = (all: Map<string, number>): string[] =>
    [...all].sort((a, b) => b[1] - a[1]).map(([what, times]) => `${times} ${what}`);
  writeFileSync(
    `${OUT}/report.txt`,
    [
      lines('faults', counted(told)),
      lines('never did anything', [...new Set(roamers.flatMap(({ dead }) => dead))]),
      lines('refusals', counted(refused)),
      ...roamers.map(({ name, seen }) => lines(`screens of ${name}`, counted(seen))),
    ].join('\n'),
  );
  return roamers.reduce((sum, { presses }) => sum + presses, 0);
};
