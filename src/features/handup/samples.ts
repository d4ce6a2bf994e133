/*
 * Supplies example data for windows that need some, as functions, so that caches and tables are
 * read only when a sample is asked for.
 */
import type { CheckpointStoryRow } from '#core/tables/t_checkpoint_story';
import type { Samples } from '#ui/samples';

export default {
  FastFightReward: () => ({ nots2c: true, handupMinute: 60, reward: { 110030001: 100 } }),
  GetItem: ({ Cache }) => Cache.pack.itemPack.itemDatas.slice(0, 7),
  HandupDropChangeView: ({ Cache }) => ({
    changes: Cache.handup.handupRewards.slice(0, 3).map((item) => ({ new: item })),
  }),
  HandupOffline: () => ({ detail: true }),
  // The present checkpoint has to be loaded before this is called.
  MapChapterInfoView: ({ Cache }) => ({ row: Cache.handup.tcheckpoint! }),
  WorldMapInfoView: ({ ConfigMgr }) => ({
    cfg: ConfigMgr.getAllConfig('t_checkpoint_story')[3] as CheckpointStoryRow,
    playPlot: false,
  }),
} satisfies Samples;
