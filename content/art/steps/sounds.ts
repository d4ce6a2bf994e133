/*
 * Synthesises effects, motifs of heroes and music, brings each to its level and encodes it.
 * Effects and motifs go through `keep`, which writes both an MP3 and an Ogg file; music is written
 * as MP3 only. Sounds are made one after another.
 */
import { heroes } from '../cast/cast';
import { heroRows } from '../cast/rows';
import { motif } from '../sound/motifs';
import { EFFECTS, INTERFACE, levelOf, MUSIC, MUSIC_LEVEL, VOICE_LEVEL } from '../sound/places';
import { SOUNDS, TUNES, tune } from '../sound/sounds';
import { levelled, loop, mp3, ogg, render } from '../sound/synth';
import type { Step } from './Step';
import { clear, save } from './save';

/** Clicks, blows and music under the names by which the game plays them. */
export const sounds: Step = {
  sources: ['sound', 'steps/sounds.ts'],
  // The motifs depend on these two values from outside the step's sources, so a new hero or a
  // changed race must alter the hash.
  facts: () => heroRows().map(({ id, icon }) => [id, heroes[icon].race]),
  async build(files) {
    clear(files, 'audio', 'audioOgg', 'audioBg');
    const keep = async (place: string, sound: ReturnType<typeof render>, bitrate: number): Promise<void> => {
      save(files, `audio/${place}.mp3`, await mp3(sound, false, bitrate));
      // for the native shell
      save(files, `audioOgg/${place}.ogg`, await ogg(sound));
    };
    // Levels are looked up by the sound's name, not by its place, so a sound used at several
    // places is equally loud at each.
    const effect = (place: string, name: string): Promise<void> =>
      keep(place, levelled(render(SOUNDS[name]), levelOf(name)), 64);
    for (const name of EFFECTS) await effect(`voice/${name}`, name);
    for (const [place, name] of Object.entries(INTERFACE)) await effect(`ui/${place}`, name);
    for (const { id, icon } of heroRows())
      await keep(`motif/${id}`, levelled(render(motif(id, heroes[icon].race)), VOICE_LEVEL), 48);
    for (const [name, [place]] of Object.entries(MUSIC)) {
      // The tune is rendered 2 longer than its length, and `loop` gets both: for a length of 60, a
      // sound of 62 and the 60 at which it is to repeat.
      const { sound, length } = tune(TUNES[name]);
      save(files, `${place}.mp3`, await mp3(levelled(loop(render(sound, length + 2), length), MUSIC_LEVEL), false, 48));
    }
  },
};
