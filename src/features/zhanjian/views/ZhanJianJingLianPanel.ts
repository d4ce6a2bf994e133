/*
 * Shows the refining of a ship at its present and its next level, and requests the step between
 * them. Drawing and paying both take the price from the row of the present level, so a row holds
 * the cost of leaving its level. A level without a following row is the top: the texts for the
 * next one are emptied and a press does nothing.
 */
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { Color } from '#core/values/Color';
import { GameProxy } from '#net/GameProxy';
import { ZhanJianConfig } from '#rules/warships/ZhanJianConfig';
import type { ZhanJianJingLianPanel as Fields } from '#ui/fields/ZhanJian';
import { RedTipUtil } from '#widgets/reddots/RedTipUtil';
import { Tip } from '#widgets/Tip';
import { costOf, GAIN_Y, showCost, tellMissing } from './costs';
import { ShipPanel } from './ShipPanel';

/** Refines a ship: each level adds a fixed amount to the skill's damage. */
export class ZhanJianJingLianPanel extends ShipPanel<Fields> {
  override initOptUI(): void {
    this.view.btn_jinglianUp.onClick(this, this.refine);
  }

  private get level(): number {
    return Cache.zhanjian.getJingLianLevel(this.ship) ?? 0;
  }
  private rowAt(level: number) {
    return ZhanJianConfig.getJingLianCfg(this.ship, level);
  }
  protected refresh(): void {
    const { view, ship, level } = this;
    const row = this.rowAt(level);
    const next = this.rowAt(level + 1);
    if (!row) return;
    view.currLvTxt.text = Lang.get('精炼等级:') + level;
    const damage = ZhanJianConfig.getSkillCfg(ship, Cache.zhanjian.getSkillLevel(ship))?.damage;
    if (damage === undefined) return;
    view.currSkillDescTxt.text = Lang.get('技能伤害增加:') + row.skillDamage;
    // The row holds the whole bonus of its level and not the gain over the one before: a base of
    // 1000 and a row of 50 make 1050.
    view.currtotalTxt.text = Lang.get('总伤害:') + (damage + row.skillDamage);
    view.nextLvTxt.text = next ? Lang.get('精炼等级:') + next.level : '';
    view.nextSkillDescTxt.text = next ? Lang.get('技能伤害增加:') + next.skillDamage : '';
    view.nexttotalTxt.text = next ? Lang.get('总伤害:') + (damage + next.skillDamage) : '';
    view.c_max.selectedPage = next ? 'belowTop' : 'topLevel';
    showCost(costOf(row.cost, row.coins), view.moneyItem1, view.moneyItem2);
    RedTipUtil.setCompRedTip(view.btn_jinglianUp, Cache.zhanjian.isJingLianZhanJian(ship));
  }
  private refine(): void {
    const { ship, level } = this;
    const row = this.rowAt(level);
    if (!row || !this.rowAt(level + 1)) return;
    if (!Cache.zhanjian.isJingLianZhanJian(ship)) {
      tellMissing(costOf(row.cost, row.coins));
      return;
    }
    // The callback uses the ship, level and row of the press, because the page may show another
    // ship by the time the answer comes.
    GameProxy.zhanjian.jingLianZhanJian(ship, () => {
      const reached = ZhanJianConfig.getJingLianCfg(ship, Cache.zhanjian.getJingLianLevel(ship) ?? 0);
      // The Cache is read afresh here; if the level has not risen, there is nothing to celebrate.
      if (!reached || reached.level <= level) return;
      Dispatcher.raise(LocalEventName.ZhanJianUpSucceed);
      // Rows of 50 and 80 give a gain of 30.
      Tip.roll(Lang.get('真实伤害加+{0}', reached.skillDamage - row.skillDamage), Color.Color_12, GAIN_Y);
    });
  }
}
