import type { Samples } from '#ui/samples';

export default {
  ZhanJianAlertWindow: () => 1,
  ZhanJianRelationWindow: () => 1,
  ZhanJianRemouldWindow: () => 1,
  ZhanJianChangeWindow: () => ({ copyType: 2 }),
} satisfies Samples;
