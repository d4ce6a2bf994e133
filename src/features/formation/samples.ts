import type { Samples } from '#ui/samples';

export default {
  FormationRestraintWindow: () => ({ phyles: [1, 1, 2, 2, 3] }),
} satisfies Samples;
