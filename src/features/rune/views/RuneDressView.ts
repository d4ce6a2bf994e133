/*
 * Lets a hero choose a rune for one slot. RuneDressView builds a Wearing object from the role and
 * slot and hands it to the list as extData; the rows call its put from their own button or from a
 * tool-tip, and their skill links pass the role on to the skill tool-tip. Pack events only rebuild
 * the sorted list, while role and slot stay as they were at the opening.
 */
import { Cache } from '#core/cache/Cache';
import { ConstConfig } from '#core/config/ConstConfig';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { GameProxy } from '#net/GameProxy';
import { NetEventName } from '#net/NetEventName';
import type { TPlayerRole } from '#protocol/playerrows';
import { percentText } from '#rules/heroes/AttrInfo';
import { AttrUtil } from '#rules/heroes/AttrUtil';
import type { SkillInfo } from '#rules/heroes/SkillConfig';
import { ItemConfig } from '#rules/items/ItemConfig';
import type { ItemData } from '#rules/items/ItemData';
import { ItemType, RUNE } from '#rules/items/ItemType';
import { ItemUtil, ToolTipTypeEnum } from '#rules/items/ItemUtil';
import { RuneUtil } from '#rules/items/RuneUtil';
import { showSources } from '#rules/items/showSources';
import type {
  RuneDressCell as CellFields,
  RuneDressViewUI as Fields,
  RuneSkillLinkCell as LinkFields,
} from '#ui/fields/Rune';
import { ListRenderer } from '#ui/parts/ListRenderer';
import { BaseWindow } from '#ui/views/BaseWindow';
import { ToolTipManager } from '#widgets/tooltips/ToolTipManager';

/** A skill's name; a press shows its description. */
export class RuneSkillLinkCell extends ListRenderer<SkillInfo, LinkFields> {
  override initOptUI(): void {
    this.on('click', this, () => {
      // Read at the press from the list, which carries the hero for the tool-tip; the skill alone
      // doesn't know him.
      const extData = this.benloneList?.extData;
      ToolTipManager.show({ type: ToolTipTypeEnum.Skill, data: this.getData(), extData });
    });
  }
  override setData(skill: SkillInfo): void {
    super.setData(skill);
    this.view.nameTxt.setVar('name', skill.tSkill?.name ?? '');
  }
}

export class RuneDressCell extends ListRenderer<ItemData, CellFields> {
  override initOptUI(): void {
    this.view.dressBtn.onClick(this, () => this.wear(this.getData()!));
  }
  private wear(rune: ItemData): void {
    // The window knows role and slot, so the row hands over only its rune. This needs the list's
    // extData, which is there whenever the window was opened with a hero.
    (this.benloneList!.extData as Wearing).put(rune);
  }
  override setData(rune: ItemData): void {
    super.setData(rune);
    const { view } = this;
    view.baseItem.itemData = rune;
    // its tool-tip stays open while news move the rows
    view.baseItem.extData = { wear: () => this.wear(rune) };
    const [first, second] = RuneUtil.getRuneAttriInfoList(rune);
    // the first attribute is a number, the second a percentage
    view.attriTxt.text =
      (first ? `${first.name}: ${first.value}  ` : '') +
      (second ? `${second.name}: ${percentText(second.value)}  ` : '');
    // Optional here, unlike in wear, so that a row can be drawn without a hero. It is set before
    // the data because the links read it from their list.
    view.skillList.extData = (this.benloneList?.extData as Wearing | undefined)?.role;
    view.skillList.data = RuneUtil.getRuneSkillInfoList(rune);
  }
}
interface Wearing {
  role: TPlayerRole;
  put(rune: ItemData): void;
}

/** Chooses the rune that a hero wears. */
export class RuneDressView extends BaseWindow<Fields> {
  constructor() {
    super(PackNameEnum.Rune, 'RuneDressViewUI');
  }
  override initOptUI(): void {
    this.view.getBtn.onClick(this, () => {
      const color = ConstConfig.getValue2('RongLianRune');
      // Takes the first rune of the configured colour as the example whose sources are shown; if
      // there is none, the press does nothing.
      const rune = ItemConfig.getItemsByParam(ItemType.Equipment, RUNE, { color })[0];
      if (rune) showSources(rune.id);
    });
  }
  override addListenerOnShow(): void {
    this.addAutoNetEvent(NetEventName.PackItemsUpdate, this, this.showRunes);
  }
  override updateAll(who?: [TPlayerRole, number]): void {
    // a link may open it without a hero
    const [role, slot = 0] = who ?? [];
    this.role = role;
    const wearing: Wearing | undefined = role && {
      role,
      put: ({ uid }) => {
        // The request maps the slot to the uid of the rune, not to its item id, so that one
        // certain piece is worn: slot 5 gives { 5: uid }. The window closes without waiting for
        // the reply.
        GameProxy.player.equip(role.roleId, { [slot]: uid });
        this.close();
      },
    };
    // Has to come before showRunes, as the rows take the hero from it while they are drawn.
    this.view.runeList.extData = wearing;
    this.showRunes();
  }
  private showRunes(): void {
    const worth = ({ attributes }: ItemData): number => AttrUtil.getFight(attributes);
    // Without a hero nobody could wear a rune, so the list is left empty.
    const runes = this.role ? Cache.pack.itemPack.getItemsByFun(ItemUtil.isRune) : [];
    // Strongest first: with a worth of 300 and 500 the difference is positive, and the second
    // moves ahead.
    this.view.runeList.setVirtualData(runes.sort((a, b) => worth(b) - worth(a)));
  }
}
