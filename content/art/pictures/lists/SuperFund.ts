/*
 * Gives each fund a gold sign and a 60 by 60 background copied from that same sign, so both show
 * one drawing.
 */
import { copy, sign } from '../kinds';
import type { Pictures } from '../Picture';

const FUNDS = { '128': 'piggy-bank', '328': 'open-treasure-chest', Xuni: 'tower-flag' };

export default Object.fromEntries(
  Object.entries(FUNDS).flatMap(([fund, drawing]) => [
    [`SuperFund/type${fund}.png`, sign([44, 44], `gold/${drawing}`)],
    [`SuperFund/bg${fund}.png`, copy([60, 60], `module/SuperFund/type${fund}.png`)],
  ]),
) satisfies Pictures;
