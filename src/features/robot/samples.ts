/*
 * Supplies sample arguments for windows, each made on demand by a function, from the tables, the
 * cache or plain constants.
 */
import { CopyType } from '#rules/copies/CopyType';
import { ItemType } from '#rules/items/ItemType';
import type { Samples } from '#ui/samples';

/**
 * Spread as the two arguments of getItemsByType, which needs the fixed length that the const
 * assertion gives.
 */
const ROBOTS = [ItemType.Machine, 2] as const;

export default {
  RobotCoreFastTipWindow: ({ ConfigMgr }) => ConfigMgr.getAllConfig('t_machine_core')[1] as never,
  RobotCoreSucceedWindow: () => ({ id: 820301 }),
  RobotStarWindow: ({ Cache }) => ({ item: Cache.pack.itemPack.getItemsByType(...ROBOTS)[0]!, pos: 1 }),
  RobotSelectWindow: () => ({ pos: 1, isWear: true }),
  RobotPlanWindow: () => ({ copyType: CopyType.MainLine, teamId: 0 }),
  RobotAdjustWindow: () => 1,
  RobotRenameWindow: () => 1,
  ResolveWindow: ({ Cache }) => Cache.pack.itemPack.getItemsByType(...ROBOTS)[0]!,
} satisfies Samples;
