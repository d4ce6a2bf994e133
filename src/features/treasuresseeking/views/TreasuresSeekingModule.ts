/*
 * Holds the two lottery pages as tabs and guards the way out while something moves. On opening it
 * raises isNeedEnterAnim, which the first page uses up for its slide, and hides the close button
 * for the same time. Later it follows isPlayAnim in the cache: a local event tells it to read the
 * flag again and to free or block the controls.
 */
import { Cache } from '#core/cache/Cache';
import { LocalEventName } from '#core/events/LocalEventName';
import { ModuleType } from '#core/screens/ModuleType';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { PanelType } from '#core/screens/PanelType';
import { URLManager } from '#core/screens/URLManager';
import { timer } from '#engine/stage/Timer';
import type { TreasuresSeekingModule as Fields } from '#ui/fields/TreasuresSeeking';
import { redDots } from '#ui/hooks/redDots';
import { BaseTabModule } from '#ui/views/BaseTabModule';
import { RedTip } from '#widgets/reddots/RedTip';
import { SLIDE, TreasuresSeekHight, TreasuresSeekLuck } from './TreasuresSeekLuck';

const DOTS: Partial<Record<PanelType, RedTip>> = {
  [PanelType.TresuresSeekLuck]: RedTip.TreasureSeekLuck,
  [PanelType.TresuresSeekHigh]: RedTip.TreasureSeekHeigh,
};

/** The two cube lotteries, with a tab for each. */
export class TreasuresSeekingModule extends BaseTabModule<Fields> {
  /**
   * Both tabs use the same layout; only the class behind it differs.
   */
  protected override className: BaseTabModule['className'] = {
    [PanelType.TresuresSeekLuck]: ['TreasuresSeekView', TreasuresSeekLuck],
    [PanelType.TresuresSeekHigh]: ['TreasuresSeekView', TreasuresSeekHight],
  };

  constructor() {
    super(ModuleType.TreasuresSeeking, PackNameEnum.TreasuresSeeking, 'TreasuresSeekingModule');
  }
  override getTabItemUrls(): string[] {
    return ['TabButtonItem3', 'TabButtonItem4'].map((name) => URLManager.getCommonRes(name));
  }
  override regComp(type: PanelType, button: Parameters<BaseTabModule['regComp']>[1]): void {
    // The lookup assumes an entry in DOTS for each tab, so a new tab needs one there as well.
    redDots.attach(DOTS[type]!, button, 220, -10);
  }
  override addListenerOnShow(): void {
    this.addAutoLocalEvent(LocalEventName.ChangeTreaAnimPlayState, this, this.lock);
  }
  /** While its first page slides in, the screen can't be closed. */
  override updateAll(): void {
    // The page reads and clears this flag in its own updateAll, so it must be set before that
    // runs.
    Cache.treasureSeek.isNeedEnterAnim = true;
    const { btn_close } = this.view;
    btn_close.visible = false;
    timer.once(SLIDE, btn_close, () => {
      btn_close.visible = true;
    });
  }
  /** Disables the tabs and the close button while prizes are moving. */
  private lock(): void {
    // The idle light doesn't set isPlayAnim, so it leaves the controls free.
    const isFree = !Cache.treasureSeek.isPlayAnim;
    this.view.list_tab.touchable = isFree;
    this.view.btn_close.touchable = isFree;
  }
}
