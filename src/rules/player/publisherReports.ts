/*
 * Builds the reports on the player's progress and purchases and hands them to the publisher. Both
 * kinds share the facts about who plays where, taken from the cache and the page's parameters.
 */
import { Cache } from '#core/cache/Cache';
import { Paramas } from '#core/run/Paramas';
import { reportToPublisher } from '#core/run/publisher';

/**
 * The loaded player comes first; until there is one, the id and name from the page's parameters
 * stand in.
 */
function facts(action: string): Record<string, unknown> {
  const player = Cache.role?.playerInfo;
  return {
    action,
    user_id: Paramas.qn_user_id,
    role_id: player?.playerId ?? Paramas.getParam('player_Id'),
    role_name: player?.name ?? Paramas.getParam('roleName'),
    server: Paramas.getParam('server_id'),
    area: '',
    is_new: Paramas.getParam('isFirstLogin'),
    server_name: Paramas.getParam('server_name'),
  };
}

/** Tells the publisher where the player stands: at the login and after each level. */
export function reportRole(action: 'loginEvent' | 'levelEvent'): void {
  // Role and guild may both be absent at this point, so the report falls back to level 1, no
  // diamonds, an empty party name and the present time.
  const { role, guild } = Cache as typeof Cache & { guild?: { myGuildInfo?: { guildName: string } } };
  const player = role?.playerInfo;
  reportToPublisher({
    action,
    base_data: { ...facts(action), party_name: guild?.myGuildInfo?.guildName ?? '' },
    extend_data: {
      level: player?.level ?? 1,
      vip_level: Paramas.getParam('roleVipLevel'),
      golds: role?.money.diamond ?? 0,
      score: Paramas.getParam('roleCombat'),
      role_create_time: Paramas.getParam('createDt'),
      career_level: Paramas.getParam('careerLevel'),
      role_update_time: player?.levelDt ?? Date.now(),
    },
  });
}
export function reportPurchase(name: string, count: number, description: string): void {
  reportToPublisher({
    action: 'payEvent',
    base_data: facts('payEvent'),
    extend_data: { item_count: count, item_name: name, item_desc: description },
  });
}
