/*
 * Gives each window a function that returns sample data to open it with, checked against
 * `Samples`.
 */
import { CopyType } from '#rules/copies/CopyType';
import type { Samples } from '#ui/samples';

export default {
  ZhanJianAlertWindow: () => 1,
  ZhanJianRelationWindow: () => 1,
  ZhanJianRemouldWindow: () => 1,
  ZhanJianFightWindow: () => [280101, 280201, 280301],
  ZhanJianChangeWindow: () => ({ copyType: CopyType.MainLine }),
} satisfies Samples;
