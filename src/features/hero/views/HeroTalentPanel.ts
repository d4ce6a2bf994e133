/*
 * Draws the two talent slots of a hero and decides what a press on either one opens. updateAll
 * takes the hero's skills from the cache, matches them to slots by the position in their extra
 * data, and hands both slots the hero's star. A slot then remembers whether it is open and what it
 * holds, and clickItem reads that state back. Talent and skill events redraw the panel while it is
 * shown.
 */
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { notices } from '#core/device/notices';
import { LocalEventName } from '#core/events/LocalEventName';
import { ModuleType } from '#core/screens/ModuleType';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { PanelType } from '#core/screens/PanelType';
import { URLManager } from '#core/screens/URLManager';
import type { GTextField } from '#engine/interface/GTextField';
import { NetEventName } from '#net/NetEventName';
import type { TPlayerRole } from '#protocol/playerrows';
import { SkillConfig, SkillInfo } from '#rules/heroes/SkillConfig';
import { TALENT_STARS } from '#rules/heroes/talents';
import type { HeroTalentPanel as Fields, HeroTalentOpenItem as SlotFields } from '#ui/fields/Hero';
import { BaseComponent } from '#ui/parts/BaseComponent';
import { ViewManager } from '#ui/ViewManager';
import { HeroPage } from './HeroPage';
import { keepsTalents } from './talentWindows';

/**
 * A talent with no next skill counts as full; both the slot's label and the window opened by a
 * press depend on this test.
 */
const isFull = (talent: number): boolean => !SkillConfig.getNextSkill(talent);

/** A slot for a talent. */
export class HeroTalentOpenItem extends BaseComponent<SlotFields> {
  openStar = 0;
  isOpen = false;
  talent?: SkillInfo;

  /**
   * A talent given to a locked slot is dropped, so clickItem finds none there. With openStar 5, a
   * hero of star 4 gets the locked page and a hero of star 5 an open one.
   */
  show(star: number, talent?: SkillInfo): void {
    const { c_talent, loader_icon, txt_next } = this.view;
    this.isOpen = star >= this.openStar;
    this.talent = this.isOpen ? talent : undefined;
    const row = this.talent?.tSkill;
    c_talent.selectedPage = row ? 'holdingTalent' : this.isOpen ? 'openEmpty' : 'locked';
    loader_icon.url = row ? URLManager.getIconUrl(row.icon, 'skill') : '';
    txt_next.text = Lang.get(row && isFull(row.id) ? '已满级' : '点击升级');
    const title = this.getChild<GTextField>('title')!;
    title.text = row?.name ?? (this.isOpen ? Lang.get('空槽位') : Lang.get('{0}星开启', this.openStar));
  }
}

/** The hero's two talents, which the player chooses. */
export class HeroTalentPanel extends HeroPage<Fields> {
  private get slots(): HeroTalentOpenItem[] {
    return [this.view.item1, this.view.item2];
  }
  override initOptUI(): void {
    this.loadBg('panel_bg.png', 'loader_bg', PackNameEnum.Hero);
    const { btn_preview, btn_shop } = this.view;
    // i counts from 0, while the positions in the skill data and the index given to the windows
    // count from 1. openStar must be set before the first show, which compares the hero's star
    // with it.
    this.slots.forEach((slot, i) => {
      slot.openStar = TALENT_STARS[i]!;
      slot.on('click', this, () => this.clickItem(slot, i + 1));
    });
    btn_preview.onClick(this, () => ViewManager.showView(ModuleType.Hero, PanelType.HeroTalentPreviewWindow));
    btn_shop.onClick(this, () => ViewManager.showView(ModuleType.ShopMarket, PanelType.SkillShopPanel));
  }
  override addListenerOnShow(): void {
    this.addAutoLocalEvent(LocalEventName.HeroUpgradeTalentSuccess, this, this.redraw);
    this.addAutoLocalEvent(LocalEventName.HeroForgetTalentSuccess, this, this.redraw);
    this.addAutoNetEvent(NetEventName.SkillUpdate, this, this.redraw);
  }
  override updateAll({ role }: { role: TPlayerRole }): void {
    this.role = role;
    // Maps position to skill id. An empty extra is parsed as '{}', whose absent pos becomes the
    // key NaN, which no slot looks up. If two skills have the same position, the later one wins.
    const talents = new Map(
      Cache.skill
        .getRoleSkills(role.roleId, 1)
        .map(({ skillId, extra }) => [Number((JSON.parse(extra || '{}') as { pos?: number }).pos), skillId]),
    );
    this.slots.forEach((slot, i) => {
      const id = talents.get(i + 1);
      slot.show(role.star, id ? new SkillInfo(id) : undefined);
    });
  }
  private clickItem({ isOpen, openStar, talent }: HeroTalentOpenItem, index: number): void {
    const { role } = this;
    if (!isOpen) notices.roll(Lang.get('{0}星开启', openStar));
    else if (!talent) {
      if (!keepsTalents(role)) ViewManager.showView(ModuleType.Hero, PanelType.HeroTalentStudyWindow, { role, index });
    } else {
      const panel = isFull(talent.skillId) ? PanelType.HeroTalentMaxWindow : PanelType.HeroTalentUpWindow;
      ViewManager.showView(ModuleType.Hero, panel, { role, index, skillInfo: talent });
    }
  }
}
