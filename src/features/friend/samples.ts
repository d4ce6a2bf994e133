/*
 * Gives AddFriend a sample that yields null, checked against `Samples`.
 */
import type { Samples } from '#ui/samples';

export default {
  AddFriend: () => null,
} satisfies Samples;
