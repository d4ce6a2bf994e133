import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { LocalEventName } from '#core/events/LocalEventName';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { GameProxy } from '#net/GameProxy';
import { MOST_STARS } from '#rules/heroes/decomposed';
import { rebirthsLeft } from '#rules/heroes/rebirths';
import type { HeroDecomposShowView as Fields, HeroDecomposOkWindow as OkFields } from '#ui/fields/HeroPalace';
import { ask } from '#ui/views/ask';
import { BaseWindow } from '#ui/views/BaseWindow';
import { HeroPalaceUtil } from '../HeroPalaceUtil';

/** Seconds before a good hero can be taken apart. */
const THINK = 10;

/** The items that the chosen heroes would become. */
export class HeroDecomposShowView extends BaseWindow<Fields> {
  constructor() {
    super(PackNameEnum.HeroPalace, 'HeroDecomposShowView');
  }
  override updateAll({ roleIds }: { roleIds: number[] }): void {
    this.view.list_items.data = HeroPalaceUtil.getDecomposList(roleIds);
  }
}

/** Asks once more before the heroes are taken apart. */
export class HeroDecomposOkWindow extends BaseWindow<OkFields> {
  private roleIds: number[] = [];

  constructor() {
    super(PackNameEnum.HeroPalace, 'HeroDecomposOkWindow');
  }
  override initOptUI(): void {
    this.view.btn_ok.onClick(this, this.confirm);
  }
  override addListenerOnShow(): void {
    this.addAutoLocalEvent(LocalEventName.HeroSacrificeSuccess, this, () => this.close());
  }
  override updateAll({ roleIds, unseen }: { roleIds: number[]; unseen: number }): void {
    this.roleIds = roleIds;
    // whoever looks at one race may have forgotten those of others
    const who = unseen
      ? Lang.get('{0}名英雄（含其他种族{1}名）', roleIds.length, unseen)
      : Lang.get('{0}名英雄', roleIds.length);
    this.view.txt_note.text = Lang.get('分解后{0}将会消失，并获得以下资源', who);
    const roles = roleIds.flatMap((roleId) => Cache.player.getRole(roleId) ?? []);
    const isRaised = roles.some(({ level }) => level > 1);
    // of the stages, only the last one's cost comes back
    const lost = roles.some(({ stage }) => stage > 1) ? '升级和进阶的花费大多不返还' : '升级的花费不返还';
    this.view.txt_levels.text = isRaised ? Lang.get(lost) + this.wayOut : '';
    this.view.itemList.data = HeroPalaceUtil.getDecomposList(roleIds);
  }
  /** A rebirth gives back what levels have cost, while there is one. */
  private get wayOut(): string {
    const left = rebirthsLeft();
    return left ? Lang.get('，先重生可取回（今日剩{0}次）', left) : '';
  }
  private confirm(): void {
    const decompose = (): void => GameProxy.player.sacrificeHero(this.roleIds);
    if (!this.roleIds.some((roleId) => (Cache.player.getRole(roleId)?.star ?? 0) >= MOST_STARS)) {
      decompose();
      return;
    }
    const alertStr = Lang.get('本次分解含有5星或以上英雄，是否确认分解？');
    ask({ alertStr, lefttime: THINK }, decompose);
  }
}
