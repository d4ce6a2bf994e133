/** Where the heroes are heard: when met, in their stories, and on the home screen. And which scenes share their music. */
import { tables } from '../cast/rows';
import { MUSIC } from '../sound/places';

const motif = (hero: unknown): string => `audio/motif/${hero}.mp3`;

export const voices = (): [address: string, sound: string][] => [
  ...tables
    .of('t_hero_voice')
    .map((row): [string, string] => [`audio/herovoice/${row.sound}.mp3`, motif(row.voiceGroup)]),
  ...tables.of('t_hero_story').map((row): [string, string] => [`audio/herovoice/${row.voice}.mp3`, motif(row.heroId)]),
  ...tables
    .of('t_hero_helper')
    .flatMap(({ heroId, welcomeVoice, voices: more }) =>
      `${welcomeVoice}#${more}`
        .split('#')
        .map((name): [string, string] => [`audio/datingvioce/${name}.mp3`, motif(heroId)]),
    ),
  ...Object.values(MUSIC).flatMap(([first, ...others]) =>
    others.map((place): [string, string] => [`${place}.mp3`, `${first}.mp3`]),
  ),
];
