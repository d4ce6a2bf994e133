/** Where the heroes are heard: when met, in their stories, and on the home screen. And which scenes share their music. */
import { tables } from '../cast/rows';
import { MUSIC } from '../sound/places';

/** Scenes that play the music of another one. */
const SCENES: [music: number, scenes: number[]][] = [
  [101, [201, 202, 205, 206, 301, 801, 1401, 2501]],
  [102, [501, 701, 901, 902, 903, 1901]],
  [103, [601, 1002, 1701, 2001, 2201, 2301, 2401]],
  [111, [113, 115, 116, 117, 120, 121, 122, 123, 125, 128, 130, 131, 132, 134, 136, 139, 141]],
  [112, [114, 118, 119, 124, 126, 127, 129, 133, 135, 137, 138, 140, 204, 1301, 1501, 1601]],
];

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
  ...SCENES.flatMap(([music, scenes]) =>
    scenes.map((id): [string, string] => [`audioBg/scene/${id}.mp3`, `audioBg/scene/${music}.mp3`]),
  ),
];
