import { Cache } from '#core/cache/Cache';
import { record } from '#net/records';
import { SPublicPlayer } from '#protocol/cards';
import { ownLook } from './ownLook';

/** The player's own card, as others see it: in rankings that don't hold him, and beside a rival. */
export function ownCard(): SPublicPlayer {
  const { entityId, playerInfo, level } = Cache.role;
  const { name = '', combat = 0, sex = 1 } = playerInfo ?? {};
  const guildName = Cache.guild?.myGuildInfo?.guildName ?? '';
  return record(SPublicPlayer, { entityId, name, combat, sex, level, guildName, dressShows: ownLook() });
}
