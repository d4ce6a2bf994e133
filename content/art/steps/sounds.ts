import { heroes } from '../cast/cast';
import { heroRows } from '../cast/rows';
import { motif } from '../sound/motifs';
import { EFFECTS, INTERFACE, levelOf, MUSIC, MUSIC_LEVEL, VOICE_LEVEL } from '../sound/places';
import { SOUNDS, TUNES, tune } from '../sound/sounds';
import { levelled, loop, mp3, render } from '../sound/synth';
import type { Step } from './Step';
import { clear, save } from './save';

/** Clicks, blows and music under the names by which the game plays them. */
export const sounds: Step = {
  sources: ['sound', 'steps/sounds.ts'],
  facts: () => heroRows().map(({ id, icon }) => [id, heroes[icon].race]),
  async build(files) {
    clear(files, 'audio', 'audioBg');
    const effect = async (name: string): Promise<Uint8Array> =>
      mp3(levelled(render(SOUNDS[name]), levelOf(name)), false, 64);
    for (const name of EFFECTS) save(files, `audio/voice/${name}.mp3`, await effect(name));
    for (const [place, name] of Object.entries(INTERFACE)) save(files, `audio/ui/${place}.mp3`, await effect(name));
    for (const { id, icon } of heroRows()) {
      save(
        files,
        `audio/motif/${id}.mp3`,
        await mp3(levelled(render(motif(id, heroes[icon].race)), VOICE_LEVEL), false, 48),
      );
    }
    for (const [name, [place]] of Object.entries(MUSIC)) {
      const { sound, length } = tune(TUNES[name]);
      save(files, `${place}.mp3`, await mp3(levelled(loop(render(sound, length + 2), length), MUSIC_LEVEL), false, 48));
    }
  },
};
