import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { notices } from '#core/device/notices';

/** The season before or after this one; if there is none, says so and returns the same season. */
export function stepSeason(season: number, step: number): number {
  const next = season + step;
  if (next >= 1 && next <= Cache.transcendencyGame.season) return next;
  notices.roll(Lang.get(next < 1 ? '当前赛季为最早赛季' : '当前赛季为最新赛季'));
  return season;
}
export const seasonText = (season: number): string => Lang.get('第{0}赛季', season);
