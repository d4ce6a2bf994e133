import { Cache } from '#core/cache/Cache';
import { checkpointStoryTable } from '#core/tables/t_checkpoint_story';
import { ItemData } from '#rules/items/ItemData';
import type { Samples } from '#ui/samples';

const RATES: [id: number, old: number, now: number][] = [
  [110030001, 120, 148],
  [110020001, 36, 41],
  [304201, 1, 2],
];

export default {
  FastFightReward: () => ({ nots2c: true, handupMinute: 60, reward: { 110030001: 100 } }),
  HandupDropChangeView: () => ({
    changes: RATES.map(([id, old, now]) => ({ old: new ItemData(id, old), new: new ItemData(id, now) })),
  }),
  HandupOffline: () => ({ detail: true }),
  MapChapterInfoView: () => ({ row: Cache.handup.tcheckpoint }),
  WorldMapInfoView: () => ({ cfg: checkpointStoryTable.all()[3], playPlot: false }),
} satisfies Samples;
