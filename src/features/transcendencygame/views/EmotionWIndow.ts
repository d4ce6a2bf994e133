/*
 * Shows one emoticon per player above the battle and closes itself after about two and a half
 * seconds. It is neither modal nor touchable, so the fight below stays usable.
 */
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { timer } from '#engine/stage/Timer';
import type { EmotionWIndow as Fields } from '#ui/fields/TranscendencyGame';
import { BaseWindow } from '#ui/views/BaseWindow';
import { LayerManager } from '#ui/views/LayerManager';
import { pictureOf } from '../TranscendencyGameCache';

const STAYS = 2501;

/** Shows the emoticons of both players over the battle. */
export class EmotionWIndow extends BaseWindow<Fields> {
  constructor() {
    super(PackNameEnum.TranscendencyGame, 'EmotionWIndow', null, LayerManager.UI_Copy);
    this.modal = false;
    // the round is announced in the middle
    this.isCenter = false;
    this.isAnimateShow = false;
  }
  override initOptUI(): void {
    this.touchable = false;
  }
  override updateAll(said?: { my: number; his: number }): void {
    // Without data there is nothing to draw, and no closing time is set.
    if (!said) return;
    this.view.loader_myEmoticon.url = pictureOf(String(said.my));
    this.view.loader_rivalEmoticon.url = pictureOf(String(said.his));
    // New emoticons restart the wait: a second pair at 2000 ms closes the window at 4501 ms, not
    // at 2501.
    timer.clear(this, this.close);
    timer.once(STAYS, this, this.close);
  }
}
