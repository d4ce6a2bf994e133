import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { AudioManager } from '#core/device/AudioManager';
import { notices } from '#core/device/notices';
import { LocalEventName } from '#core/events/LocalEventName';
import { ModuleType } from '#core/screens/ModuleType';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { PanelType } from '#core/screens/PanelType';
import { GameProxy } from '#net/GameProxy';
import { NetEventName } from '#net/NetEventName';
import type { TPlayerRole } from '#protocol/playerrows';
import { HeroConfig } from '#rules/heroes/HeroConfig';
import { HeroUtil } from '#rules/heroes/HeroUtil';
import type { HeroMaterial } from '#rules/heroes/starNeeds';
import { RewardUtil } from '#rules/items/RewardUtil';
import type {
  HeroStarPanel as Fields,
  HeroStarItem as ItemFields,
  HeroStarSelectWindow as SelectFields,
  HeroStarSucceedWindow as SucceedFields,
} from '#ui/fields/Hero';
import { ListRenderer } from '#ui/parts/ListRenderer';
import { ViewManager } from '#ui/ViewManager';
import { BaseTabView } from '#ui/views/BaseTabView';
import { BaseWindow } from '#ui/views/BaseWindow';
import { AttrItem } from '#widgets/cells/attrRows';
import type { HeroItem1 } from '#widgets/cells/HeroItem';
import { RedTip } from '#widgets/reddots/RedTip';
import { RedTipManager } from '#widgets/reddots/RedTipManager';
import { RedTipUtil } from '#widgets/reddots/RedTipUtil';

interface Slot extends HeroMaterial {
  place: number;
  role: TPlayerRole;
}

/** Heroes that one slot of a raise consumes. */
export class HeroStarItem extends ListRenderer<Slot, ItemFields> {
  override setData(slot: Slot): void {
    super.setData(slot);
    const { view } = this;
    const face = view.heroItem;
    face.setData(slot.heroId || null);
    face.star = slot.star;
    face.isShowLevel = false;
    view.txt_heroName.text = HeroConfig.getById(slot.heroId)?.name ?? Lang.get('{0}星英雄', slot.star);
    view.loader_requirementIcon.url = slot.phyle ? HeroUtil.getPhyleIconUrl(slot.phyle, true) : '';
    const chosen = Cache.hero.starSelectedRoles.get(slot.place)?.size ?? 0;
    view.txt_num.text = `${chosen}/${slot.count}`;
    const free = Cache.player.getMaterials(slot.role.roleId, slot, { free: true, most: slot.count });
    RedTipUtil.setCompRedTip(this, chosen < slot.count && free.length === slot.count);
  }
}

/** One star more, for other heroes. */
export class HeroStarPanel extends BaseTabView<Fields> {
  private role!: TPlayerRole;

  override initOptUI(): void {
    const { view } = this;
    view.list_hero.on('clickItem', this, () =>
      ViewManager.showView(ModuleType.Hero, PanelType.HeroStarSelectWindow, {
        slot: view.list_hero.selectedData as Slot,
      }),
    );
    view.btn_upStar.onClick(this, this.upStar);
    view.btn_goto.visible = false;
    RedTipManager.instance.regComp(RedTip.HeroStarBtn, view.btn_upStar);
  }
  override addListenerOnShow(): void {
    this.addAutoLocalEvent(LocalEventName.HeroStarSuccess, this, () => {
      AudioManager.playUISound('hero_up_star');
      this.updateAll({ role: Cache.player.getRole(this.role.roleId) ?? this.role });
    });
    this.addAutoLocalEvent(LocalEventName.HeroStarSelectedRole, this, this.showSlots);
    this.addAutoNetEvent(NetEventName.FormationUpdate, this, this.showSlots);
  }
  private get slots(): Slot[] {
    const { role } = this;
    if (!HeroConfig.getStarInfo(role.heroId, role.star + 1)) return [];
    return HeroConfig.getStarConsumeHeros(role.heroId, role.star).map((need, place) => ({ ...need, place, role }));
  }

  // a refresh of the list would press the chosen slot again
  private showSlots(): void {
    this.view.list_hero.data = this.slots;
  }

  override updateAll({ role }: { role: TPlayerRole }): void {
    if (this.role?.roleId !== role.roleId) Cache.hero.starSelectedRoles.clear();
    this.role = role;
    const { view } = this;
    const [now, next] = [role.star, role.star + 1].map((star) => HeroConfig.getStarInfo(role.heroId, star));
    view.c_max.selectedIndex = next ? 0 : 1;
    view.currentStarList.star = role.star;
    view.nextStarList.star = next ? role.star + 1 : role.star;
    view.txt_level.text = String(HeroConfig.getLevelLimit(role.star));
    view.txt_levelNext.text = String(HeroConfig.getLevelLimit(next ? role.star + 1 : role.star));
    const grown = (column: 'attackGrowth' | 'lifeGrowth'): number =>
      ((next?.[column] ?? now?.[column] ?? 0) - (next ? (now?.[column] ?? 0) : 0)) / 100;
    const [attack, life] = [grown('attackGrowth'), grown('lifeGrowth')];
    view.txt_attr.text = attack && life ? Lang.get('攻/血成长提升{0}%/{1}%', attack, life) : '';
    const costs = RewardUtil.parseConsumeToItemDatas(now?.cost);
    this.showSlots();
    view.list_cost.data = costs;
    view.c_skill.selectedIndex = costs.length ? 2 : 0;
    view.group_skillLevel.visible = false;
  }

  private upStar(): void {
    const { role, slots } = this;
    const row = HeroConfig.getStarInfo(role.heroId, role.star);
    if (!HeroConfig.getStarInfo(role.heroId, role.star + 1)) {
      notices.roll(Lang.get('已达到最高星级'));
      return;
    }
    const chosen = Cache.hero.starSelectedRoles;
    if (slots.some(({ place, count }) => (chosen.get(place)?.size ?? 0) !== count)) {
      notices.roll(Lang.get('英雄数量不足'));
      return;
    }
    if (!RewardUtil.isEnoughConsume(row?.cost, true, true)) return;
    const idsOf = (fits: (slot: Slot) => boolean): number[] =>
      slots.filter(fits).flatMap(({ place }) => [...(chosen.get(place) ?? [])]);
    GameProxy.player.starRole(
      role,
      idsOf(({ heroId }) => heroId !== 0),
      idsOf(({ heroId, phyle }) => !heroId && phyle !== 0),
      idsOf(({ heroId, phyle }) => !heroId && !phyle),
    );
  }
}

/** Chooses the heroes that go. */
export class HeroStarSelectWindow extends BaseWindow<SelectFields> {
  private slot!: Slot;
  private chosen = new Set<number>();

  constructor() {
    super(PackNameEnum.Hero, 'HeroStarSelectWindow');
  }
  override initOptUI(): void {
    const { list_role: list, btn_oneKey, btn_ok } = this.view;
    list.on('clickItem', this, () => this.press(list.selectedData as TPlayerRole));
    btn_oneKey.onClick(this, this.fill);
    btn_ok.onClick(this, () => {
      Cache.hero.starSelectedRoles.set(this.slot.place, this.chosen);
      this.close();
      Cache.hero.selectionChanged();
    });
  }
  /** A hero serves in one slot only; those in use come last. */
  private get roles(): TPlayerRole[] {
    const { player, hero } = Cache;
    const except = [...hero.starSelectedRoles].flatMap(([place, ids]) => (place === this.slot.place ? [] : [...ids]));
    return player
      .getMaterials(this.slot.role.roleId, this.slot, { except })
      .map((id) => player.getRole(id)!)
      .sort(player.compareFunByLock);
  }
  override updateAll({ slot }: { slot: Slot }): void {
    this.slot = slot;
    this.chosen = new Set(Cache.hero.starSelectedRoles.get(slot.place));
    this.showAll();
  }
  private showAll(): void {
    const { list_role: list, txt_num } = this.view;
    const { roles } = this;
    list.data = roles;
    roles.forEach((role, i) => {
      const cell = list.getChildAt(i) as unknown as HeroItem1;
      cell.lock = Cache.player.isLocked(role);
      cell.select = this.chosen.has(role.roleId);
    });
    txt_num.text = `${this.chosen.size}/${this.slot.count}`;
  }
  private press(role: TPlayerRole): void {
    if (Cache.player.isLocked(role)) notices.roll(Lang.get('锁定英雄不会被升星、融合、分解、置换和回退'));
    else if (this.chosen.delete(role.roleId)) this.showAll();
    else if (this.chosen.size >= this.slot.count) notices.roll(Lang.get('已达到最大数量'));
    else {
      this.chosen.add(role.roleId);
      this.showAll();
    }
  }
  private fill(): void {
    for (const role of this.roles) {
      if (this.chosen.size >= this.slot.count) break;
      if (!Cache.player.isLocked(role)) this.chosen.add(role.roleId);
    }
    this.showAll();
  }
}

export class HeroStarSucceedItem extends AttrItem {}

/** Before and after. */
export class HeroStarSucceedWindow extends BaseWindow<SucceedFields> {
  constructor() {
    super(PackNameEnum.Hero, 'HeroStarSucceedWindow');
  }
  override initOptUI(): void {
    this.loadBg('succeedBg.png', 'loader_bg', PackNameEnum.Common);
  }
  override updateAll({
    before,
    attributes,
  }: {
    before: TPlayerRole;
    attributes: ReturnType<typeof Cache.hero.attributesOf>;
  }): void {
    const now = Cache.player.getRole(before.roleId);
    if (!now) return;
    this.view.currItem.setData(before);
    this.view.nextItem.setData(now);
    this.view.c_show.selectedIndex = 0;
    const after = Cache.hero.attributesOf(now);
    this.view.attrList.data = attributes.map((info, i) => {
      info.addValue = (after[i]?.value ?? info.value) - info.value;
      return info;
    });
  }
}
