/*
 * Supplies sample data for the share menu: the first mission and a position.
 */
import type { MissionRow } from '#core/tables/t_mission';
import type { Samples } from '#ui/samples';

export default {
  DaillyTasksShareView: ({ ConfigMgr }) => ({
    cfg: ConfigMgr.getAllConfig('t_mission')[0] as unknown as MissionRow,
    x: 300,
    y: 400,
  }),
} satisfies Samples;
