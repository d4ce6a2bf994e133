/*
 * Hooks the shared widgets into the rest of the program. It exports nothing: importing it runs the
 * registrations from top to bottom, first controllers, windows and components, then the tooltips
 * by type, then the functions that code in `#core` and `#ui` calls through `notices`, `redDots`
 * and `Alert` without importing the widgets. Those functions are plain assignments, so they are
 * only in place once this module has run.
 */
import { notices } from '#core/device/notices';
import type { PanelType } from '#core/screens/PanelType';
import type { GComponent } from '#engine/interface/GComponent';
import { GObject } from '#engine/interface/GObject';
import type { ObjectClass } from '#engine/interface/UIObjectFactory';
import type { SkillInfo } from '#rules/heroes/SkillConfig';
import { ToolTipTypeEnum } from '#rules/items/ItemUtil';
import { contribute } from '#ui/contribute';
import { redDots } from '#ui/hooks/redDots';
import { Alert, AlertType } from '#ui/views/Alert';
import { ask } from '#ui/views/ask';
import { BaseGUIView } from '#ui/views/BaseGUIView';
import * as numbers from './bars/NumberInput';
import { ProgressBar } from './bars/ProgressBar';
import { ProgressBarCommon } from './bars/ProgressBarCommon';
import { UIProgressBar } from './bars/UIProgressBar';
import { CommonController } from './CommonController';
import * as attributes from './cells/attrRows';
import { BaseItem } from './cells/BaseItem';
import * as costs from './cells/costRows';
import * as gods from './cells/godCells';
import * as heroes from './cells/HeroItem';
import { HeroModel } from './cells/HeroModel';
import * as labels from './cells/labels';
import * as lists from './cells/listCells';
import * as players from './cells/playerCells';
import * as ranks from './cells/rankCells';
import * as rewards from './cells/rewardCells';
import { SkillItem, SkillItem1 } from './cells/SkillItem';
import * as stars from './cells/starRows';
import * as timers from './cells/timers';
import { ChatSharePanel } from './chat/ChatSharePanel';
import * as expressions from './chat/expressions';
import { parseLinkShouldDO } from './chat/links';
import { DanMuLayer } from './DanMuLayer';
import { FightAddView } from './popups/FightAddView';
import { HeroAlert } from './popups/HeroAlert';
import { HeroGetWindow, ItemGetItem, ItemGetWindow } from './popups/ItemGetWindow';
import { ModuleDescWindow } from './popups/ModuleDescWindow';
import { RewardViewWindow } from './popups/RewardViewWindow';
import { AdvanceSucceedWindow, UpgradeSucceedItem, UpgradeSucceedWindow } from './popups/successWindows';
import { RedTipManager } from './reddots/RedTipManager';
import { Tip } from './Tip';
import { TipController } from './TipController';
import { TooltipController } from './TooltipController';
import { tellShort } from './tellShort';
import * as godRows from './tooltips/godRows';
import { ToolTipDebugBuy } from './tooltips/ToolTipDebugBuy';
import * as equip from './tooltips/ToolTipEquip';
import { ToolTipGodEquip } from './tooltips/ToolTipGodEquip';
import { ToolTipGodEquipItem } from './tooltips/ToolTipGodEquipItem';
import { ToolTipItem } from './tooltips/ToolTipItem';
import { ToolTipManager } from './tooltips/ToolTipManager';
import { ToolTipMedal } from './tooltips/ToolTipMedal';
import * as moNeng from './tooltips/ToolTipMoNengEquip';
import { ToolTipOptItem } from './tooltips/ToolTipOptItem';
import * as robot from './tooltips/ToolTipRobot';
import * as rune from './tooltips/ToolTipRune';
import { ToolTipSkill } from './tooltips/ToolTipSkill';
import { ToolTipZhanJian } from './tooltips/ToolTipZhanJian';
import { ToolTipZhanJianSkill } from './tooltips/ToolTipZhanJianSkill';

/** The component classes of a file. A window doesn't count: it only has a component for its content. */
const objects = (file: object): ObjectClass[] =>
  Object.values(file).filter(({ prototype }: { prototype?: unknown }) => {
    // A class passes when it extends `GObject`, since its prototype is then an instance of it;
    // `GObject` itself would not. Helper functions and constants exported beside the classes drop
    // out here, because their prototype is missing or a plain object.
    return prototype instanceof GObject && !(prototype instanceof BaseGUIView);
  });

/**
 * Adds the data types of these panels to `Opens`; nothing of this remains at run time. Two entries
 * take their type from the first parameter of the window's `updateAll`, so they follow when that
 * signature changes. `ChatExtView` and `HeroGetWindow` are contributed below but have no entry
 * here.
 */
declare module '#ui/ViewManager' {
  interface Opens {
    [PanelType.FightAddView]: { value: number; addValue: number };
    [PanelType.ItemGetWindow]: Parameters<ItemGetWindow['updateAll']>[0];
    [PanelType.HeroAlert]: number;
    [PanelType.ModuleDescWindow]: { desc: string; height?: number };
    [PanelType.RewardViewWindow]: string;
    [PanelType.AdvanceSucceedWindow]: SkillInfo;
    [PanelType.UpgradeSucceedWindow]: Parameters<UpgradeSucceedWindow['updateAll']>[0];
  }
}

// The keys are the names under which things are contributed. The windows use the shorthand form,
// so renaming such a class here also changes its key. Files imported as a whole and passed through
// `objects` contribute a new component class as soon as they export it, while classes imported by
// name must be added to the list by hand.
contribute({
  controllers: { Common: CommonController, Tip: TipController, Tooltip: TooltipController },
  views: {
    ChatExtView: expressions.ChatExtView,
    FightAddView,
    ItemGetWindow,
    HeroAlert,
    HeroGetWindow,
    ModuleDescWindow,
    RewardViewWindow,
    AdvanceSucceedWindow,
    UpgradeSucceedWindow,
  },
  components: {
    Common: [
      ...[attributes, costs, gods, heroes, labels, lists, numbers, players, ranks, rewards, stars, timers].flatMap(
        objects,
      ),
      ...[equip, godRows, moNeng, robot, rune].flatMap(objects),
      ...[ChatSharePanel, expressions.ChatExtItem],
      ...[BaseItem, HeroModel, ItemGetItem, ProgressBar, ProgressBarCommon, SkillItem, SkillItem1],
      ...[ToolTipDebugBuy, ToolTipOptItem, UIProgressBar],
    ],
    AdvanceSucceed: [UpgradeSucceedItem],
  },
});

const { Item, Equip, Skill, Rune, Medal, ZhanJian, MoNengEquip, Robot, ZhanJianSkill, GodEquip, GodEquipItem } =
  ToolTipTypeEnum;
// Hands over the classes themselves, not instances. A further tooltip type needs its name in the
// line above and an entry here.
ToolTipManager.offer({
  [Item]: ToolTipItem,
  [Equip]: equip.ToolTipEquip,
  [Skill]: ToolTipSkill,
  [Rune]: rune.ToolTipRune,
  [Medal]: ToolTipMedal,
  [ZhanJian]: ToolTipZhanJian,
  [MoNengEquip]: moNeng.ToolTipMoNengEquip,
  [Robot]: robot.ToolTipRobot,
  [ZhanJianSkill]: ToolTipZhanJianSkill,
  [GodEquip]: ToolTipGodEquip,
  [GodEquipItem]: ToolTipGodEquipItem,
});

// functions that lower floors can call
Alert.onLink = parseLinkShouldDO;
notices.roll = (text) => Tip.roll(text);
// Passed as the function itself, so a call through `notices` doesn't bring `Tip` as its `this`,
// unlike the arrow function for `roll`.
notices.end = Tip.end;
notices.tell = (text) => void Alert.show(text, { btnTypes: [AlertType.YES] });
// The order of the arguments changes here, and `otherwise` is the label of the second button, not
// a callback: `notices.ask('Sell?', 'Yes', sell, 'No')` becomes `ask('Sell?', sell, { yesLabel:
// 'Yes', noLabel: 'No' })`.
notices.ask = (text, button, agreed, otherwise) => ask(text, agreed, { yesLabel: button, noLabel: otherwise });
notices.short = tellShort;
// The manager's instance is fetched at each call, not when this module loads. The same id goes to
// the check and to its events, which ties the two together. The cast to `never` turns off type
// checking for `judge`, so its fit with `params` rests on the caller.
redDots.register = (id, { caller, judge, params }, events) => {
  RedTipManager.instance.regCheckHandler(id, caller, judge as never, params).subscribeEventUpdate(id, events);
};
redDots.attach = (id, component, x, y) => RedTipManager.instance.regComp(id, component as GComponent, x, y);

// The instance isn't kept here; what matters is what its constructor does.
new DanMuLayer();
