import { DAY } from '../../sandbox/game/time/calendar';
import { agree, play } from '../cutLines';
import { Player } from '../Player';
import { Sandbox } from '../Sandbox';
import { withGame } from '../withGame';
import type { Trial } from './trial';

/** Days by which the clock jumps, one jump after another: to tomorrow, past the end of a month, by a year. */
const JUMPS = [1, 40, 365];
const ACCOUNT = 'sleeper';

/** The date changes while a page stays open; afterwards client and server hold the same data, and the game goes on. */
export const year: Trial = (lose) =>
  withGame(async (browser, address) => {
    const { origin } = new URL(address);
    const sandbox = new Sandbox(`${origin}/`);
    const player = await Player.visit(browser, `${origin}/?account=${ACCOUNT}&stage=60`);
    player.page.on('pageerror', lose);
    await player.enter();
    await player.seesHome();
    let ahead = 0;
    for (const days of JUMPS) {
      ahead += days * DAY;
      const stop = await play(player);
      await sandbox.pretend({ clockAhead: ahead });
      await player.page.waitForTimeout(3000);
      await stop();
      await agree(player, sandbox, ACCOUNT).catch((error) => lose(`after ${days} days: ${error}`));
    }
    return JUMPS.length;
  });
