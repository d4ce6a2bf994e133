import { ModuleType } from '#core/screens/ModuleType';
import { IconResId } from '#widgets/IconResId';
import { RedTip } from '#widgets/reddots/RedTip';

/** The two passes that run side by side. */
export const PIONEER = 201;
export const ELITE = 202;
export interface PassKind {
  name: string;
  /** Type of its missions. */
  missions: number;
  module: ModuleType;
  /** Remembers that the player has seen it. */
  seen: number;
  icon: IconResId;
  dot: RedTip;
}
export const passKinds: Record<number, PassKind> = {
  [PIONEER]: {
    name: '先锋',
    missions: 7,
    module: ModuleType.XueBa,
    seen: 1,
    icon: IconResId.XueBa,
    dot: RedTip.XueBaRed,
  },
  [ELITE]: {
    name: '精英',
    missions: 8,
    module: ModuleType.XueShen,
    seen: 2,
    icon: IconResId.XueShen,
    dot: RedTip.XueShenRed,
  },
};
