import { DAY, dayOf } from '../../sandbox/game/time/calendar';
import { playTests } from './playTests';
import type { Trial } from './trial';

const DAYS = 7;
const PRESSES = 60;
/** Pages stay open over a full hour, and over midnight. */
const HOUR = 'T23:30';

/** The unit tests that drive the whole page, with more presses, and on each day of a week. */
export const week: Trial = async (lose, { seed = 1, days = DAYS }) => {
  for (let day = 1; day <= days; day++) {
    const date = new Date(dayOf(Date.now()) + day * DAY + DAY / 2).toISOString().slice(0, 10);
    const lots = { DAY: date + HOUR, SEED: `${seed}`, PRESSES: `${PRESSES}` };
    if (!(await playTests(['ways', 'promises', 'reconnect'], lots))) lose(`${lots.DAY}, as told above`);
  }
  return days;
};
