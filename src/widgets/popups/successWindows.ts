import { Lang } from '#core/config/Lang';
import type { AttrInfo } from '#rules/heroes/AttrInfo';
import { BaseWindow } from '#ui/BaseWindow';
import type { UpgradeSucceedWindow as Fields, UpgradeSucceedItem as ItemFields } from '#ui/fields/AdvanceSucceed';
import { ListRenderer } from '#ui/ListRenderer';
import { PackNameEnum } from '#ui/PackNameEnum';

export class UpgradeSucceedItem extends ListRenderer<AttrInfo, ItemFields> {
  override setData(info: AttrInfo): void {
    super.setData(info);
    this.view.txt_name.text = info.name;
    this.view.txt_value.text = String(info.value);
    this.view.txt_valueNext.text = String(info.nextValue);
  }
}

interface Upgrade {
  name: string;
  currLv: number;
  nextLv: number;
  attrList: AttrInfo[];
}

/** Old level, new level, and what it brought. */
export class UpgradeSucceedWindow extends BaseWindow<Fields> {
  constructor() {
    super(PackNameEnum.AdvanceSucceed, 'UpgradeSucceedWindow');
  }
  override updateAll({ name, currLv, nextLv, attrList }: Upgrade): void {
    const { view } = this;
    view.txt_name.text = name;
    view.txt_currLv.text = Lang.get('{0}级', currLv);
    view.txt_nextLv.text = Lang.get('{0}级', nextLv);
    view.attrList.data = attrList;
  }
}
