/*
 * Shows a rune's present attributes and skills beside the result that waits to be taken, and sends
 * the requests to recast or to save. Showing the window stores the rune, its role and its slot;
 * pack and hero updates then fetch the rune again and redraw it. The requests have no callbacks
 * here, so a new result becomes visible through those updates. All drawing reads the stored rune,
 * which must therefore be replaced before anything is redrawn.
 */
import { Cache } from '#core/cache/Cache';
import { ConstConfig } from '#core/config/ConstConfig';
import { Lang } from '#core/config/Lang';
import { ModuleType } from '#core/screens/ModuleType';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { PanelType } from '#core/screens/PanelType';
import { GameProxy } from '#net/GameProxy';
import { NetEventName } from '#net/NetEventName';
import type { TPlayerRole } from '#protocol/playerrows';
import { ItemData } from '#rules/items/ItemData';
import { RED } from '#rules/items/ItemType';
import { RuneUtil } from '#rules/items/RuneUtil';
import { MoneyId } from '#rules/player/MoneyId';
import type { RuneRecastViewUI as Fields } from '#ui/fields/Rune';
import { REST } from '#ui/parts/secondTap';
import { ViewManager } from '#ui/ViewManager';
import { ask } from '#ui/views/ask';
import { BaseWindow } from '#ui/views/BaseWindow';
import { openHelp } from '#ui/views/help';
import type { Result } from './recastRows';

const EFFECTS = ['UI_ghjn_01', 'UI_ghjn_03'];

/** Draws new attributes for a rune. The old ones stay until the player takes the result. */
export class RuneRecastView extends BaseWindow<Fields> {
  private rune!: ItemData;
  /**
   * Key of the rune among its role's runes. It matters only when a role is given; without one the
   * rune is found by its uid.
   */
  private slot = 0;

  constructor() {
    super(PackNameEnum.Rune, 'RuneRecastViewUI');
  }
  override initOptUI(): void {
    const { view } = this;
    // a second tap would replace a result that nobody has seen yet
    view.recastBtn.pause = REST;
    view.recastBtn.onClick(this, this.recast);
    view.saveBtn.onClick(this, () => GameProxy.rune.saveRecastRune(this.rune.uid, this.role?.roleId));
    view.lookupSkillBtn.onClick(this, () => ViewManager.showView(ModuleType.Rune, PanelType.RuneLookupSkill));
    view.btn_desc.onClick(this, () => openHelp(ModuleType.Rune, PanelType.RuneRecast));
  }
  override addListenerOnShow(): void {
    this.addAutoNetEvent(NetEventName.MoneyUpdate, this, this.showCosts);
    this.addAutoNetEvent(NetEventName.PackItemsUpdate, this, this.reload);
    this.addAutoNetEvent(NetEventName.PackHeroNotiUpdate, this, this.reload);
  }
  override updateAll([rune, role, slot]: [ItemData, TPlayerRole | undefined, number]): void {
    Object.assign(this, { rune, role, slot });
    this.view.baseItem.itemData = rune;
    this.view.nameTxt.text = rune.name;
    this.showRune();
  }

  private reload(): void {
    const { role, rune } = this;
    // A rune on a role is looked up by slot and one in the pack by uid. If the lookup finds
    // nothing, the window keeps showing the rune it had.
    const now = role
      ? Cache.pack.getPackRoleCache(role.roleId)?.getRunes().get(this.slot)
      : Cache.pack.itemPack.getItemByUid(rune.uid);
    if (!now) return;
    this.rune = now;
    this.showLuck();
    this.showRune();
  }
  /**
   * Worked out anew from the stored rune at each read, so it follows a reload without being reset.
   */
  private get waiting(): ReturnType<typeof RuneUtil.getRuneSkillInfoList> {
    return RuneUtil.getRuneSkillInfoList(this.rune, 'psk');
  }
  private showLuck(): void {
    const { loader_img1, loader_img2 } = this.view;
    [loader_img1, loader_img2].forEach((place, i) => {
      const skill = this.waiting[i];
      for (const effect of EFFECTS) {
        // Removing comes before adding, so repeated updates don't stack effects, and a place whose
        // skill is gone or no longer high loses its effect.
        this.ui3dEffect.removeEffect3d(effect, place);
        if (skill && RuneUtil.isHigh(skill)) this.ui3dEffect.addEffect3d(effect, place, 1500, 0, 5);
      }
    });
  }
  private showRune(): void {
    const { view, rune } = this;
    const isPlain = rune.color < RED;
    const results: Result[] = [
      { attributes: RuneUtil.getRuneAttriInfoList(rune), skills: RuneUtil.getRuneSkillInfoList(rune), isPlain },
      { attributes: RuneUtil.getRuneAttriInfoList(rune, 'patr'), skills: this.waiting, isPlain },
    ];
    // The present state comes first and the proposed one second; the check for a waiting result
    // below relies on this order.
    view.recastList.data = results;
    const isWaiting = results[1]!.attributes.length + results[1]!.skills.length > 0;
    const needed = ConstConfig.getMapValue('RuneRecast', rune.color);
    const done = Number(rune.getItemExtInfo().rc ?? 0);
    // With 10 needed and 7 done, the luck bar shows and 3 are left. At 10 done the bar gives way
    // to the lucky recast. If 0 are needed, the rune is never lucky and the bar stays hidden.
    const isLucky = needed > 0 && done >= needed;
    view.hasLuck.selectedPage = needed > 0 && !isLucky ? 'yes' : 'no';
    view.castProgressBar.max = needed;
    view.castProgressBar.value = done;
    view.recastDes.setVar('num', needed - done);
    // Luck takes precedence over a waiting result on this controller. The save button looks at the
    // waiting result alone, so that result can still be taken when the next recast is lucky.
    view.btnCtrl.selectedPage = isLucky ? 'luckRecast' : isWaiting ? 'recasting' : 'beforeRecast';
    view.saveBtn.enabled = isWaiting;
    view.recastBtn.title = Lang.get(isLucky ? '幸运重铸' : '重铸');
    this.showCosts();
  }
  private showCosts(): void {
    // Both prices come from the rune itself: effect is the amount of coins, effectEx the amount of
    // the money named by sellMoneyId.
    const { effect, effectEx, sellMoneyId } = this.rune;
    this.view.costItem1.setData(new ItemData(MoneyId.coin, effect));
    this.view.costItem2.setData(new ItemData(sellMoneyId, effectEx));
  }
  private recast(): void {
    // The uid and role are read when the request goes out, so a rune that was reloaded while the
    // question was open is the one sent.
    const send = (): void => GameProxy.rune.recastRune(this.rune.uid, this.role?.roleId);
    // The question is asked only if a waiting skill is high, because a recast would replace it;
    // otherwise the request goes out at once.
    if (!this.waiting.some(RuneUtil.isHigh)) {
      send();
      return;
    }
    ask(Lang.get('当前已有高级技能是否仍要重铸?'), send, { noAlertType: '1' });
  }
}
