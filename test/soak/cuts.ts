import { cutLines } from '../cutLines';
import { Player } from '../Player';
import { Sandbox } from '../Sandbox';
import { withGame } from '../withGame';
import type { Trial } from './trial';

const CUTS = 200;
/** Players at the same time, each on a server of their own. */
const PLAYERS = 4;
/** Client and server are compared after so many cuts. */
const STEP = 10;

/** Connections are cut while players log in, receive their data, and play. */
export const cuts: Trial = async (lose) => {
  const each = CUTS / PLAYERS;
  const play = (): Promise<void> =>
    withGame(async (browser, address) => {
      const player = await Player.visit(browser, address);
      player.page.on('pageerror', lose);
      await player.signUp();
      const { origin, searchParams } = new URL(address);
      for (let cuts = 0; cuts < each; cuts += STEP) {
        await cutLines(player, new Sandbox(`${origin}/`), searchParams.get('account')!, STEP).catch(lose);
      }
    });
  await Promise.all(Array.from({ length: PLAYERS }, play));
  return CUTS;
};
