/*
 * Lets the player pick how many pills a ship takes and sends that number to the server. refresh
 * reads the limit, the pills used and the pills held and sets the number input from them; use
 * reads the input back at the press. Ship updates, a changed number of pills and the answer to a
 * use all lead to refresh, which puts the chosen number back to the maximum.
 */
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { notices } from '#core/device/notices';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { Color } from '#core/values/Color';
import { GameProxy } from '#net/GameProxy';
import { NetEventName } from '#net/NetEventName';
import { AttrUtil } from '#rules/heroes/AttrUtil';
import { ItemData } from '#rules/items/ItemData';
import { ItemUtil } from '#rules/items/ItemUtil';
import { ZhanJianConfig } from '#rules/warships/ZhanJianConfig';
import { ZhanJianUtil } from '#rules/warships/ZhanJianUtil';
import type { ZhanJianRemouldWindow as Fields } from '#ui/fields/ZhanJian';
import { HtmlUtil } from '#ui/parts/HtmlUtil';
import { BaseWindow } from '#ui/views/BaseWindow';
import { RedTipUtil } from '#widgets/reddots/RedTipUtil';
import { Tip } from '#widgets/Tip';

/** Uses pills that strengthen a ship for good; the ship's level limits their number. */
export class ZhanJianRemouldWindow extends BaseWindow<Fields> {
  private ship = 0;
  /**
   * The pill count at the last refresh; the bag listener compares it to tell whether the pills
   * changed.
   */
  private held = 0;

  constructor() {
    super(PackNameEnum.ZhanJian, 'ZhanJianRemouldWindow');
  }
  override initOptUI(): void {
    const { view } = this;
    view.numberInput.addStep = 1;
    view.numberInput.setChangeFun(this, this.showCount);
    view.btnUse.onClick(this, this.use);
  }
  override addListenerOnShow(): void {
    this.addAutoNetEvent(NetEventName.ZhanJianInfoUpdate, this, this.refresh);
    // other gains of the march would put the chosen number back
    this.addAutoNetEvent(NetEventName.PackItemsUpdate, this, () => {
      if (this.held !== ItemUtil.getItemCount(ZhanJianUtil.pill?.id ?? 0)) this.refresh();
    });
  }
  override updateAll(ship?: number): void {
    if (!ship) return;
    this.ship = ship;
    this.refresh();
  }

  /**
   * Undefined when the config has no row for the ship at its level; an unknown level is looked up
   * as 0.
   */
  private get row() {
    return ZhanJianConfig.getUpgradeCfg(this.ship, Cache.zhanjian.getUpgradeLevel(this.ship) ?? 0);
  }
  private refresh(): void {
    const { row, view, ship } = this;
    const { pill } = ZhanJianUtil;
    // a locked ship can't use pills
    view.btnUse.enabled = !!row;
    if (!pill) return;
    const held = ItemUtil.getItemCount(pill.id);
    this.held = held;
    const used = Cache.zhanjian.getZhanJianDanUseNum(ship);
    const most = row?.remouldMax ?? 0;
    // The maximum never falls below 1. With 30 held, a limit of 50 and 35 used it is min(30, 15) =
    // 15; with all 50 used it is still 1, so use has to test the limit and the pills itself.
    view.numberInput.max = Math.max(1, Math.min(held, most - used));
    view.numberInput.value = view.numberInput.max;
    view.txt_name.text = pill.name;
    view.baseItem.setData(new ItemData(pill.id, held));
    view.useTxt.text = `${Lang.get('当前已使用：')}${used}/${most}`;
    view.txt_have.text = Lang.get('当前拥有：') + HtmlUtil.addColor(String(held), held ? Color.Green : Color.Red);
    view.attrList.data = ZhanJianUtil.getRemouldAttr(Cache.zhanjian.info, ship);
    RedTipUtil.setCompRedTip(view.btnUse, Cache.zhanjian.isRemould(ship));
    this.showCount();
  }
  private showCount(): void {
    const { numberInput, txt_num } = this.view;
    txt_num.text = `${numberInput.value}/${numberInput.max}`;
  }
  private use(): void {
    const { row, view, ship } = this;
    const { pill } = ZhanJianUtil;
    if (!row || !pill) return;
    if (Cache.zhanjian.getZhanJianDanUseNum(ship) >= row.remouldMax) {
      notices.roll(Lang.get('已达到使用上限'));
      return;
    }
    if (!ItemUtil.isEnough(pill.id, 1, true)) return;
    // Kept from before the request, because a refresh can change the input until the answer comes.
    // The text must multiply by what was sent: 3 pills of 20 show +60.
    const count = view.numberInput.value;
    GameProxy.zhanjian.eatZhanJianDan(ship, pill.id, count, () => {
      const gains = AttrUtil.parseByAttributes(pill.attributes);
      Tip.roll(gains.map(({ name, value }) => `${name}+${value * count}  `).join(''), Color.Color_12);
      this.refresh();
    });
  }
}
