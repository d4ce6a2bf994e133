/*
 * Compares the ship's present star with the next one and raises it at a press. The star rows hold
 * bonuses in parts of 10000, which refresh applies to the upgrade attributes to show each value
 * and its gain. raise sends the request if the cache allows it, else it tells what is missing from
 * the cost of the same next row.
 */
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { notices } from '#core/device/notices';
import type { ZhanJianStarRow } from '#core/tables/t_zhan_jian_star';
import { Color } from '#core/values/Color';
import { GameProxy } from '#net/GameProxy';
import { AttrInfo } from '#rules/heroes/AttrInfo';
import { RewardUtil } from '#rules/items/RewardUtil';
import { ZhanJianConfig } from '#rules/warships/ZhanJianConfig';
import type { ZhanJianStarPanel as Fields } from '#ui/fields/ZhanJian';
import { RedTipUtil } from '#widgets/reddots/RedTipUtil';
import { showCost, tellMissing } from './costs';
import { ShipPanel } from './ShipPanel';

/**
 * The whole to which bonuses relate. Dividing a bonus by 100 therefore gives percent: 1250 reads
 * 12.5%.
 */
const WHOLE = 10_000;
const attributesText = ({ attributeBonus }: ZhanJianStarRow): string =>
  `${Lang.get('战舰全属性+')}${attributeBonus / 100}%`;
const damageText = ({ damageBonus }: ZhanJianStarRow): string => `${Lang.get('技能真实伤害+')}${damageBonus / 100}%`;

/** Raises the ship's star, which improves all its bonuses and its skill. */
export class ZhanJianStarPanel extends ShipPanel<Fields> {
  override initOptUI(): void {
    this.view.btn_star.onClick(this, this.raise);
  }

  /**
   * Undefined at the top star; refresh and raise both take that as the sign that no step is left.
   */
  private get next(): ZhanJianStarRow | undefined {
    return ZhanJianConfig.getStarCfg(this.ship, Cache.zhanjian.getStarLevel(this.ship) + 1);
  }
  protected refresh(): void {
    const { view, ship, next } = this;
    const star = Cache.zhanjian.getStarLevel(ship);
    const row = ZhanJianConfig.getStarCfg(ship, star);
    if (!row) return;
    view.txt_currAttr.text = attributesText(row);
    view.txt_skillHurt.text = damageText(row);
    view.c_star1.selectedIndex = star;
    view.c_max.selectedPage = next ? 'belowTop' : 'topStar';
    view.attrList.extData = {
      titleColor: Color.White,
      valueColor: Color.White,
      nextValueColor: Color.Color_12,
      show: !!next,
    };
    // A value of 333 gives floor(349.65) = 349 at a bonus of 500 and floor(366.3) = 366 at 1000,
    // so addValue is 17. Both are rounded down before the subtraction, so value and gain add up to
    // exactly what the next star will show.
    const infos = (Cache.zhanjian.getUpgradeAttr(ship) ?? []).map(({ group, type, value }) => {
      const valueAt = ({ attributeBonus }: ZhanJianStarRow): number =>
        Math.floor((value * (WHOLE + attributeBonus)) / WHOLE);
      const info = new AttrInfo(group, type, valueAt(row));
      if (next) info.addValue = valueAt(next) - info.value;
      return info;
    });
    // map made a new array, so sorting in place doesn't reorder the cached attributes.
    view.attrList.data = infos.sort((a, b) => a.type - b.type);
    RedTipUtil.setCompRedTip(view.btn_star, Cache.zhanjian.isStarZhanJian(ship));
    view.moneyItem.visible = !!next;
    if (!next) return;
    view.c_star2.selectedIndex = star + 1;
    view.txt_nextAttr.text = attributesText(next);
    view.txt_nextSkillHurt.text = damageText(next);
    showCost(RewardUtil.parseConsumeToItemDatas(next.cost), view.moneyItem);
  }
  private raise(): void {
    const { next, ship } = this;
    if (!next) return;
    if (Cache.zhanjian.isStarZhanJian(ship))
      GameProxy.zhanjian.starZhanJian(ship, () => notices.roll(Lang.get('升星成功')));
    else tellMissing(RewardUtil.parseConsumeToItemDatas(next.cost));
  }
}
