/*
 * Shows the bonuses a line-up gets from the races of its heroes. The caller hands the window a
 * ready list of infos, which becomes the data of the outer list. Each outer row stands for one
 * race or for the fusion, and passes its own attrInfos on to an inner list, whose rows put the
 * condition and the values into one line of text. Whether a bonus is active is taken from the
 * infos, not worked out here.
 */
import { Lang } from '#core/config/Lang';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import type { HeroCampAttrRow } from '#core/tables/t_hero_camp_attr';
import { type FormationAttrInfo, type FormationPhyleAttrInfo, FUSION } from '#rules/formation/FormationPhyleAttrInfo';
import { PhyleName } from '#rules/heroes/names';
import type {
  FormationCampAttrItem as AttrFields,
  FormationRestraintWindow as Fields,
  FormationRestraintItem as ItemFields,
} from '#ui/fields/Formation';
import { ListRenderer } from '#ui/parts/ListRenderer';
import { BaseWindow } from '#ui/views/BaseWindow';

/** Column and name of each value, in hundredths of a percent. */
const VALUES = [
  ['attack', '攻击'],
  ['life', '生命'],
  ['controlRate', '控制率'],
  ['dodgeRate', '闪避率'],
  ['critRate', '暴击率'],
  ['damageReduction', '伤害减少'],
  ['damageIncrease', '伤害加成'],
] as const satisfies readonly (readonly [keyof HeroCampAttrRow, string])[];

export class FormationCampAttrItem extends ListRenderer<FormationAttrInfo, AttrFields> {
  override setData(info: FormationAttrInfo): void {
    super.setData(info);
    const { cfg, count, phyle, isActivate } = info;
    // Columns that are zero or empty are dropped, so a row lists just what it grants. A column of
    // 1500 prints as +15%, one of 250 as +2.5%.
    const values = VALUES.filter(([column]) => cfg[column]).map(
      ([column, name]) => `${Lang.get(name)}+${cfg[column] / 100}% `,
    );
    // The fusion asks for five different races, so it has a fixed sentence and uses neither count
    // nor a race name.
    const who =
      phyle === FUSION
        ? Lang.get('上阵5个不同种族的英雄')
        : Lang.get('上阵{0}个{1}的英雄', count, Lang.get(PhyleName[phyle]));
    this.view.txt_tip.text = `${who} ${values.join('')}`;
    this.view.c_activate.selectedIndex = isActivate ? 1 : 0;
  }
}

export class FormationRestraintItem extends ListRenderer<FormationPhyleAttrInfo, ItemFields> {
  override setData(info: FormationPhyleAttrInfo, index = 0, length = 0): void {
    super.setData(info);
    const { phyle, isActivate, attrInfos } = info;
    // The race number serves directly as page index, so the controller's pages must follow the
    // numbers of the races, FUSION included.
    this.view.c_phyle.selectedIndex = phyle;
    this.view.c_activate.selectedIndex = isActivate ? 1 : 0;
    this.view.txt_title.text = Lang.get(phyle === FUSION ? '融合之力' : `${PhyleName[phyle]}之力`);
    // The line separates rows, so the last row hides it: of three rows, 0 and 1 show it and 2
    // doesn't. With the default index and length it stays hidden.
    this.view.img_line.visible = index < length - 1;
    this.view.list_attr.data = attrInfos;
  }
}

/** The bonus for heroes of the same race, as it is and as it could be. */
export class FormationRestraintWindow extends BaseWindow<Fields> {
  constructor() {
    super(PackNameEnum.Formation, 'FormationRestraintWindow');
    this.isPopup = false;
  }
  override initOptUI(): void {
    this.loadBg('bg_star.png');
  }
  override updateAll(infos: readonly FormationPhyleAttrInfo[]): void {
    this.view.list_phyle_attr.data = infos;
  }
}
