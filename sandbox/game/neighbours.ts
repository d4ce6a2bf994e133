/*
 * Settles a server with made-up players and lets them grow with its age. The work is due at each
 * full hour: the first time creates them, and every time sets their levels anew.
 */
import { DAY, HOUR, lastOf } from './calendar';
import type { Family } from './family';
import { heroes } from './heroes';
import type { Session } from './Session';
import type { World } from './World';

const MOST = 40;
export const NEIGHBOUR = 'neighbour';
/**
 * Depends on the id alone, so it stays the same for a player and lies between 0.6 and 1.3: id 2
 * gives 74 % 71 = 3, hence 0.63.
 */
const zealOf = ({ player }: Session): number => 0.6 + ((player.id * 37) % 71) / 100;
export const isNeighbour = ({ player }: Session): boolean => player.account === NEIGHBOUR;
export const neighboursOf = (world: World, server: number): Session[] => world.everyone(server).filter(isNeighbour);

export const neighbours: Family<object, { settled: boolean }> = {
  name: 'neighbours',
  start: () => ({}),
  share: () => ({ settled: false }),
  next: ({ now }) => lastOf(now, HOUR) + HOUR,
  due(world, server, time) {
    const state = world.shared(neighbours, server);
    if (!state.settled) {
      state.settled = true;
      for (let i = 0; i < MOST; i++)
        world.players.create(
          NEIGHBOUR,
          server,
          `${['星', '远', '晨', '墨', '霜'][i % 5]}${['河', '帆', '灯', '雀', '舟', '砂', '岚', '野'][i >> 3]}${i}`,
          i % 2,
          1,
          time,
        );
    }
    const days = (time - world.server(server).opened) / DAY;
    for (const each of neighboursOf(world, server)) {
      // After 4 days a zeal of 1 gives 8 + 6.4 * 2 = 20.8, so level 20, and heroes of level 48.
      const level = Math.max(1, Math.floor((8 + 6.4 * Math.sqrt(days)) * zealOf(each)));
      if (level === each.player.level) continue;
      each.touch().level = level;
      for (const hero of each.of(heroes).heroes) hero.level = Math.floor(level * 2.4);
    }
  },
};
