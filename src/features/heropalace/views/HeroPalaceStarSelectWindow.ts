/*
 * Lets the player choose the heroes for one place of a fusion. The choice lives in
 * Cache.hero.starPalaceSelectRoles, which holds one set of role ids per place, indexed by
 * slot.itemIndex. updateAll lists the candidates and builds a picker that starts with the earlier
 * choice, and the buttons then work on that picker. Within this window only confirm writes the
 * sets back, so closing it in another way leaves them as they were.
 */
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { notices } from '#core/device/notices';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { NetEventName } from '#net/NetEventName';
import type { TPlayerRole } from '#protocol/playerrows';
import { HeroUtil } from '#rules/heroes/HeroUtil';
import type { HeroStarSelectWindow as Fields } from '#ui/fields/Hero';
import { ListAnimation } from '#ui/parts/GList';
import { BaseWindow } from '#ui/views/BaseWindow';
import { HeroPicker } from '#widgets/cells/HeroPicker';
import { HeroPalaceUtil } from '../HeroPalaceUtil';
import type { FusionSlot } from '../heropalace';

/** Chooses the heroes for one place of a fusion. */
export class HeroPalaceStarSelectWindow extends BaseWindow<Fields> {
  private slot!: FusionSlot;
  private picker!: HeroPicker;
  private heroes: readonly TPlayerRole[] = [];

  constructor() {
    super(PackNameEnum.Hero, 'HeroStarSelectWindow');
  }
  override initOptUI(): void {
    this.view.list_role.animateType = ListAnimation.ScaleIn;
    this.view.btn_oneKey.onClick(this, this.fillUp);
    this.view.btn_ok.onClick(this, this.confirm);
  }
  override addListenerOnShow(): void {
    // Reads the field when the event comes, so the picker built by the latest updateAll is the one
    // marked.
    this.addAutoNetEvent(NetEventName.FormationUpdate, this, () => this.picker.mark());
  }
  override updateAll(slot: FusionSlot): void {
    this.slot = slot;
    this.heroes = HeroPalaceStarSelectWindow.listed(slot);
    // Place 0 holds the hero that is raised; the other places hold the material.
    const isMain = slot.itemIndex === 0;
    const { list_role: list, txt_note } = this.view;
    // whoever is raised stays, and may be locked or in a line-up
    txt_note.visible = !isMain;
    this.title = Lang.get(isMain ? '选择英雄' : '选择材料');
    this.picker = new HeroPicker(list, {
      heroes: () => this.heroes,
      most: slot.num,
      refuses: isMain ? undefined : HeroPalaceUtil.refuses,
      free: HeroPalaceUtil.free,
      full: Lang.get('已达到最大数量'),
      more: () => {
        this.close();
        HeroUtil.showHeroGet();
      },
      changed: () => this.showCount(),
    });
    // A place without a set picks nobody, and ids that are no longer listed drop out.
    const chosen = Cache.hero.starPalaceSelectRoles[slot.itemIndex];
    this.picker.pick(this.heroes.filter(({ roleId }) => chosen?.has(roleId)));
    list.doAnimateShow();
  }
  /** Heroes of earlier places are left out. Those in a line-up are shown all the same, with a lock. */
  private static listed({ phyle, heroId, star, itemIndex }: FusionSlot): TPlayerRole[] {
    // For place 2 these are the sets of places 0 and 1; for place 0 there are none, so nobody
    // counts as taken.
    const earlier = Cache.hero.starPalaceSelectRoles.slice(0, itemIndex);
    const isTaken = (roleId: number): boolean =>
      earlier.some((ids) => ids.has(roleId)) && !Cache.formation.isInAllArrange(roleId);
    const fitting = Cache.player.getRolesByHeroIdAndStar(phyle, heroId, star, true);
    // The filter makes a new array, so sorting in place doesn't reorder the one that came from the
    // cache.
    return fitting.filter(({ roleId }) => !isTaken(roleId)).sort(Cache.player.compareFunByLock);
  }
  private showCount(): void {
    this.view.txt_num.text = `${this.picker.picked.length}/${this.slot.num}`;
  }
  /**
   * Place 0 gets a single hero, a locked one if there is any, else the first listed. Other places
   * are left to the picker's own filling.
   */
  private fillUp(): void {
    const { picker, heroes, slot } = this;
    if (!heroes.length) notices.roll(Lang.get('暂无可选英雄'));
    else if (picker.picked.length >= slot.num) notices.roll(Lang.get('已选中英雄'));
    else if (slot.itemIndex) picker.fill();
    else picker.pick([heroes.find((role) => Cache.player.isLocked(role)) ?? heroes[0]!]);
  }
  private confirm(): void {
    const { picked } = this.picker;
    const ids = new Set(picked.map(({ roleId }) => roleId));
    // nobody can stand in two places
    const chosen = Cache.hero.starPalaceSelectRoles.map((each) => new Set([...each].filter((id) => !ids.has(id))));
    // Set after the filter, which has also removed these ids from this place. With [{7}, {8, 9}],
    // confirming 8 for place 0 gives [{8}, {9}].
    chosen[this.slot.itemIndex] = ids;
    Cache.hero.starPalaceSelectRoles = chosen;
    // Raised once the cache is written, so a listener that reads the selection finds the new sets.
    Dispatcher.raise(LocalEventName.HeroPalaceStarSelectedRole, this.slot.itemIndex, picked.length);
    this.close();
  }
}
