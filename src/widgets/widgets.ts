import { ErrorCodeConfig } from '#core/config/ErrorCodeConfig';
import { notices } from '#core/device/notices';
import type { GComponent } from '#engine/interface/GComponent';
import { GObject } from '#engine/interface/GObject';
import type { ObjectClass } from '#engine/interface/UIObjectFactory';
import { Network } from '#net/Network';
import { ToolTipTypeEnum } from '#rules/items/ItemUtil';
import { contribute } from '#ui/contribute';
import { redDots } from '#ui/redDots';
import * as numbers from './bars/NumberInput';
import { ProgressBar } from './bars/ProgressBar';
import { CommonController } from './CommonController';
import * as attributes from './cells/attrRows';
import { BaseItem } from './cells/BaseItem';
import * as costs from './cells/costRows';
import * as heroes from './cells/HeroItem';
import { HeroModel } from './cells/HeroModel';
import * as lists from './cells/listCells';
import * as players from './cells/playerCells';
import { SkillItem, SkillItem1 } from './cells/SkillItem';
import * as stars from './cells/starRows';
import { DanMuLayer } from './DanMuLayer';
import { FightAddView } from './popups/FightAddView';
import { HeroGetWindow, ItemGetItem, ItemGetWindow } from './popups/ItemGetWindow';
import { ModuleDescWindow } from './popups/ModuleDescWindow';
import { RewardViewWindow } from './popups/RewardViewWindow';
import { UpgradeSucceedItem, UpgradeSucceedWindow } from './popups/successWindows';
import { RedTipManager } from './reddots/RedTipManager';
import { Tip } from './Tip';
import { TooltipController } from './TooltipController';
import { ToolTipEquip, ToolTipEquipSuit, ToolTipEquipSuitItem } from './tooltips/ToolTipEquip';
import { ToolTipItem } from './tooltips/ToolTipItem';
import { ToolTipManager } from './tooltips/ToolTipManager';
import { ToolTipOptItem } from './tooltips/ToolTipOptItem';
import { ToolTipSkill } from './tooltips/ToolTipSkill';

/** Those classes of a file that components are built as. */
const objects = (file: object): ObjectClass[] =>
  Object.values(file).filter((each) => (each as { prototype?: unknown }).prototype instanceof GObject) as ObjectClass[];

contribute({
  controllers: { Common: CommonController, Tooltip: TooltipController },
  views: {
    FightAddView,
    ItemGetWindow,
    HeroGetWindow,
    ModuleDescWindow,
    RewardViewWindow,
    UpgradeSucceedWindow,
  },
  components: {
    Common: [
      ...[attributes, costs, heroes, lists, numbers, players, stars].flatMap(objects),
      ...[BaseItem, HeroModel, ItemGetItem, ProgressBar, SkillItem, SkillItem1],
      ...[ToolTipEquipSuit, ToolTipEquipSuitItem, ToolTipOptItem],
    ],
    AdvanceSucceed: [UpgradeSucceedItem],
  },
});

ToolTipManager.offer(ToolTipTypeEnum.Item, ToolTipItem);
ToolTipManager.offer(ToolTipTypeEnum.Equip, ToolTipEquip);
ToolTipManager.offer(ToolTipTypeEnum.Skill, ToolTipSkill);
ToolTipManager.offer(ToolTipTypeEnum.ZhanJianSkill, ToolTipSkill);

// what the floors below can only ask for
notices.roll = (text) => Tip.roll(text);
Network.showErrorMsg = (code, extra) => {
  const tip = ErrorCodeConfig.getTip(code, extra);
  if (tip) Tip.roll(tip);
};
redDots.register = (id, { caller, judge, params }, events) => {
  RedTipManager.instance.regCheckHandler(id, caller, judge as never, params).subscribeEventUpdate(id, events);
};
redDots.attach = (id, component) => RedTipManager.instance.regComp(id, component as GComponent);

new DanMuLayer();
