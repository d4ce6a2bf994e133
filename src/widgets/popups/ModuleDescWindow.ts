/*
 * Fills a help window with a title and text and sets its height anew on each showing, so that
 * nothing of an earlier height remains.
 */
import { Lang } from '#core/config/Lang';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import type { GTextField } from '#engine/interface/GTextField';
import type { ModuleDescWindow as Fields } from '#ui/fields/Common';
import { BaseWindow } from '#ui/views/BaseWindow';
import { LayerManager } from '#ui/views/LayerManager';

interface Description {
  title?: string;
  desc?: string;
  height?: number;
  isPopup?: boolean;
}

const USUAL = 600;

/** How a feature is played. */
export class ModuleDescWindow extends BaseWindow<Fields> {
  constructor() {
    super(PackNameEnum.Common, 'ModuleDescWindow', null, LayerManager.UI_Tips);
  }
  override updateAll({ title, desc, height, isPopup = true }: Description = {}): void {
    const { scollText } = this.view;
    this.title = title || Lang.get('玩法说明');
    this.isPopup = isPopup;
    const text = scollText.getChild<GTextField>('title');
    if (text && desc) text.text = desc;
    // After a showing with 300, one without a height goes back to 600.
    this.height = height ?? USUAL;
    this.view.height = this.height;
    // A long text read to its end before would otherwise open at the place where it was left.
    scollText.scrollPane?.scrollTop();
  }
}
