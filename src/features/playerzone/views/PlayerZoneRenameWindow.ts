/*
 * Lets the player type a new name and choose a sex, then sends both to the server. updateAll()
 * resets the form and shows whether this change is free or what it costs. confirm() checks the
 * name and sends it, and the window closes when the local event for a successful rename arrives.
 */
import { Cache } from '#core/cache/Cache';
import { ConstConfig } from '#core/config/ConstConfig';
import { Lang } from '#core/config/Lang';
import { notices } from '#core/device/notices';
import { LocalEventName } from '#core/events/LocalEventName';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { GameProxy } from '#net/GameProxy';
import { ItemData } from '#rules/items/ItemData';
import { MoneyId } from '#rules/player/MoneyId';
import type { PlayerZoneRenameWindow as Fields } from '#ui/fields/PlayerZone';
import { BaseWindow } from '#ui/views/BaseWindow';

/** Characters that the field takes, whatever the server's rule is. */
const TYPED = 7;

/** Changes the player's name; the first changes are free. */
export class PlayerZoneRenameWindow extends BaseWindow<Fields> {
  constructor() {
    super(PackNameEnum.PlayerZone, 'PlayerZoneRenameWindow');
  }
  override initOptUI(): void {
    const { input_newName, btn_close, btn_confirm } = this.view;
    input_newName.maxLength = TYPED;
    input_newName.promptText = Lang.get('请输入名字(限制{0}字)', ConstConfig.getValue2('PlayerNameLimit'));
    btn_close.onClick(this, this.close);
    btn_confirm.onClick(this, this.confirm);
  }
  override addListenerOnShow(): void {
    this.addAutoLocalEvent(LocalEventName.PlayerRenameSuccess, this, this.close);
  }
  override updateAll(): void {
    const { input_newName, c_sex, c_free, costCostItem } = this.view;
    input_newName.text = '';
    // Page indexes start at 0 and the values of sex at 1, so 2 selects page 1. A missing value
    // counts as 1; confirm() adds the 1 again.
    c_sex.selectedIndex = (Cache.role.playerInfo?.sex ?? 1) - 1;
    // The same setting holds the number of free changes and, as its second value, the price in
    // diamonds. With one free change, a count of 0 selects page 1 and a count of 1 selects page 0.
    c_free.selectedIndex = Cache.player.renameCount < ConstConfig.getValue('PlayerRename') ? 1 : 0;
    costCostItem.setData(new ItemData(MoneyId.diamond, ConstConfig.getValue2('PlayerRename')));
  }
  private confirm(): void {
    const name = this.view.input_newName.text.trim();
    if (name === Cache.role.playerInfo?.name) notices.roll(Lang.get('角色名称没有变化'));
    else if (Cache.role.isValidName(name, true))
      GameProxy.player.rename(name, this.view.c_sex.selectedIndex + 1, (isDone) => {
        if (isDone) notices.roll(Lang.get('改名成功'));
      });
  }
}
