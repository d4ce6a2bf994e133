/*
 * Shows the robots and skills of the main plan beside the factory's level, rank, attributes and
 * the price of the next step. Opening and factory updates rebuild the whole panel and store the
 * price in cost; changes of items or money redraw just the price cells. The upgrade button checks
 * that stored price before sending its request, and success plays an effect. A press on a robot
 * position leads to the star or the selection window.
 */
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { ModuleType } from '#core/screens/ModuleType';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { PanelType } from '#core/screens/PanelType';
import { machineAdvanceTable } from '#core/tables/t_machine_advance';
import { StringUtil } from '#core/values/StringUtil';
import { GameProxy } from '#net/GameProxy';
import { NetEventName } from '#net/NetEventName';
import { CopyType } from '#rules/copies/CopyType';
import { AttrUtil } from '#rules/heroes/AttrUtil';
import { ItemUtil } from '#rules/items/ItemUtil';
import { type Reward, readRewards } from '#rules/items/rewardText';
import { Growth, getFactoryCfg, nextStar, POSITIONS } from '#rules/robots/robotRules';
import type { RobotFactoryPanel as Fields } from '#ui/fields/Robot';
import { ViewManager } from '#ui/ViewManager';
import { BaseTabView } from '#ui/views/BaseTabView';
import { tellLocked } from './cells';

const SHINING = 2000;
const ABOVE = -150;

/** The robots of the campaign's plan, and the factory, whose levels strengthen all heroes. */
export class RobotFactoryPanel extends BaseTabView<Fields> {
  private cost: Reward[] = [];
  /**
   * Whether the latest step on offer was a rank rather than a level; it chooses the effect in
   * shine.
   */
  private isRank = false;

  override initOptUI(): void {
    const { view } = this;
    this.loadBg('factoryBg.jpg', 'loader_bg', PackNameEnum.Robot);
    view.btn_jianjie.onClick(this, () => ViewManager.showView(ModuleType.Robot, PanelType.RobotJianJieWindow));
    view.btn_change.onClick(this, () =>
      ViewManager.showView(ModuleType.Robot, PanelType.RobotPlanWindow, { copyType: CopyType.MainLine, teamId: 0 }),
    );
    view.btn_up.onClick(this, this.rise);
    // The list's data are the positions themselves, so the selected entry can be passed on as the
    // position.
    view.robotList.on('clickItem', this, () => this.choose(view.robotList.selectedData as number));
  }
  override addListenerOnShow(): void {
    this.addAutoNetEvent(NetEventName.RobotFactoryInfoUpdate, this, this.updateAll);
    this.addAutoNetEvent(NetEventName.PackItemsUpdate, this, this.showCost);
    this.addAutoNetEvent(NetEventName.MoneyUpdate, this, this.showCost);
  }
  override updateAll(): void {
    const { view } = this;
    const { fightLevel, fightAdvance, isShowUpStep, mainPlan } = Cache.robot;
    view.robotList.data = POSITIONS;
    view.skillList.extData = { planId: mainPlan };
    view.skillList.data = POSITIONS;
    const nextRank = getFactoryCfg(Growth.Mutation, fightAdvance + 1);
    // after the last rank levels go on to their own end
    const most = nextRank?.need ?? machineAdvanceTable.where({ type: Growth.Evolution }).at(-1)?.level;
    view.txt_lv1.text = Lang.get('进化等级：{0}/{1}', fightLevel, most);
    view.txt_lv2.text = Lang.get('变异阶级：') + StringUtil.getChineseNum(fightAdvance) + Lang.get('阶');
    view.attrList.data = AttrUtil.parseByAttributes(getFactoryCfg(Growth.Evolution, fightLevel)?.attributes);
    // The next step is either a rank or a level, as isShowUpStep decides. If no row exists for it,
    // the button is disabled and titled as fully upgraded, while isRank keeps its former value.
    const next = isShowUpStep ? nextRank : getFactoryCfg(Growth.Evolution, fightLevel + 1);
    // the last step of all is celebrated, too
    if (next) this.isRank = isShowUpStep;
    this.cost = readRewards(next?.cost);
    view.btn_up.title = Lang.get(!next ? '已满级' : isShowUpStep ? '升 阶' : '升 级');
    view.btn_up.enabled = !!next;
    this.showCost();
  }
  /**
   * There are cells for two parts of the price; a cell without a part is hidden. With a single
   * entry in cost, just the first cell shows.
   */
  private showCost(): void {
    const { moneyItem1, moneyItem2 } = this.view;
    for (const [i, cell] of [moneyItem1, moneyItem2].entries()) {
      const part = this.cost[i];
      cell.visible = !!part;
      if (part) cell.setData({ id: part.id, needCount: part.count });
    }
  }

  private rise(): void {
    // Every part of the price is checked, and the check stops at the first one that is short, so
    // no request goes out for an upgrade that can't be paid.
    if (!this.cost.every(({ id, count }) => ItemUtil.isEnough(id, count, true))) return;
    GameProxy.robot.reqUpgradeFactory(() => this.shine());
  }
  /** Celebrates by the kind of step that is offered now: a level that opens the next rank shines like a rank. */
  private shine(): void {
    const { scene } = this.view;
    // An effect still running under the same name is removed first, so quick upgrades restart it
    // instead of stacking copies.
    const shows = (name: string, y = 0): void => {
      this.ui3dEffect.removeEffect3d(name);
      this.ui3dEffect.addEffect3d(name, scene, SHINING, 0, y);
    };
    if (this.isRank) shows('UI_cgjj_01', ABOVE);
    else {
      shows('UI_shengji_01');
      shows('UI_shengji_02');
      shows('UI_cgsj_01', ABOVE);
    }
  }
  /** A press on a position: adds a robot to a free one, raises its star, or replaces one with the highest star. */
  private choose(pos: number): void {
    // The lock is tested just for an empty position, and a locked one ends here after tellLocked.
    // An occupied position goes to the star window while a next star exists. Otherwise the
    // selection opens, with isWear true for an empty position and false for a replacement.
    const robot = Cache.robot.robotAt(Cache.robot.mainPlan, pos);
    if (!robot && tellLocked(pos, '阶开启！')) return;
    if (robot && nextStar(robot))
      ViewManager.showView(ModuleType.Robot, PanelType.RobotStarWindow, { pos, item: robot });
    else ViewManager.showView(ModuleType.Robot, PanelType.RobotSelectWindow, { pos, isWear: !robot });
  }
}
