import { ConstConfig } from '#core/config/ConstConfig';
import { readGroups } from '#core/config/lists';

/** The pack that fits how far a player has come; 0 for none. */
export function failureGiftAt(checkpoint: number): number {
  const ranges = readGroups(ConstConfig.getStr('failureGift'));
  const [id = 0] = ranges.find(([, first = 0, last = 0]) => first <= checkpoint && checkpoint <= last) ?? [];
  return id;
}
