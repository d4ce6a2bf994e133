import { AudioManager } from '#core/device/AudioManager';
import type { HeroRow } from '#core/tables/t_hero';
import { heroVoiceTable } from '#core/tables/t_hero_voice';

const INTRODUCTION = 1;

/** What a hero says on a screen: one line at a time, until the screen goes. */
export class HeroVoice {
  private line = '';

  say(line = ''): void {
    this.stopVoice();
    this.line = line;
    if (line) AudioManager.playVoice2(line);
  }
  /** Lets the hero introduce itself; returns the words. */
  updateVoice({ voiceGroup }: HeroRow): string {
    const [line] = heroVoiceTable.where({ voiceGroup, type: INTRODUCTION });
    this.say(line?.sound);
    return line?.text ?? '';
  }
  stopVoice(): void {
    if (this.line) AudioManager.stopSound(this.line);
    this.line = '';
  }
}
