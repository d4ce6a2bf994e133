/*
 * Tries out a clickable link, a growing text and a hero card in one window. The link's listener is
 * attached once, while the contents and the animation are set again on every update.
 */
import { Lang } from '#core/config/Lang';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { Tween } from '#engine/stage/Tween';
import { HeroUtil } from '#rules/heroes/HeroUtil';
import type { TestWindow as Fields } from '#ui/fields/Test';
import { BaseWindow } from '#ui/views/BaseWindow';

const HERO = 30503;
const SMALL = 0.7;
const GROWS = 1500;

/** Tries out text and pictures: a link, an animation, a card. */
export class TestWindow extends BaseWindow<Fields> {
  constructor() {
    super(PackNameEnum.Test, 'TestWindow');
  }
  override initOptUI(): void {
    this.view.txt_link.on('link', this, (target: string) => console.log(target));
  }
  override updateAll(): void {
    const { txt_link, txt_scaling, loader_heroCard } = this.view;
    txt_link.text = `${Lang.get('欢迎登上启明号，')}<a href='event:test'>${Lang.get('点击这里')}</a>`;
    txt_scaling.alpha = 1;
    txt_scaling.scale = SMALL;
    // Ends a growth still running from an earlier update; otherwise two tweens would set the same
    // scale. The new one then takes 1500 ms from 0.7 to 1.
    Tween.clearAll(txt_scaling);
    Tween.to<{ scale: number }>(txt_scaling, { scale: 1 }, GROWS, 'linear');
    loader_heroCard.url = HeroUtil.getCardUrl(HERO);
  }
}
