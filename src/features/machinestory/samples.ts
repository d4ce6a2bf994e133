/*
 * Gives sample arguments for opening the two corps views.
 */
import type { Samples } from '#ui/samples';

export default {
  MachineDetailView: () => ({ groupType: 1, corpsType: 1 }),
  MachineSuitWindow: () => 1,
} satisfies Samples;
