import { CopyType } from '#rules/copies/CopyType';
import type { Samples } from '#ui/samples';

export default {
  FormationTeamView: () => ({ copyType: CopyType.CrossArena }),
  FormationSelectWindow: () => 1,
  FormationRestraintWindow: () => ({ phyles: [1, 1, 2, 2, 3] }),
} satisfies Samples;
