import { CacheBase } from '#core/cache/CacheBase';
import type { SPlayerCompareNotesVerifyRequest } from '#protocol/duel';

/** The invitation that waits for an answer, and the last duel. */
export class PlayerPkCache extends CacheBase {
  pkMsg?: SPlayerCompareNotesVerifyRequest;
  /** Server time at which the invitation came. */
  receivePkMsgTime = 0;
  pkPlayerName = '';
  pkVideoId = 0;
  /** The player left the battle for another screen, so its end opens nothing. */
  isExitInPk = false;
}
