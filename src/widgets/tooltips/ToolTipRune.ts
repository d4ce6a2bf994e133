import { Lang } from '#core/config/Lang';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { ModuleType } from '#core/screens/ModuleType';
import { PanelType } from '#core/screens/PanelType';
import { GameProxy } from '#net/GameProxy';
import type { TPlayerRole } from '#protocol/playerrows';
import { percentText } from '#rules/heroes/AttrInfo';
import { AttrUtil } from '#rules/heroes/AttrUtil';
import type { SkillInfo } from '#rules/heroes/SkillConfig';
import { BagKey } from '#rules/items/BagKey';
import type { ItemData } from '#rules/items/ItemData';
import { ItemUtil } from '#rules/items/ItemUtil';
import { RuneUtil } from '#rules/items/RuneUtil';
import type { ToolTipRuneSkillCell as CellFields, ToolTipRuneUI as Fields } from '#ui/fields/Common';
import { ListRenderer } from '#ui/parts/ListRenderer';
import { ViewManager } from '#ui/ViewManager';
import { askDecompose } from './askDecompose';
import { ToolTipBase2 } from './ToolTipBase';
import { type ToolTipData, ToolTipSouceEnum } from './ToolTipManager';

declare module '#core/events/Dispatcher' {
  interface Events {
    [LocalEventName.RuneNotiCompose]: [uid: number];
  }
}

/** Height of the window with rolled attributes, and without. */
const ROLLED = 717;
const PLAIN = 290;

/** One of the skills that a rune has rolled. */
export class ToolTipRuneSkillCell extends ListRenderer<SkillInfo, CellFields> {
  override setData(info: SkillInfo): void {
    super.setData(info);
    this.view.skillItem.skillInfo = info;
    this.view.nameTxt.text = info.tSkill?.name ?? '';
    this.view.descTxt.text = info.tSkill?.desc ?? '';
  }
}

/** About a rune: what it has rolled, and what can be done with it. */
export class ToolTipRune extends ToolTipBase2<Fields> {
  private rune!: ItemData;
  private pos = 0;
  private isWorn = false;
  /** Puts it on the hero for whom runes are being chosen. */
  private wear?: () => void;

  constructor() {
    super('ToolTipRuneUI');
  }
  override initOptUI(): void {
    super.initOptUI();
    const { recastBtn, decompoundBtn, dressBtn, compoundBtn } = this.view;
    this.closeAfter(recastBtn, () =>
      ViewManager.showView(ModuleType.Rune, PanelType.RuneRecast, [this.rune, this.role, this.pos]),
    );
    this.closeAfter(decompoundBtn, () => (this.isWorn ? this.undress() : this.decompose()));
    this.closeAfter(dressBtn, () => {
      if (this.wear) this.wear();
      else if (this.isWorn && this.role)
        ViewManager.showView(ModuleType.Rune, PanelType.RuneDress, [this.role, this.pos]);
      else ViewManager.showView(ModuleType.Player, PanelType.PlayerHero);
    });
    this.closeAfter(compoundBtn, () => ViewManager.showView(ModuleType.Forge, PanelType.ForgeRune));
  }

  override setToolTipData({ data, extData, source }: ToolTipData): void {
    const rune = data as ItemData;
    const { role, pos = 0, wear } = (extData ?? {}) as { role?: TPlayerRole; pos?: number; wear?: () => void };
    const { view } = this;
    Object.assign(this, { rune, role, pos, wear, isWorn: source === ToolTipSouceEnum.Role });
    this.showHeader(rune, Lang.get('方体'));
    // shops show what they sell, and other players what their heroes wear
    view.isOwned.selectedPage = this.isWorn || rune.bagType === BagKey.items ? 'yes' : 'no';
    // the highest can't be melted
    view.compoundBtn.visible = ItemUtil.isForgeRune(rune);
    view.dressBtn.title = Lang.get(this.isWorn ? '替换' : '穿戴');
    view.decompoundBtn.title = Lang.get(this.isWorn ? '卸下' : '分解');
    this.fill(view.skillList, RuneUtil.getRuneSkillInfoList(rune));
    const [first, second] = RuneUtil.getRuneAttriInfoList(rune);
    view.hasAttri.selectedPage = first ? 'yes' : 'no';
    // the first is a plain amount, the second a share
    view.attriTxt.text = [
      first && `${first.name}: ${first.value}`,
      second && `${second.name}: ${percentText(second.value)}`,
    ]
      .filter(Boolean)
      .join('  ');
    view.descTxt.text = rune.desc;
    view.txt_fight.text = String(AttrUtil.getFight(rune.attributes));
  }

  protected override fit(): void {
    const { skillList, hasAttri } = this.view;
    const isRolled = hasAttri.selectedPage === 'yes';
    skillList.visible ||= isRolled;
    super.fit();
    // the skills get what room the other parts leave
    if (isRolled) skillList.height += ROLLED - this.height;
    this.view.height = this.height = isRolled ? ROLLED : Math.max(PLAIN, this.height);
  }
  private undress(): void {
    if (this.role) GameProxy.player.equip(this.role.roleId, { [this.pos]: 0 });
  }
  private decompose(): void {
    // all that the server gives: the sale price would only be a part of it
    const { uid, decomposes } = this.rune;
    askDecompose(Lang.get('分解此方体可获得'), decomposes, () => {
      // the bag's page plays an effect before it sends the request
      Dispatcher.raise(LocalEventName.RuneNotiCompose, uid);
    });
  }
}
