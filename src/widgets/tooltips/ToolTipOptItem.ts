import { Lang } from '#core/config/Lang';
import { ListRenderer } from '#ui/ListRenderer';
import { RedTipUtil } from '../reddots/RedTipUtil';

/** What can be done with a thing. */
export enum ToolTipOptEnum {
  Use,
  Sell,
  Dress,
  Undress,
  Replace,
  Composite,
  Source,
  Detail,
}
const NAMES = ['使用', '出售', '穿戴', '卸下', '更换', '合成', '来源', '详情'];

export class ToolTipOptItem extends ListRenderer<ToolTipOptEnum> {
  /** The hero could wear something better. */
  override setData(option: ToolTipOptEnum, _index?: number, _length?: number, showRed = false): void {
    super.setData(option);
    this.title = Lang.get(NAMES[option]);
    RedTipUtil.setCompRedTip(this, showRed && option === ToolTipOptEnum.Replace);
  }
}
