/*
 * Keeps a 3D figure of one hero on the home screen and lets it greet, move and speak. A change of
 * hero builds a new figure with its springs, plays the greeting and says the welcome line. A touch
 * and a timer of one minute both lead to a random line, and each line sets the timer again. The
 * events about heroes and dress stay connected while the screen is hidden; the press listener and
 * the speaking timer belong to the time between onShow and onHide.
 */
import { AnimatorBone } from '#anim/AnimatorBone';
import { Cache } from '#core/cache/Cache';
import { AudioManager } from '#core/device/AudioManager';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { URLManager } from '#core/screens/URLManager';
import { playeruiBonesEntries } from '#core/tables/c_playerui_bones';
import { heroTable } from '#core/tables/t_hero';
import { type HeroHelperRow, heroHelperTable } from '#core/tables/t_hero_helper';
import { MathUitl } from '#core/values/MathUitl';
import type { GComponent } from '#engine/interface/GComponent';
import { timer } from '#engine/stage/Timer';
import type { Scene3D } from '#engine/world/scene/Scene3D';
import { NetEventName } from '#net/NetEventName';
import { setMoodOfRace } from '#render/Mood';
import { host3d, type UI3DHost } from '#ui/hooks/host3d';

/** The companion speaks up when the player does nothing for so long. */
const LONELY = 60_000;
const VOICES = 'datingvioce';
/** Number of the greeting among the actions of figures. */
const GREET = 6;

/** Great moves are for the clip alone. */
const STILL = 2000;

interface Figure {
  scene: Scene3D;
  springs?: AnimatorBone;
  play(action: number, crossTime?: number): void;
}

/** The player's companion on the home screen: greets, answers a touch, and keeps the player company. */
export class HomeHero {
  private readonly host: UI3DHost;
  private figure?: Figure;
  private springs?: AnimatorBone;
  private row?: HeroHelperRow;
  private voice = '';
  private heroId = 0;

  constructor(
    private readonly place: GComponent,
    touch: GComponent,
  ) {
    this.host = host3d.create(place);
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
    // The hero of the player's own role goes before the one in the helper row; 0 means that
    // neither is known, and then the figure stays as it is.
    const heroId = Cache.player.getMaxFightRole()?.heroId ?? this.row?.heroId ?? 0;
    // This method runs at every show and on two events. Without this check, the same model would
    // be added again and the welcome spoken again.
    if (!heroId || heroId === this.heroId) return;
    this.heroId = heroId;
    const hero = heroTable.get(heroId);
    const model = hero?.model ?? '';
    this.figure = this.host.addModel3d(URLManager.getUIModel(model), this.place) as Figure;
    setMoodOfRace(this.figure.scene, hero?.phyle ?? 1);
    this.springs = springsOf(model);
    this.figure.springs = this.springs;
    this.hop();
    this.say(this.row?.welcomeVoice);
  }
  private speak(): void {
    const voices = this.row?.voices.split('#') ?? [];
    this.hop();
    this.say(voices[MathUitl.random(0, voices.length - 1)]);
    timer.once(LONELY, this, this.speak);
  }
  private say(voice = ''): void {
    // Remembered even when empty, so that calm stops the latest line and leaves the audio alone
    // when there was none.
    this.voice = voice;
    if (voice) AudioManager.playVoice2(voice, VOICES);
  }
  private hop(): void {
    this.figure?.play(GREET, 0.2);
    // Held in a local variable, so the timer switches on the same springs that were paused here,
    // even if update has put another figure in place within the 2000 milliseconds.
    const { springs } = this;
    if (!springs) return;
    springs.playing = false;
    timer.once(STILL, springs, () => void (springs.playing = true));
  }
  /** A press elsewhere: the companion falls silent and waits anew. */
  private calm(): void {
    if (this.voice) AudioManager.stopSound(this.voice, VOICES);
    timer.once(LONELY, this, this.speak);
  }
}

function springsOf(model: string): AnimatorBone | undefined {
  const entry = playeruiBonesEntries.get(model);
  if (!entry) return undefined;
  const springs = new AnimatorBone();
  // The table holds ten-thousandths: a damping of 2500 becomes 0.25.
  springs.SetupParticles(entry.bones, entry.damping / 10_000, entry.elasticity / 10_000);
  return springs;
}
