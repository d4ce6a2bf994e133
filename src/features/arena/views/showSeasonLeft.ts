/*
 * Keeps a text field showing the time left in the season, rewritten by the callback given to
 * countDown.
 */
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { DateUtil } from '#core/time/DateUtil';
import type { GTextField } from '#engine/interface/GTextField';
import { countDown } from '#ui/parts/countDown';

/** How long the season still runs, counted down. */
export function showSeasonLeft(text: GTextField): void {
  // Without arena info the end counts as 0. When nothing is left, the text says that the season is
  // over.
  countDown(text, Cache.arena.arenaInfo?.endTime ?? 0, (left) => {
    text.text = left ? Lang.get('距离结束：') + DateUtil.formatTime(left) : Lang.get('赛季已结束');
  });
}
