import { CopyType } from '#rules/copies/CopyType';
import { FormationPhyleAttrInfo } from '#rules/formation/FormationPhyleAttrInfo';
import type { Samples } from '#ui/samples';

export default {
  FormationTeamView: () => ({ copyType: CopyType.CrossArena }),
  FormationSelectWindow: () => 1,
  FormationRestraintWindow: () => FormationPhyleAttrInfo.of([1, 1, 2, 2, 3]),
} satisfies Samples;
