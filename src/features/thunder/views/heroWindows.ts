/*
 * Gathers the windows for the heroes of a run: hiring them, healing or reviving them at a place,
 * listing them and giving them a potion. Those that list the party ask for its life first and draw
 * Cache.thunder.crew when the answer has come. Windows tied to a place keep it from updateAll,
 * show by it whether their button is available, and pass it to the request. A press on a listed
 * hero opens the details, by way of the server for a hired one and by an event for an own one.
 */
import { Cache } from '#core/cache/Cache';
import { ConstConfig } from '#core/config/ConstConfig';
import { Lang } from '#core/config/Lang';
import { notices } from '#core/device/notices';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { ModuleType } from '#core/screens/ModuleType';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { PanelType } from '#core/screens/PanelType';
import { URLManager } from '#core/screens/URLManager';
import { copyThunderEventTable } from '#core/tables/t_copy_thunder_event';
import { GameProxy } from '#net/GameProxy';
import { record } from '#net/records';
import { SRoleShowInfo } from '#protocol/player';
import { TPlayerItem, TPlayerRole } from '#protocol/playerrows';
import type { SEmployInfo } from '#protocol/pvp';
import type { SThunderPoint } from '#protocol/thunder';
import { HeroConfig } from '#rules/heroes/HeroConfig';
import type { HeroItemData } from '#rules/heroes/HeroItemData';
import { ItemData } from '#rules/items/ItemData';
import type {
  ThunderHerosWindow as HerosFields,
  ThunderHireWindow as HireFields,
  ThunderHireHeroItem as HireItemFields,
  ThunderPropWindow as PropFields,
  ThunderRestoreWindow as RestoreFields,
} from '#ui/fields/Thunder';
import { type GList, ListAnimation } from '#ui/parts/GList';
import { ListRenderer } from '#ui/parts/ListRenderer';
import { ViewManager } from '#ui/ViewManager';
import { ask } from '#ui/views/ask';
import { Animate } from '#ui/views/BaseGUIView';
import { BaseWindow } from '#ui/views/BaseWindow';
import { openHelp } from '#ui/views/help';
import { keyOfHero } from '../ThunderCache';

/**
 * Turns a hired hero's data into the records that the common hero window takes. The attributes go
 * in as JSON text, and each equipped id becomes a single item.
 */
function showHired({ heroId, level, stage, star, combat, totalAttr, equips, skills, talent }: SEmployInfo): void {
  const info = record(TPlayerRole, { heroId, level, stage, star, combat, totalAttrs: JSON.stringify(totalAttr) });
  const equipItems = Object.values(equips).map((itemId) => record(TPlayerItem, { itemId, itemNum: 1 }));
  const shown = record(SRoleShowInfo, { info, equipItems, skills, talents: talent });
  ViewManager.showView(ModuleType.Common, PanelType.PlayerHeroWindow, shown);
}
function showHero(hero: HeroItemData): void {
  // A hired hero is looked up by its key and the answer shown by showHired. For an own hero
  // nothing happens while the player's entityId is missing.
  if (hero.isEmploy) GameProxy.thunder.queryEmploy(keyOfHero(hero), showHired);
  else if (Cache.role.entityId) Dispatcher.raise(LocalEventName.CommonViewHero, Cache.role.entityId, hero.roleId);
}
function showCrew(list: GList): void {
  // Set before the data, so the cells are drawn with their life bars from the start.
  list.extData = { isShowBar: true };
  list.data = Cache.thunder.crew;
}

export class ThunderHireHeroItem extends ListRenderer<SEmployInfo, HireItemFields> {
  override initOptUI(): void {
    const { btn_view, checkBox } = this.view;
    // Relies on setData having run, as showHired takes its argument apart at once.
    btn_view.onClick(this, () => showHired(this.getData()!));
    // The list changes the selection of the item; the check box merely follows it.
    this.on('changed', this, () => {
      checkBox.selected = this.selected;
    });
  }
  override setData(offer: SEmployInfo): void {
    super.setData(offer);
    const { heroItem, txt_name, txt_fight } = this.view;
    const { heroId, level, star, stage, combat } = offer;
    heroItem.setData(record(TPlayerRole, { heroId, level, star, stage }));
    txt_name.text = HeroConfig.getById(heroId)?.name ?? '';
    txt_fight.text = String(combat);
  }
}

/** Hires heroes for the run. */
export class ThunderHireWindow extends BaseWindow<HireFields> {
  private point!: SThunderPoint;

  constructor() {
    super(PackNameEnum.Thunder, 'ThunderHireWindow');
  }
  override initOptUI(): void {
    const { btn_ok, list_hero } = this.view;
    btn_ok.onClick(this, () => {
      const offer = list_hero.selectedData as SEmployInfo | null;
      if (!offer) {
        notices.roll(Lang.get('请选择雇佣的英雄'));
        return;
      }
      // Raised first, so the map hides the other places of the row. The window then closes without
      // waiting for the answer to the hiring.
      Dispatcher.raise(LocalEventName.ThunderZhaItem, this.point);
      GameProxy.thunder.employ(this.point, offer.entityKey);
      this.close();
    });
  }
  override updateAll(place: SThunderPoint): void {
    this.point = place;
    this.view.c_ok.selectedPage = Cache.thunder.isCanSelect(place) ? 'yes' : 'no';
    // Emptied so that offers of an earlier place can't be chosen for this one while the new ones
    // are on their way.
    this.view.list_hero.data = null;
    GameProxy.thunder.getEmployInfo(place, (offers) => {
      // Strongest first. The sort works on the received array itself, and an answer after closing
      // is dropped.
      if (this.isShow) this.view.list_hero.data = offers.sort((a, b) => b.combat - a.combat);
    });
  }
}

/** A place that heals or revives heroes once. */
abstract class HealWindow extends BaseWindow<RestoreFields> {
  private point!: SThunderPoint;

  constructor(
    component: string,
    private readonly picture: string,
    private readonly words: string,
    /** The question when no hero needs it. */
    private readonly question: string,
  ) {
    super(PackNameEnum.Thunder, component);
  }
  override initOptUI(): void {
    this.view.loader_icon.url = URLManager.getImgUrl(this.picture, PackNameEnum.Thunder);
    this.view.btn_ok.onClick(this, () => {
      // Taken before closing: the question may be answered later, and the place must then still be
      // the one whose button was pressed.
      const place = this.point;
      const use = (): void => this.use(place);
      this.close();
      // One hero who gains from it is enough to go ahead. The question comes up when nobody does,
      // and also for an empty crew.
      if (Cache.thunder.crew.some((hero) => this.helps(hero))) use();
      else ask(Lang.get(this.question), use);
    });
  }
  /**
   * Tells whether this hero would gain from the place. Together with use it is all that the
   * subclasses add besides their texts and picture.
   */
  protected abstract helps(hero: HeroItemData): boolean;
  protected abstract use(place: SThunderPoint): void;

  override updateAll(place: SThunderPoint): void {
    this.point = place;
    const { c_ok, txt_desc, list_hero } = this.view;
    c_ok.selectedPage = Cache.thunder.isCanSelect(place) ? 'yes' : 'no';
    // The table holds hundredths of a percent: 3000 is shown as 30%. A place without a row shows
    // 0%.
    txt_desc.text = Lang.get(this.words, (copyThunderEventTable.get(place.eventId)?.effect ?? 0) / 100);
    GameProxy.thunder.getHeroLife(() => this.isShow && showCrew(list_hero));
  }
}
export class ThunderRestoreWindow extends HealWindow {
  constructor() {
    super(
      'ThunderRestoreWindow',
      'type_3.png',
      "修整中心可使所有存活英雄恢复<font color='#2E6523'>{0}%</font>的生命值，中心仅可使用一次",
      '当前非阵亡英雄都满血，使用回复将不会有效，是否继续？',
    );
  }
  protected helps({ value, max }: HeroItemData): boolean {
    // Fallen heroes don't count here: 200 of 500 needs it, while 0 of 500 and 500 of 500 don't.
    return value > 0 && value < max;
  }
  protected use(place: SThunderPoint): void {
    GameProxy.thunder.spring(place);
  }
}
export class ThunderReviveWindow extends HealWindow {
  constructor() {
    super(
      'ThunderReviveWindow',
      'type_4.png',
      "可以随机复活一位已阵亡的英雄并回复<font color='#2E6523'>{0}%</font>的生命值，若当前无阵亡英雄则回复生命值最低的一位英雄<font color='#2E6523'>100%</font>的生命",
      '当前没有阵亡英雄且存活英雄均满血，使用复活将不会有效，是否继续？',
    );
  }
  protected helps({ value, max }: HeroItemData): boolean {
    // Unlike in the restore window, a fallen hero counts: 0 of 500 is enough to go on without the
    // question.
    return value < max;
  }
  protected use(place: SThunderPoint): void {
    GameProxy.thunder.recover(place);
  }
}

/** The heroes of the run with their remaining life. */
export class ThunderHerosWindow extends BaseWindow<HerosFields> {
  constructor() {
    super(PackNameEnum.Thunder, 'ThunderHerosWindow');
    this.animateType = Animate.FromLeft;
  }
  override initOptUI(): void {
    const { list_hero } = this.view;
    // The hero is read from the list at the press, so the handler needs setting up just once
    // although the crew is drawn again at each opening.
    list_hero.on('clickItem', this, () => showHero(list_hero.selectedData as HeroItemData));
  }
  override updateAll(): void {
    GameProxy.thunder.getHeroLife(() => this.isShow && showCrew(this.view.list_hero));
  }
}

/** Uses a potion for all heroes. */
export class ThunderPropWindow extends BaseWindow<PropFields> {
  constructor() {
    super(PackNameEnum.Thunder, 'ThunderPropWindow');
  }
  private get potion(): ItemData {
    // Built anew at each use from the configured id; icon, name and number owned all come from it.
    return new ItemData(ConstConfig.getValue('CopyThunder'));
  }
  override initOptUI(): void {
    const { btn_desc, btn_add, btn_cancel, btn_ok, list_heroesLifeBars: heroes, loader_icon } = this.view;
    loader_icon.url = URLManager.getIconUrl(this.potion.icon);
    btn_desc.onClick(this, () => openHelp(ModuleType.Thunder, PanelType.ThunderPropWindow));
    btn_add.onClick(this, () => Dispatcher.raise(LocalEventName.CommonItemGet, this.potion));
    btn_cancel.onClick(this, () => this.close());
    btn_ok.onClick(this, this.drink);
    heroes.on('clickItem', this, () => showHero(heroes.selectedData as HeroItemData));
  }
  private get owned(): number {
    return Cache.pack.itemPack.getItemCountById(this.potion.id);
  }
  override updateAll(): void {
    this.view.txt_num.text = String(this.owned);
    const { list_heroesLifeBars: heroes } = this.view;
    GameProxy.thunder.getHeroLife(() => {
      // The answer may come after the window was closed, and then nothing is drawn or animated.
      if (!this.isShow) return;
      showCrew(heroes);
      // The list is filled first, then moved to its top, so the animation starts with the first
      // heroes.
      heroes.scrollToView(0);
      heroes.animateType = ListAnimation.ScaleIn;
      heroes.doAnimateShow();
    });
  }
  private drink(): void {
    // The stock is checked first, so without a potion nobody's life matters. An empty crew counts
    // as needing nothing, because every is true for an empty list.
    if (!this.owned) notices.roll(Lang.get('暂时没有可用的道具'));
    else if (Cache.thunder.isAllComplete || Cache.thunder.crew.every(({ value, max }) => value === max))
      notices.roll(Lang.get('队伍中暂不需要使用此道具'));
    else
      GameProxy.thunder.propRecover(() => {
        // Message and closing wait for the server's answer; until then the window stays open.
        notices.roll(Lang.get('在{0}的帮助下，英雄们恢复了生命和能量', this.potion.name));
        this.close();
      });
  }
}
