/*
 * Shows one piece of god equipment and lets the player change, take off, refine or decompose it.
 * setToolTipData stores the piece and its hero, sets the controllers from the source of the
 * request, then fills the attributes and the suit. The button handlers are registered once and
 * read the stored piece and role when pressed, so they act on the latest request.
 */
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { ModuleType } from '#core/screens/ModuleType';
import { PanelType } from '#core/screens/PanelType';
import { mechAttrTable } from '#core/tables/t_mech_attr';
import { mechSuitTable } from '#core/tables/t_mech_suit';
import { GameProxy } from '#net/GameProxy';
import type { TPlayerRole } from '#protocol/playerrows';
import { AttrUtil } from '#rules/heroes/AttrUtil';
import { HeroGodEquipUtil } from '#rules/heroes/HeroGodEquipUtil';
import { lineText, refinedLines, takenApart } from '#rules/heroes/mechPieces';
import { SkillInfo } from '#rules/heroes/SkillConfig';
import { ItemData } from '#rules/items/ItemData';
import type { ToolTipGodEquip as Fields } from '#ui/fields/Common';
import { ViewManager } from '#ui/ViewManager';
import { openHelp } from '#ui/views/help';

import { LayerManager } from '#ui/views/LayerManager';
import { askDecompose } from './askDecompose';
import { EGodEquipType } from './kindNames';
import { ToolTipBase } from './ToolTipBase';
import { type ToolTipData, ToolTipSouceEnum } from './ToolTipManager';

const { Role, None, Pic } = ToolTipSouceEnum;
const LIT = '#009900';
const PREVIEW = 208;

/**
 * Travels as extData. The slot is not read here, and the whole tuple may be absent.
 */
type Place = [role: TPlayerRole, slot: number, hasButtons: boolean, isWithHero: boolean];

/** About a piece of god equipment: what it gives, how it is refined, its suit, and what can be done with it. */
export class ToolTipGodEquip extends ToolTipBase<Fields> {
  private piece!: ItemData;

  constructor() {
    super('ToolTipGodEquip', LayerManager.UI_Popup);
  }
  override initOptUI(): void {
    super.initOptUI();
    const { btn_change, btn_undress, btn_refine, btn_compose, btn_pre, btn_desc, grp_pre } = this.view;
    this.closeAfter(btn_change, () => {
      if (this.role) this.openForPiece(PanelType.HeroGodEquipReplaceWindow);
      else ViewManager.showView(ModuleType.Player, PanelType.PlayerHero);
    });
    this.closeAfter(btn_refine, () => this.openForPiece(PanelType.HeroGodEquipRefineWindow));
    // Needs a request that carried a role; the slot is emptied by sending 0 for it.
    this.closeAfter(btn_undress, () => GameProxy.player.godEquipDress(this.role!.roleId, { [this.piece.subtype]: 0 }));
    this.closeAfter(btn_compose, () => this.decompose());
    btn_pre.onClick(this, () => {
      grp_pre.visible = !grp_pre.visible;
      // Showing or hiding the preview changes the height of the content, so the window is measured
      // and centred again.
      this.fit();
      this.center();
    });
    btn_desc.onClick(this, () => openHelp(ModuleType.Hero, PanelType.HeroGodEquip));
  }

  override setToolTipData({ data, extData, source = None }: ToolTipData): void {
    const piece = data as ItemData;
    // With no extData there is no role, the buttons count as wanted, and no hero counts for the
    // suit.
    const [role, , hasButtons = true, isWithHero = false] = (extData ?? []) as Partial<Place>;
    const { view } = this;
    const isShown = source === None || source === Pic;
    this.piece = piece;
    this.role = role;
    view.item.itemData = piece;
    view.loader_color.url = piece.getTipColorRes();
    view.txt_name.text = piece.name;
    view.txt_type.text = Lang.get(EGodEquipType[piece.subtype]);
    view.txt_fight.text = String(AttrUtil.getFight(piece.attributes));
    view.c_show.selectedIndex = isShown ? 1 : 0;
    view.c_undress.selectedIndex = source === Role ? 0 : 1;
    // Page 1 needs both hasButtons to be false and a source of None, Pic or Role; from Pack or
    // Cost it is page 0 whatever hasButtons says.
    view.c_button.selectedIndex = hasButtons || !(isShown || source === Role) ? 0 : 1;
    view.btn_change.title = Lang.get(source === Role ? '更换' : '穿戴');
    this.showAttributes(source === Pic);
    this.showSuit(source === Role || (isShown && isWithHero));
  }

  private showAttributes(isCatalogue: boolean): void {
    const { view, piece } = this;
    const { stage } = piece.getItemExtInfo();
    // A piece without a stage counts as 0, so it is unrefined.
    const isRefined = Number(stage ?? 0) >= 1;
    const cells = [view.cell_1, view.cell_2, view.cell_3];
    // The attribute lines of qualities 1 and 2 for the piece's star. The preview below lists only
    // those of quality 1 up to stage 1, and both from stage 2.
    const limits = [1, 2].map((quality) =>
      AttrUtil.parseByAttributes(mechAttrTable.where({ star: piece.itemLevel, quality })[0]?.attributes),
    );
    const refined = isRefined ? refinedLines(piece) : [];
    view.c_refine.selectedIndex = isCatalogue ? 2 : isRefined ? 0 : 1;
    view.grp_pre.visible = false;
    this.fill(view.list_pre, Number(stage ?? 0) > 1 ? limits.flat() : limits[0]!, PREVIEW);
    view.list_pre.scrollToView(0);
    cells[0]!.show(AttrUtil.parseByAttributes(piece.attributes)[0]);
    // The first cell holds the piece's own attribute, so refined lines start at the second. There
    // is room for two; further ones are dropped.
    refined.forEach((info, i) => {
      cells[i + 1]?.show(info, lineText(info));
    });
    // Clears the cells left over, since the window is reused and would still show the piece
    // before. One refined line leaves only the third cell to clear.
    for (const cell of cells.slice(refined.length + 1)) cell.show();
    // The third cell and the text share the place: exactly one of them is visible.
    view.cell_3.visible = isCatalogue || refined.length > 1;
    view.txt_show.visible = !view.cell_3.visible;
  }

  private showSuit(isWithHero: boolean): void {
    const { view, piece } = this;
    const { suit, itemLevel: star } = piece;
    const [row] = mechSuitTable.where({ star, suitType: suit });
    // heroes of other players can bear the number of an own one
    const isOwn = this.role?.playerId === Cache.role.playerInfo?.playerId;
    // The number 0 stands for no hero, so bonuses are looked up for a hero only when the request
    // wants it and the hero is the player's own.
    const roleId = isWithHero && isOwn ? this.role?.roleId : 0;
    const held = HeroGodEquipUtil.getSuitDatas(roleId ?? 0);
    // A held bonus also covers lower stars: one held up to star 5 in column 3 lights that column
    // for a piece of star 4, but not for star 6.
    const colorOf = (column: number): string =>
      held.some(([of, upTo, at]) => of === suit && at === column && star <= upTo) ? LIT : '';
    const bonuses = [view.item_1, view.item_2];
    const skill = new SkillInfo(row?.skill4 ?? 0);
    bonuses[0]!.itemData = [suit, star, 3];
    bonuses[1]!.itemData = [suit, star, 4];
    bonuses[0]!.setColor(colorOf(3));
    bonuses[1]!.setColor(colorOf(4));
    view.skillItem.skillInfo = skill;
    view.txt_desc_skill.text = skill.tSkill?.desc ?? '';
    view.txt_desc_suit.text = row?.text ?? '';
    // The heading takes the first three characters of the row's text as the suit's name, so the
    // text has to begin with it.
    view.txt_suit.text = row ? row.text.slice(0, 3) + Lang.get('套装(高星机甲能激活低星机甲效果)') : '';
  }

  private openForPiece(panel: PanelType): void {
    const { role, piece } = this;
    ViewManager.showView(ModuleType.Hero, panel, { role, type: piece.subtype, itemData: piece });
  }
  private decompose(): void {
    const { uid, id } = this.piece;
    // The result counts the refinements spent as well as the piece itself; a missing count is
    // taken as 0. The request goes out only through the callback given to askDecompose.
    const yields = takenApart([{ id, refines: Number(this.piece.getItemExtInfo().totalRefineCount ?? 0) }]);
    const items = yields.map((each) => new ItemData(each.id, each.count));
    askDecompose(Lang.get('分解此机甲可获得'), items, () => GameProxy.player.godEquipCompose([uid]));
  }
}
