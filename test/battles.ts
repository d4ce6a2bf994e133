import { CopyType } from '#rules/copies/CopyType';
import { FIRST } from '#rules/copies/valhalla';
import { GuildPosition } from '#rules/guild/GuildPosition';
import { switchActivity } from '../sandbox/game/goods/activities';
import { guildOf } from '../sandbox/game/people/guilds';
import { type Hero, heroes } from '../sandbox/game/people/heroes';
import { joinArena } from '../sandbox/game/ranks/arenaRanks';
import { state as expedition } from '../sandbox/game/rules/crossteam/state';
import { addActivity } from '../sandbox/game/rules/guild/life';
import { secureareacopy } from '../sandbox/game/rules/secureareacopy';
import { growTo } from '../sandbox/game/stages';
import type { Caller } from '../sandbox/testWorld';

export const LEVEL = 45;
/** Enough points in the arena for the god seats and the ladder, and for a guild to open a realm. */
const [POINTS, ACTIVITY] = [2000, 2000];
/** The activity that opens its floors. */
const VALHALLA = 22601;
/** A floor on which several members of a team fall. */
const HARD = { diff: 3, layer: 29 };
/** What each kind is entered with, and what has to be done before. */
export const KINDS: readonly [CopyType, enter: (player: Caller) => unknown][] = [
  [CopyType.MainLine, () => ({ type: 1, pos: 0 })],
  [CopyType.Daily, () => 1],
  [CopyType.Trail, () => ({ skillId: 0, employRolePos: 0 })],
  [CopyType.TrialTower, () => 1],
  [CopyType.TianJie, () => ({ chapter: 1, section: 1 })],
  [CopyType.Temple, () => ({ pos: 4, count: 1 })],
  [
    CopyType.SkyLadder,
    (player) => {
      const [{ players }] = player.call('RPC_SkyLadder_Proxy.async_getSkyLadderInfo');
      return players.find(({ playerId }) => playerId.id)!.rank;
    },
  ],
  [
    CopyType.Valhalla,
    ({ session }) => {
      switchActivity(session, VALHALLA, true);
      return { floor: 1, challengerType: FIRST };
    },
  ],
  [
    CopyType.GuildRealm,
    (player) => {
      const { session } = player;
      addActivity(session, ACTIVITY);
      guildOf(session)!.members[session.player.id]!.position = GuildPosition.President;
      session.shared(secureareacopy).realms = {};
      player.call('RPC_GuildRealm_Proxy.async_openGuildRealmCopy', 1);
    },
  ],
  [
    CopyType.ShenJie,
    (player) => {
      const [{ roleId }] = player.session.of(heroes).heroes as [Hero];
      player.call('RPC_Role_Proxy.async_setArrange', CopyType.ShenJie, 1, { 0: { [roleId]: 1 } });
      return { roleId, pos: 7 };
    },
  ],
  [
    CopyType.TeamExpedition,
    (player) => {
      player.call('RPC_Team_Proxy.async_createTeam');
      Object.assign(player.session.of(expedition), HARD);
    },
  ],
];

/** Lets a player come as far as it takes for all of them, or not so far. */
export function prepare({ session }: Caller, level = LEVEL): void {
  joinArena(session, POINTS);
  growTo(session, level);
}
