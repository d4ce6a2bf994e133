import { environment } from '#core/run/environment';
import { SoundManager } from '#engine/stage/SoundManager';
import { LocalStorageUtil } from './LocalStorageUtil';

/** Which folder a voice lies in. */
export type VoiceFolder = 'herovoice' | 'story' | 'datingvioce' | 'ui';

const MUSIC = 'assets/audioBg';
/** Where the device keeps what is muted. */
const MUTED = { music: '_mutedMusic', sound: '_mutedSound' };
const addressOf = (folder: string, name: string): string =>
  `${AudioManager.basePath}/${folder}/${name}${AudioManager.ext}`;

/** Plays all sounds: short ones, voices, and one background music at a time. */
export class AudioManager {
  private static readonly voices = new Set<string>();
  private static silentVoices = false;
  private static current = '';

  static get basePath(): string {
    return environment.sounds.folder;
  }
  static get ext(): string {
    return environment.sounds.format;
  }

  static playUISound(name: string): void {
    SoundManager.playSound(addressOf('ui', name));
  }
  static playVoice(name: string): void {
    AudioManager.speak(addressOf('voice', name));
  }
  static playVoice2(name: string, folder: VoiceFolder = 'herovoice'): void {
    AudioManager.speak(addressOf(folder, name));
  }
  private static speak(url: string): void {
    if (AudioManager.silentVoices) return;
    AudioManager.voices.add(url);
    SoundManager.playSound(url);
  }
  static stopSound(name: string, folder: VoiceFolder = 'herovoice'): void {
    SoundManager.stopSound(addressOf(folder, name));
  }

  static playSceneMusic(name: string): void {
    AudioManager.playMusic('scene', name);
  }
  static playUIMusic(name: string): void {
    AudioManager.playMusic('ui', name);
  }
  /** Stops the music, or only the one of this name. */
  static stopMusic(name = AudioManager.current): void {
    if (!name || name !== AudioManager.current) return;
    AudioManager.current = '';
    SoundManager.stopMusic();
  }
  /** Asking for the music that is playing doesn't start it anew. */
  private static playMusic(folder: string, name: string): void {
    if (name === AudioManager.current) return;
    AudioManager.current = name;
    SoundManager.playMusic(`${MUSIC}/${folder}/${name}.mp3`);
  }

  static get isPlaying(): boolean {
    return !!AudioManager.current;
  }
  static get isPlayingDating(): boolean {
    return AudioManager.current.includes('dating');
  }
  static setMusicVolume(volume: number): void {
    SoundManager.musicVolume = volume;
  }
  static setSoundVolume(volume: number): void {
    SoundManager.soundVolume = volume;
  }
  static set musicMuted(muted: boolean) {
    SoundManager.musicMuted = muted;
    LocalStorageUtil.setItem(MUTED.music, String(muted));
  }
  static set soundMuted(muted: boolean) {
    SoundManager.soundMuted = muted;
    LocalStorageUtil.setItem(MUTED.sound, String(muted));
  }
  /** Mutes what was muted last on this device: the player's settings only come after he has signed in. */
  static recallMuted(): void {
    SoundManager.musicMuted = LocalStorageUtil.check(MUTED.music, 'true');
    SoundManager.soundMuted = LocalStorageUtil.check(MUTED.sound, 'true');
  }
  static set voiceMuted(muted: boolean) {
    AudioManager.silentVoices = muted;
    if (muted) for (const voice of AudioManager.voices) SoundManager.stopSound(voice);
  }
}
