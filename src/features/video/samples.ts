import type { Samples } from '#ui/samples';

export default {
  VideoDetailWindow: () => ({ videoId: 1, copyType: 5 }),
  FightRecordView: () => ({ copyType: 18 }),
} satisfies Samples;
