import { Cache } from '#core/cache/Cache';
import { AudioManager } from '#core/device/AudioManager';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { type HeroHelperRow, heroHelperTable } from '#core/tables/t_hero_helper';
import { MathUitl } from '#core/values/MathUitl';
import type { GComponent } from '#engine/interface/GComponent';
import type { GObject } from '#engine/interface/GObject';
import { timer } from '#engine/stage/Timer';
import { Tween } from '#engine/stage/Tween';
import { NetEventName } from '#net/NetEventName';
import { FuiUtil } from '#ui/FuiUtil';
import { PackNameEnum } from '#ui/PackNameEnum';
import type { HeroModel } from '#widgets/cells/HeroModel';

/** The companion speaks up when the player does nothing for so long. */
const LONELY = 60_000;
const VOICES = 'datingvioce';

/** The player's companion on the home screen: greets, answers a touch, and keeps the player company. */
export class HomeHero {
  private figure?: HeroModel;
  private row?: HeroHelperRow;
  private voice = '';
  private heroId = 0;

  constructor(
    private readonly place: GComponent,
    touch: GComponent,
  ) {
    touch.on('click', this, this.speak);
    Dispatcher.on(NetEventName.PlayerDressShowUpdate, this, this.update);
    Dispatcher.on(LocalEventName.PlayerHerosUpdated, this, this.update);
  }

  onShow(): void {
    Dispatcher.on(LocalEventName.GButtomClick, this, this.calm);
    this.calm();
    this.update();
  }
  onHide(): void {
    Dispatcher.off(LocalEventName.GButtomClick, this, this.calm);
    timer.clear(this, this.speak);
  }

  private update(): void {
    this.row = heroHelperTable.get(0);
    const heroId = Cache.player.getMaxFightRole()?.heroId ?? this.row?.heroId ?? 0;
    if (!heroId || heroId === this.heroId) return;
    this.heroId = heroId;
    this.figure ??= this.makeFigure();
    this.figure.heroId = heroId;
    this.hop();
    this.say(this.row?.welcomeVoice);
  }
  private makeFigure(): HeroModel {
    const figure = FuiUtil.createObject(PackNameEnum.Common, 'HeroModel') as HeroModel;
    figure.touchable = false;
    figure.setXY((this.place.width - figure.width) / 2, this.place.height - figure.height);
    return this.place.addChild(figure);
  }

  private speak(): void {
    const voices = this.row?.voices.split('#') ?? [];
    this.hop();
    this.say(voices[MathUitl.random(0, voices.length - 1)]);
    timer.once(LONELY, this, this.speak);
  }
  private say(voice = ''): void {
    this.voice = voice;
    if (voice) AudioManager.playVoice2(voice, VOICES);
  }
  private hop(): void {
    const { figure } = this;
    if (!figure) return;
    Tween.clearAll(figure);
    const y = this.place.height - figure.height;
    Tween.to<GObject>(figure, { y: y - 26 }, 140, 'quadOut', () => Tween.to<GObject>(figure, { y }, 220, 'bounceOut'));
  }
  /** A press elsewhere: the companion falls silent and waits anew. */
  private calm(): void {
    if (this.voice) AudioManager.stopSound(this.voice, VOICES);
    timer.once(LONELY, this, this.speak);
  }
}
