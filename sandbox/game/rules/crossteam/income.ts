import { ConstConfig } from '#core/config/ConstConfig';
import { record } from '#net/records';
import { CMD_PLAYER_STAR_CONQUER_DATA, SPlayerStarConqDat } from '#protocol/starconquer';
import { CopyConfig } from '#rules/copies/CopyConfig';
import { CopyType } from '#rules/copies/CopyType';
import { CrossTeamConfig } from '#rules/copies/CrossTeamConfig';
import { EPrivilege, VipConfig } from '#rules/recharge/VipConfig';
import { Refusal } from '../../family';
import { copies, copyData } from '../../fights/copies';
import { earn } from '../../goods/letters';
import { vipOf } from '../../people/player';
import type { Session } from '../../Session';
import { DAY, dayOf, HOUR, MINUTE } from '../../time/calendar';
import type { World } from '../../World';
import { membersOf, playersOf, state, type Team, teamOf } from './state';

/** Before the first floor nothing is gathered, however long a page stays open. */
const NEVER = Date.UTC(9999, 0);
/** What the gift adds for the rest of its day to all that is gathered, also to what company brings. */
const CHEER = 0.1;

export function progressOf(session: Session): SPlayerStarConqDat {
  const { diff, layer, since } = session.of(state);
  const { group } = CopyConfig.getCfgByCopyType(CopyType.TeamExpedition)!;
  // only reads: creating the counts would tell pages about them
  const known = session.of(copies).groups[group] && copyData(session, group);
  const counts = { dayEnter: known?.todayEnterCount, bought: known?.payNum, useable: known?.enterNum };
  return record(SPlayerStarConqDat, { ...counts, diff, layer, hangupDt: since || NEVER });
}
export const tellProgress = (session: Session): void => session.push(CMD_PLAYER_STAR_CONQUER_DATA, progressOf(session));

/** Adds up what was gathered until now, before the floor or the team changes. */
export function gather(session: Session): void {
  const own = session.of(state);
  const row = CrossTeamConfig.getFloor(own.diff, own.layer);
  if (!row) return;
  const most = own.since + VipConfig.getTimesByTypeLv(EPrivilege.IdleHours, vipOf(session)) * HOUR;
  const until = Math.min(session.now, most);
  const team = teamOf(session);
  const others = team ? membersOf(team).length - 1 : 0;
  const cheerEnd = team?.cheered ? dayOf(team.cheered) + DAY : 0;
  const cheered = Math.max(0, Math.min(until, cheerEnd) - Math.max(own.counted, team?.cheered ?? 0));
  const company = 1 + (others * ConstConfig.getValue('CopyStarConquer')) / 10_000;
  const time = (Math.max(0, until - own.counted) + cheered * CHEER) * company;
  for (const { id, count } of CrossTeamConfig.getHourlyRewards(row))
    own.gathered[id] = (own.gathered[id] ?? 0) + (count * time) / HOUR;
  own.counted = Math.max(own.counted, until);
}
/** Before a team changes, adds up its members' income under the old conditions. */
export function gatherAll(world: World, team: Team): void {
  for (const member of playersOf(world, team)) gather(member);
}
/** Hands out whole pieces; fractions wait for the next time. */
export function claim(session: Session): Record<number, number> {
  const own = session.of(state);
  if (!own.layer || session.now - own.since < MINUTE) throw new Refusal('NoIdleReward');
  gather(session);
  const gains = Object.entries(own.gathered)
    .map(([id, count]) => ({ id: Number(id), count: Math.floor(count) }))
    .filter(({ count }) => count > 0);
  for (const { id, count } of gains) own.gathered[id]! -= count;
  own.since = own.counted = session.now;
  earn(session, 'BagFull', gains, true);
  tellProgress(session);
  return Object.fromEntries(gains.map(({ id, count }) => [id, count]));
}
