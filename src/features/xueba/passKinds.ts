/*
 * Holds what differs between the two passes, so that the cache, the icons and the shared screen
 * can work from a type number alone.
 */
import { ModuleType } from '#core/screens/ModuleType';
import { ActivityType } from '#rules/activities/ActivityType';
import { MissionType } from '#rules/missions/MissionType';
import { IconResId } from '#widgets/IconResId';
import { RedTip } from '#widgets/reddots/RedTip';

export interface PassKind {
  /**
   * Becomes part of the keys given to Lang.get, such as 解锁先锋进阶, so a new name needs matching
   * texts.
   */
  name: string;
  /** The type of its missions. */
  missions: MissionType;
  module: ModuleType;
  /** The mark stored for players who have seen it. */
  seen: number;
  icon: IconResId;
  dot: RedTip;
}
/**
 * Callers index this with a non-null assertion, so reading a field for a type without an entry
 * throws.
 */
export const passKinds: Record<number, PassKind> = {
  [ActivityType.PioneerPass]: {
    name: '先锋',
    missions: MissionType.PioneerPass,
    module: ModuleType.XueBa,
    seen: 1,
    icon: IconResId.XueBa,
    dot: RedTip.XueBaRed,
  },
  [ActivityType.ElitePass]: {
    name: '精英',
    missions: MissionType.ElitePass,
    module: ModuleType.XueShen,
    seen: 2,
    icon: IconResId.XueShen,
    dot: RedTip.XueShenRed,
  },
};
