/*
 * Carries the player's settings over to sound and graphics. A settings event runs apply, which
 * sets the mutes and the resolution; low quality then raises the same event as a low frame rate,
 * and saveFrames answers both. Settings are also saved when the page's visibility changes.
 */
import { Cache } from '#core/cache/Cache';
import { AudioManager } from '#core/device/AudioManager';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { Paramas } from '#core/run/Paramas';
import type { ModuleType } from '#core/screens/ModuleType';
import { ViewIndex } from '#core/screens/ViewIndex';
import { stage } from '#engine/stage/Stage';
import { Setting } from '#rules/player/SettingCache';
import { BaseController } from '#ui/controllers/BaseController';

/** The music is quieter than voices and sounds. */
const MUSIC_VOLUME = 0.6;

/** Applies the player's settings, from the moment they arrive after the login. */
export class SettingController extends BaseController {
  constructor(moduleType: ModuleType) {
    super(moduleType, ViewIndex.Two);
  }
  override addListenerOnInit(): void {
    Dispatcher.on(LocalEventName.SettingUpdate, this, this.apply);
    Dispatcher.on(LocalEventName.FpsIsLow, this, this.saveFrames);
    // a hidden page stands still, and may never come back
    stage.on('visibilitychange', this, () => Cache.setting.delaySave());
  }

  /**
   * Each setting is stored as on, while the audio manager wants to know what is muted, hence the
   * negations.
   */
  private apply(): void {
    const isOn = (setting: Setting): boolean => Cache.setting.getIsDone(setting);
    AudioManager.setMusicVolume(MUSIC_VOLUME);
    AudioManager.musicMuted = !isOn(Setting.Music);
    AudioManager.soundMuted = !isOn(Setting.Sound);
    AudioManager.voiceMuted = !isOn(Setting.Voice);
    Paramas.low3dRes = !isOn(Setting.HighQuality);
    if (Paramas.low3dRes) Dispatcher.event(LocalEventName.FpsIsLow);
  }
  /**
   * Changes only the running parameters and not the stored setting, so the next apply sets
   * low3dRes from the player's choice again.
   */
  private saveFrames(): void {
    Paramas.low3dRes = true;
    Paramas.bloom = false;
    Paramas.setParam('use3dData', true);
  }
}
