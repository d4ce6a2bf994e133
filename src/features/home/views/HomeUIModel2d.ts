import type { AnimatorBone } from '#anim/AnimatorBone';
import { springsOf } from '#anim/springsOf';
import { Cache } from '#core/cache/Cache';
import { AudioManager } from '#core/device/AudioManager';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { URLManager } from '#core/screens/URLManager';
import { heroTable } from '#core/tables/t_hero';
import type { HeroHelperRow } from '#core/tables/t_hero_helper';
import { MathUitl } from '#core/values/MathUitl';
import type { GComponent } from '#engine/interface/GComponent';
import { type PointerEvent2D, SLIP } from '#engine/stage/Stage';
import { timer } from '#engine/stage/Timer';
import type { Scene3D } from '#engine/world/scene/Scene3D';
import { NetEventName } from '#net/NetEventName';
import { setMoodOfRace } from '#render/Mood';
import { lookIn } from '#rules/heroes/skins';
import { companion } from '#rules/player/companion';
import { host3d, type UI3DHost } from '#ui/hooks/host3d';

/** After so many milliseconds without a press the companion says something. */
const LONELY = 60_000;
const VOICES = 'datingvioce';
/** Numbers of the figure's animations. */
const IDLE = 0;
const GREET = 10;
const randomList = [11, 11, 13, 14];
/**
 * Milliseconds that a movement takes. During it the figure's springs are off, so that they don't disturb the animation.
 */
const MOVE = 2000;

interface Figure {
  scene: Scene3D;
  springs?: AnimatorBone;
  onLoaded?(): void;
  play(action: number, crossTime?: number): void;
}

/** The player's companion on the home screen: greets the player, reacts to presses, and speaks now and then. */
export class HomeUIModel2d {
  private readonly host: UI3DHost;
  private model?: Figure;
  private cfg?: HeroHelperRow;
  private curModelName = '';
  private voiceName = '';
  private isMoving = false;
  private downX = 0;

  constructor(
    private readonly place: GComponent,
    touch: GComponent,
  ) {
    this.host = host3d.create(place);
    touch.on('down', this, (event: PointerEvent2D) => {
      this.downX = event.stageX;
      // the 3D figure lies below the interface, so presses are passed on to it
      place.event('down', event);
    });
    touch.on('click', this, ({ stageX }: PointerEvent2D) => {
      // otherwise it has turned the figure
      if (!this.isMoving && Math.abs(stageX - this.downX) < SLIP) this.randomPlay();
    });
    Dispatcher.on(NetEventName.PlayerDressShowUpdate, this, this.updateModel);
    Dispatcher.on(LocalEventName.PlayerZoneChangeDressShowSuccess, this, this.updateModel);
  }

  onShow(): void {
    Dispatcher.on(LocalEventName.GButtomClick, this, this.onClickButtom);
    timer.once(LONELY, this, this.randomPlay);
    this.updateModel();
  }
  onHide(): void {
    Dispatcher.off(LocalEventName.GButtomClick, this, this.onClickButtom);
    timer.clear(this, this.randomPlay);
    // whoever leaves before it is there isn't greeted on another screen
    if (this.model) this.model.onLoaded = () => this.openPhysics();
  }

  private updateModel(): void {
    const row = companion();
    const hero = heroTable.get(row?.heroId ?? 0);
    const skin = Cache.player.skinOf(hero?.id ?? 0);
    const model = hero && skin ? lookIn(hero, skin).model : row?.model;
    if (!row || !model || model === this.curModelName) return;
    this.cfg = row;
    this.curModelName = model;
    this.model = this.host.addModel3d(URLManager.getUIModel(model), this.place) as Figure;
    setMoodOfRace(this.model.scene, hero?.phyle ?? 1);
    this.model.springs = springsOf(model);
    // a greeting before it is there would be heard, but not seen
    this.isMoving = true;
    timer.clear(this, this.openPhysics);
    this.model.onLoaded = () => this.move(GREET, row.welcomeVoice);
  }
  private randomPlay(): void {
    const voices = this.cfg?.voicesList ?? [];
    this.move(randomList[MathUitl.random(0, randomList.length - 1)]!, voices[MathUitl.random(0, voices.length - 1)]);
    timer.once(LONELY, this, this.randomPlay);
  }
  private move(action: number, voice = ''): void {
    this.isMoving = true;
    this.model?.play(action, 0.2);
    if (this.model?.springs) this.model.springs.playing = false;
    timer.once(MOVE, this, this.openPhysics);
    this.voiceName = voice;
    if (voice) AudioManager.playVoice2(voice, VOICES);
  }
  private openPhysics(): void {
    this.isMoving = false;
    this.model?.play(IDLE, 0.4);
    if (this.model?.springs) this.model.springs.playing = true;
  }
  /** After a press elsewhere the companion stops speaking, and the waiting time begins again. */
  private onClickButtom(): void {
    if (this.voiceName) AudioManager.stopSound(this.voiceName, VOICES);
    timer.once(LONELY, this, this.randomPlay);
  }
}
