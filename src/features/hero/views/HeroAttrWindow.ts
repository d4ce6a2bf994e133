import { Cache } from '#core/cache/Cache';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import type { SFightAttribute } from '#protocol/cards';
import type { TPlayerRole } from '#protocol/playerrows';
import type { AttrInfo } from '#rules/heroes/AttrInfo';
import { AttrUtil } from '#rules/heroes/AttrUtil';
import type { HeroAttrWindow as Fields } from '#ui/fields/Hero';
import { BaseWindow } from '#ui/views/BaseWindow';
import { AttrItem2 } from '#widgets/cells/attrRows';

/** Attack, life, defence, speed. */
const BASE = [1, 0, 2, 3];

export class HeroAttrItem extends AttrItem2 {}

/** Every attribute of a hero; another player's come as a text. */
export class HeroAttrWindow extends BaseWindow<Fields> {
  constructor() {
    super(PackNameEnum.Hero, 'HeroAttrWindow');
  }
  override initOptUI(): void {
    const { list_attrSpec, list_addition, c_part } = this.view;
    // nothing adds to all heroes yet: the attributes have that room too
    c_part.selectedIndex = 1;
    list_attrSpec.height = list_addition.y + list_addition.height - list_attrSpec.y;
  }
  override updateAll({ role }: { role: TPlayerRole }): void {
    const fight = Cache.role.roleCombatDataDict.get(role.roleId)?.fightAttr as SFightAttribute | undefined;
    const all = fight
      ? AttrUtil.fightAttrToAttrInfos(fight)
      : AttrUtil.parseByAttrDict(JSON.parse(role.totalAttrs || '{}'));
    const isBase = ({ type }: AttrInfo): boolean => BASE.includes(type);
    this.view.list_attrBase.data = all.filter(isBase).sort((a, b) => BASE.indexOf(a.type) - BASE.indexOf(b.type));
    this.view.list_attrSpec.data = all.filter((info) => !isBase(info));
  }
}
