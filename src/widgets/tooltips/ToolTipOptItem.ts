import { Lang } from '#core/config/Lang';
import type { ToolTipOptItem as Fields } from '#ui/fields/Common';
import { ListRenderer } from '#ui/parts/ListRenderer';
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
  /** Where a chat message is shared. */
  CrossChannel,
  WorldChannel,
  GuildChannel,
}
const { Use, Dress, Replace, Composite } = ToolTipOptEnum;
const NAMES = ['使用', '出售', '穿戴', '卸下', '更换', '合成', '来源', '详情', '跨服频道', '世界频道', '联盟频道'];
/** The main actions, highlighted. */
const FORWARD = [Use, Dress, Replace, Composite];

/** An action by its number, or with its own text. */
export class ToolTipOptItem extends ListRenderer<ToolTipOptEnum | string, Fields> {
  override isDeed = true;

  /** The dot tells that the hero could wear something better. */
  override setData(option: ToolTipOptEnum | string, _index?: number, _length?: number, showRed = false): void {
    super.setData(option);
    this.title = Lang.get(typeof option === 'string' ? option : NAMES[option]);
    this.view.c_look.selectedIndex = FORWARD.some((each) => each === option) ? 1 : 0;
    RedTipUtil.setCompRedTip(this, showRed && option === Replace);
  }
}
