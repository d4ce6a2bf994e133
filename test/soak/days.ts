import { DAY, HOUR } from '../../sandbox/game/calendar';
import { heroes } from '../../sandbox/game/heroes';
import { paceAt } from '../../sandbox/game/pace';
import { testWorld } from '../../sandbox/testWorld';
import { SensiblePlayer } from './SensiblePlayer';
import type { Trial } from './trial';

const DAYS = 14;
const FIRST_VISIT = 8 * HOUR;
const SECOND_VISIT = 20 * HOUR;
/** How far a player may be ahead of the plan or behind it: a share, in the first days some checkpoints. */
const OFF = 0.15;
const FEW = 6;

/** Two weeks of somebody who comes twice a day, beside the pace that the tables are made for. */
export const days: Trial = async (lose) => {
  const { world, conditions, join, close } = await testWorld();
  conditions.settled = false;
  const player = new SensiblePlayer(join('安'));
  const { session } = player;
  const start = world.now;
  const at = (time: number): void => {
    conditions.clockAhead += Math.max(0, start + time - world.now);
    world.live(1);
    world.wake(session);
  };
  console.log('day  checkpoint  planned  level  heroes  stars  power    won  lost');
  for (let day = 1; day <= DAYS; day++) {
    for (const hour of [FIRST_VISIT, SECOND_VISIT]) {
      at((day - 1) * DAY + hour);
      player.visit();
    }
    const { checkpoint, party } = player;
    const plan = paceAt(day).checkpoint;
    const top = party[0]!;
    const cells = [day, checkpoint, plan, session.player.level, top.level, top.star, heroes.power(session)];
    console.log([...cells, player.won, player.lost].map((cell) => String(Math.round(cell)).padEnd(8)).join(' '));
    Object.assign(player, { won: 0, lost: 0 });
    if (Math.abs(checkpoint - plan) > Math.max(FEW, plan * OFF))
      lose(`day ${day}: checkpoint ${checkpoint} instead of ${plan}`);
  }
  close();
  return DAYS;
};
