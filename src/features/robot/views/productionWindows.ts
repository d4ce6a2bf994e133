/*
 * Raises the production level of the core and lists what each level gives and costs. The upgrade
 * window derives the present and the next row from produceLevel in Cache.robot, so it stores
 * nothing itself: a confirmed upgrade is only sent, and the factory event then draws the window
 * anew. The second window shows the table rows of the same growth type.
 */
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { notices } from '#core/device/notices';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { type MachineAdvanceRow, machineAdvanceTable } from '#core/tables/t_machine_advance';
import { Color } from '#core/values/Color';
import { GameProxy } from '#net/GameProxy';
import { NetEventName } from '#net/NetEventName';
import { ItemData } from '#rules/items/ItemData';
import { readRewards } from '#rules/items/rewardText';
import { Growth, getFactoryCfg } from '#rules/robots/robotRules';
import type {
  RobotCoreUpTipWindow as Fields,
  RobotCoreRatioTipItem as LevelFields,
  RobotCoreRatioTipWindow as LevelsFields,
} from '#ui/fields/Robot';
import { HtmlUtil } from '#ui/parts/HtmlUtil';
import { ListRenderer } from '#ui/parts/ListRenderer';
import { BaseWindow } from '#ui/views/BaseWindow';

const orange = (text: string | number): string => HtmlUtil.color(text, Color.Color_15);
const green = (text: string | number): string => HtmlUtil.color(text, Color.Color_12);

/** The next level of the core, and its price. */
export class RobotCoreUpTipWindow extends BaseWindow<Fields> {
  constructor() {
    super(PackNameEnum.Robot, 'RobotCoreUpTipWindow');
  }
  override initOptUI(): void {
    this.view.btn_confirm.onClick(this, this.rise);
  }
  override addListenerOnShow(): void {
    this.addAutoNetEvent(NetEventName.RobotFactoryInfoUpdate, this, this.updateAll);
  }
  /**
   * Worked out on each access, so it follows the cache after an upgrade. At level 4 it looks for
   * the row of level 5; at the top level there is none, and undefined means fully grown. A missing
   * level counts as 0.
   */
  private get next(): MachineAdvanceRow | undefined {
    return getFactoryCfg(Growth.Production, (Cache.robot.factoryInfo?.produceLevel ?? 0) + 1);
  }
  override updateAll(): void {
    const { view, next } = this;
    const now = getFactoryCfg(Growth.Production, Cache.robot.factoryInfo?.produceLevel ?? 0);
    // Without a row for the present level there is nothing to compare with, and the texts stay as
    // they were.
    if (!now) return;
    // The value is seconds per point, so a smaller number hatches faster: 20 reads as one point in
    // 20 seconds.
    const paceOf = (row: MachineAdvanceRow): string =>
      Lang.get('孵化效率：') + orange(Lang.get('1点/{0}秒', row.value));
    view.txt_currentLevel.text = Lang.get('当前等级：') + orange(`Lv.${now.level}`);
    view.txt_currentEfficiency.text = paceOf(now);
    view.txt_nextLevel.text = next ? Lang.get('下一等级：') + orange(`Lv.${next.level}`) : '';
    view.txt_nextEfficiency.text = next ? paceOf(next) : '';
    view.btn_confirm.enabled = !!next;
    // Only the first entry of the price is used. With no next row there is no cost, and the
    // question turns into the notice that the top level is reached.
    const [cost] = readRewards(next?.cost);
    view.txt_question.fontSize = cost ? 24 : 30;
    view.txt_question.text = cost
      ? Lang.get('是否花费') +
        HtmlUtil.addItemImg(cost.id) +
        orange(cost.count) +
        Lang.get('提升孵化等级加快自动孵化速度')
      : HtmlUtil.color(Lang.get('已满级'), Color.Color_16);
  }
  /**
   * Checks the VIP level before the money, so a player who lacks both hears of the VIP level
   * first. If a row needs 3, VIP 2 is refused and VIP 3 goes on. The window stays open after the
   * request.
   */
  private rise(): void {
    const { next } = this;
    const [cost] = readRewards(next?.cost);
    if (!next || !cost) return;
    if (Cache.role.vipLevel < next.need) notices.roll(Lang.get('VIP达到{0}级以上可继续升级！', next.need));
    else if (Cache.role.enoughMoney(cost.id, cost.count)) GameProxy.robot.reqUpgradeCore();
    else notices.roll(Lang.get('钻石不足！'));
  }
}

export class RobotCoreRatioTipItem extends ListRenderer<MachineAdvanceRow, LevelFields> {
  override setData(row: MachineAdvanceRow): void {
    super.setData(row);
    // A row without a price gives an empty line, and a missing VIP need is written as 0.
    const [cost] = readRewards(row.cost);
    this.view.txt_level.text = cost
      ? `Lv.${green(row.level)};${green(row.value)}${Lang.get('秒减少一点孵化点')};` +
        `${green(cost.count)}${new ItemData(cost.id).name}${Lang.get('需要vip')}${green(row.need || 0)}`
      : '';
  }
}
/** All levels of the core. */
export class RobotCoreRatioTipWindow extends BaseWindow<LevelsFields> {
  constructor() {
    super(PackNameEnum.Robot, 'RobotCoreRatioTipWindow');
  }
  override updateAll(): void {
    this.view.list_levels.data = machineAdvanceTable.where({ type: Growth.Production });
  }
}
