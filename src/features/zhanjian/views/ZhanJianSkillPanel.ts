/*
 * Shows the ship's skill at its present level and raises it one level at a press. The row of the
 * present level holds both the price and the ship level needed for the next step, and the top is
 * reached when no row follows. refresh draws from these getters; raise tests them again, sends the
 * request and announces the success with ZhanJianUpSucceed.
 */
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { notices } from '#core/device/notices';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import type { ZhanJianSkillRow } from '#core/tables/t_zhan_jian_skill';
import { Color } from '#core/values/Color';
import { GameProxy } from '#net/GameProxy';
import { SkillInfo } from '#rules/heroes/SkillConfig';
import { ZhanJianConfig } from '#rules/warships/ZhanJianConfig';
import { ZhanJianUtil } from '#rules/warships/ZhanJianUtil';
import type { ZhanJianSkillPanel as Fields } from '#ui/fields/ZhanJian';
import { RedTipUtil } from '#widgets/reddots/RedTipUtil';
import { Tip } from '#widgets/Tip';
import { costOf, GAIN_Y, showCost, tellMissing } from './costs';
import { ShipPanel } from './ShipPanel';

/** The skill that the ship uses in battles. */
export class ZhanJianSkillPanel extends ShipPanel<Fields> {
  override initOptUI(): void {
    this.view.btn_skillAuto.onClick(this, this.raise);
  }

  private get row(): ZhanJianSkillRow | undefined {
    return ZhanJianConfig.getSkillCfg(this.ship, Cache.zhanjian.getSkillLevel(this.ship));
  }
  /**
   * No top level is stored: a skill at level 5 is at the top when the config has no row for level
   * 6.
   */
  private get isTop(): boolean {
    return !ZhanJianConfig.getSkillCfg(this.ship, Cache.zhanjian.getSkillLevel(this.ship) + 1);
  }
  /**
   * A missing row counts as a needed level of 0 and would give true, so callers test row first.
   */
  private get isAllowed(): boolean {
    return (Cache.zhanjian.getUpgradeLevel(this.ship) ?? 0) >= (this.row?.needLevel ?? 0);
  }
  protected refresh(): void {
    const { row, view, ship, isTop } = this;
    if (!row) return;
    const skill = new SkillInfo(row.skillId);
    view.skillItem.skillInfo = skill;
    view.skillNameTxt.text = Lang.get(skill.tSkill?.name ?? '');
    view.skillDescTxt.text = ZhanJianUtil.getSkillText(row, Cache.zhanjian.getJingLianLevel(ship));
    view.c_max.selectedPage = isTop ? 'topLevel' : 'belowTop';
    // At the top no ship level can unlock anything more, so the page with the level condition
    // isn't used there.
    view.c_active.selectedPage = isTop || this.isAllowed ? 'allowed' : 'warshipLevel';
    if (isTop) return;
    view.lockTxt.text = Lang.get('战舰{0}级后解锁升级', row.needLevel);
    showCost(costOf(row.cost, row.coins), view.moneyItem1, view.moneyItem2);
    RedTipUtil.setCompRedTip(view.btn_skillAuto, Cache.zhanjian.isUpgradeSkill(ship));
  }
  private raise(): void {
    const { row, ship } = this;
    if (!row || this.isTop) return;
    // The ship's level is tested before the price, so a player who is short of both hears about
    // the level.
    if (!this.isAllowed) notices.roll(Lang.get('战舰{0}级后方可继续升级', row.needLevel));
    else if (!Cache.zhanjian.isUpgradeSkill(ship)) tellMissing(costOf(row.cost, row.coins));
    else
      GameProxy.zhanjian.upgradeZhanJianSkill(ship, () => {
        Tip.roll(Lang.get('技能升级成功'), Color.Color_12, GAIN_Y);
        Dispatcher.raise(LocalEventName.ZhanJianUpSucceed);
      });
  }
}
