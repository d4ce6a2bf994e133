import { agree, play } from '../cutLines';
import { Player } from '../Player';
import { Sandbox } from '../Sandbox';
import { withGame } from '../withGame';
import type { Trial } from './trial';

const ROUNDS = 8;
const ACCOUNT = 'twin';

/** Two pages with the same account press the same things at once, and push each other out again and again. */
export const twins: Trial = (lose) =>
  withGame(async (browser, address) => {
    const { origin } = new URL(address);
    const sandbox = new Sandbox(`${origin}/`);
    const home = `${origin}/?account=${ACCOUNT}&stage=45`;
    const enter = async (player: Player): Promise<void> => {
      await player.page.goto(home);
      await player.enter();
      await player.seesHome();
    };
    const pages = [await Player.visit(browser, home), await Player.visit(browser, home)];
    for (const { page } of pages) page.on('pageerror', lose);
    for (let round = 0; round < ROUNDS; round++) {
      // the first page is still playing when the second one pushes it out
      const player = pages[round % 2]!;
      await enter(player);
      const stop = await play(player);
      await player.page.waitForTimeout(1500);
      if (round % 4 === 3) {
        await stop();
        await agree(player, sandbox, ACCOUNT).catch(lose);
      }
    }
    return ROUNDS;
  });
