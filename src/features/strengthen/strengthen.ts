import { ModuleType } from '#core/screens/ModuleType';
import type { PanelType } from '#core/screens/PanelType';
import type { ArrangeReferralRow } from '#core/tables/t_arrange_referral';
import type { CommonQuestionRow } from '#core/tables/t_common_question';
import { contribute } from '#ui/contribute';
import { BaseController } from '#ui/controllers/BaseController';
import { ViewManager } from '#ui/ViewManager';
import { ModuleUtil } from '#ui/views/ModuleUtil';
import { offerShortcut } from '#widgets/shortcuts';

declare module '#ui/ViewManager' {
  interface Opens {
    [PanelType.GetAssertWindow]: { category: number };
    [PanelType.SquadWindow]: { row: ArrangeReferralRow };
    [PanelType.QuestionWindow]: { row: CommonQuestionRow };
  }
}

class StrengthenController extends BaseController {}

offerShortcut({
  type: 0,
  name: '我要变强',
  isOpen: () => ModuleUtil.isModuleOpen(ModuleType.Strengthen, null, false),
  press: () => ViewManager.showView(ModuleType.Strengthen),
});
contribute({
  controllers: { Strengthen: StrengthenController },
  screens: { Strengthen: () => import('./screens') },
});
