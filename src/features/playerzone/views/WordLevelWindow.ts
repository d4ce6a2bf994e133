/*
 * Shows one line with the world level taken from the role cache. The number and its unit are
 * coloured green, the label before them is not, and the text is built anew at each updateAll().
 */
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { Color } from '#core/values/Color';
import type { WordLevelWindow as Fields } from '#ui/fields/Fight';
import { HtmlUtil } from '#ui/parts/HtmlUtil';
import { BaseWindow } from '#ui/views/BaseWindow';

/** Shows the world level of the server. */
export class WordLevelWindow extends BaseWindow<Fields> {
  constructor() {
    super(PackNameEnum.Fight, 'WordLevelWindow');
  }
  override updateAll(): void {
    const level = HtmlUtil.addColor(Cache.role.worldLevel + Lang.get('级'), Color.Green);
    this.view.txt_level.text = Lang.get('当前世界等级：') + level;
  }
}
