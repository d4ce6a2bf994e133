import type { Samples } from '#ui/samples';

export default {
  FormationTeamView: () => ({ copyType: 23 }),
  FormationSelectWindow: () => 1,
  FormationRestraintWindow: () => ({ phyles: [1, 1, 2, 2, 3] }),
} satisfies Samples;
