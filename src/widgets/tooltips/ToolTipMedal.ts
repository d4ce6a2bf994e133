/*
 * Fills the tip of a medal straight from its dress-show row: icon, name, condition, honour points
 * and description. All of it happens in one call of setToolTipData, and the class keeps no state
 * of its own.
 */
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { URLManager } from '#core/screens/URLManager';
import type { DressShowRow } from '#core/tables/t_dress_show';
import { Color } from '#core/values/Color';
import type { ToolTipMedal as Fields } from '#ui/fields/Common';
import { HtmlUtil } from '#ui/parts/HtmlUtil';
import { ToolTipBase } from './ToolTipBase';
import type { ToolTipData } from './ToolTipManager';

/**
 * The row is not asked for a colour, so medals share this one frame and icon background.
 */
const FRAME = 'color_2';

/** About a medal, and whether the player has it. */
export class ToolTipMedal extends ToolTipBase<Fields> {
  constructor() {
    super('ToolTipMedal');
  }
  override setToolTipData({ data }: ToolTipData): void {
    const medal = data as DressShowRow;
    const { view } = this;
    view.loader_color.url = URLManager.getTipColorUrl(FRAME);
    view.loader_icon_color.url = URLManager.getItemColorUrl(FRAME);
    view.loader_icon.url = URLManager.getDressIconUrl(medal.type, `${medal.icon}.png`);
    view.txt_name.text = medal.name;
    view.txt_time.text = '';
    view.txt_desc1.text = medal.condition;
    view.txt_desc2.text = Lang.get('荣誉点数：') + HtmlUtil.color(medal.honour, Color.Green);
    view.txt_desc3.text = medal.desc;
    // The optional call gives undefined while there is no playerZone, which selects page 0 just as
    // a plain false does.
    view.c_learn.selectedIndex = Cache.playerZone?.isCanDress(medal.id) ? 1 : 0;
  }
}
