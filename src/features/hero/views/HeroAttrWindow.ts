/*
 * Shows the attributes of one hero in two lists, basic and special, and below them the additions
 * that apply to all heroes. An own hero is read from the combat data in the cache, a foreign one
 * from the text in its row. Each addition row opens its own source and then tells the rest of the
 * program with a local event.
 */
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import type { SFightAttribute } from '#protocol/cards';
import type { TPlayerRole } from '#protocol/playerrows';
import { BASICS } from '#rules/heroes/AttrInfo';
import { AttrUtil } from '#rules/heroes/AttrUtil';
import { HeroConfig } from '#rules/heroes/HeroConfig';
import { type HeroAddition, heroAdditions } from '#rules/heroes/heroAdditions';
import type { HeroAdditionItem as AdditionFields, HeroAttrWindow as Fields } from '#ui/fields/Hero';
import { ListRenderer } from '#ui/parts/ListRenderer';
import { BaseWindow } from '#ui/views/BaseWindow';
import { AttrItem2 } from '#widgets/cells/attrRows';

/**
 * Adds nothing to its base; it gives the hero package a row class of its own to register.
 */
export class HeroAttrItem extends AttrItem2 {}

export class HeroAdditionItem extends ListRenderer<HeroAddition, AdditionFields> {
  override initOptUI(): void {
    this.view.btn_up.onClick(this, () => {
      // Reads the data at the press, so a reused row opens the addition it shows now.
      this.getData()!.open();
      Dispatcher.event(LocalEventName.HeroAdditionItem);
    });
  }
  override setData(addition: HeroAddition): void {
    super.setData(addition);
    if (!addition) return;
    this.view.txt_name.text = addition.name;
    this.view.txt_level.text = addition.level;
  }
}

/**
 * All attributes of a hero, with the sources that strengthen all heroes. For another player's hero the server sends a
 * text.
 */
export class HeroAttrWindow extends BaseWindow<Fields> {
  constructor() {
    super(PackNameEnum.Hero, 'HeroAttrWindow');
  }
  override updateAll({ role }: { role: TPlayerRole }): void {
    // heroes of two players may have the same number
    const isOwn = role.playerId === Cache.role.playerInfo?.playerId;
    this.role = isOwn ? role : undefined;
    const { list_attrBase, list_attrSpec } = this.view;
    if (isOwn) {
      const fight = Cache.role.roleCombatDataDict.get(role.roleId)?.fightAttr as SFightAttribute | undefined;
      list_attrBase.data = fight ? AttrUtil.fightAttrToAttrInfos(fight, BASICS) : [];
      // Drops the basics from the full list, which works only while they come first. With 4 basics
      // among 10 attributes, entries 5 to 10 remain.
      list_attrSpec.data = fight ? AttrUtil.fightAttrToAttrInfos(fight).slice(BASICS.length) : [];
    } else {
      // An empty text would make JSON.parse throw, so it is read as an empty object.
      const all = AttrUtil.parseByAttrDict(JSON.parse(role.totalAttrs || '{}'));
      list_attrBase.data = all.slice(0, BASICS.length);
      list_attrSpec.data = all.slice(BASICS.length);
    }
    this.view.txt_addition.text = Lang.get(isOwn ? '全体加成' : '我的全体加成');
    const { guild, brain, stele } = heroAdditions;
    // other players may have heroes who came with an update
    const sources = HeroConfig.getById(role.heroId) ? [guild, brain, stele] : [];
    // A source may be absent or give nothing for this hero; both cases add no row.
    const additions = sources.flatMap((addition) => addition?.(role.heroId) ?? []);
    this.view.list_addition.data = additions;
    // no heading above nothing
    if (!additions.length) this.view.c_part.selectedPage = 'other';
  }
  override onHide(): void {
    super.onHide();
    // updateAll only ever switches to the other page, so the first one has to be restored here.
    this.view.c_part.selectedPage = 'first';
  }
}
