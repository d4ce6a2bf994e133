/*
 * Gives sample data for the three advice windows, shaped as the updateAll of each expects:
 * category 4, the first line-up row and the first question row.
 */
import type { ArrangeReferralRow } from '#core/tables/t_arrange_referral';
import type { CommonQuestionRow } from '#core/tables/t_common_question';
import type { Samples } from '#ui/samples';

export default {
  GetAssertWindow: () => ({ category: 4 }),
  SquadWindow: ({ ConfigMgr }) => ({ row: ConfigMgr.getAllConfig('t_arrange_referral')[0] as ArrangeReferralRow }),
  QuestionWindow: ({ ConfigMgr }) => ({ row: ConfigMgr.getAllConfig('t_common_question')[0] as CommonQuestionRow }),
} satisfies Samples;
