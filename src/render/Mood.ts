import { Vector3 } from 'three/src/math/Vector3.js';
import { ClassUtils } from '#engine/world/ClassUtils';
import { Component } from '#engine/world/Component';
import { Scene3D } from '#engine/world/Scene3D';
import { Shader3D } from '#engine/world/Shader3D';
import type { ShaderData } from '#engine/world/ShaderData';
import { TO_SUN } from './shaders/shadow';

/** The light of a place. Colours as '#rrggbb', directions point towards the light. */
export interface Mood {
  /** Where the light falls, where it doesn't, and what comes from behind. */
  key: string;
  shade: string;
  rim: string;
  keyDirection?: readonly number[];
  rimDirection?: readonly number[];
  rimStrength?: number;
  fog?: string;
  /** Metres at which the air begins to hide things, and at which nothing else is left. */
  fogRange?: readonly number[];
}

const FOG = Shader3D.getDefineByName('FOG');
/** Figures in the interface and wherever nothing else is set. */
const STUDIO: Mood = {
  key: '#fff4e6',
  shade: '#7d80b8',
  rim: '#6ab8ff',
  rimStrength: 1.25,
};

/** Colour as it is shown on the screen. */
const shown = (hex: string): number[] => [1, 3, 5].map((at) => Number.parseInt(hex.slice(at, at + 2), 16) / 255);
/** The same as amount of light, the form to calculate with. */
const light = (hex: string, strength = 1): number[] =>
  shown(hex).map((c) => (c < 0.04045 ? c / 12.92 : ((c + 0.055) / 1.055) ** 2.4) * strength);

function apply(values: ShaderData, mood: Mood): void {
  const set = (name: string, value: readonly number[] | number): void =>
    values.set(Shader3D.propertyNameToID(name), value);
  const direction = (to: readonly number[]): number[] =>
    new Vector3()
      .fromArray([...to])
      .normalize()
      .toArray();
  set('u_SunDirection', direction(mood.keyDirection ?? TO_SUN));
  set('u_SunColor', light(mood.key, 1.12));
  set('u_ShadeColor', light(mood.shade));
  set('u_RimLightDirection', direction(mood.rimDirection ?? [0.8, 0.35, 0.45]));
  set('u_RimLightColor', light(mood.rim, mood.rimStrength ?? 1));
  if (!mood.fog) {
    values.removeDefine(FOG);
    return;
  }
  const [start, end] = (mood.fogRange ?? [17, 46]) as [number, number];
  values.addDefine(FOG);
  set('u_FogColor', shown(mood.fog));
  set('u_FogStart', start);
  set('u_FogRange', end - start);
}

export const setMood = (scene: Scene3D, mood: Mood): void => apply(scene._shaderValues, mood);
export const setUsualMood = (): void => apply(Scene3D.defaults, STUDIO);

/** Lets scene files say what light they stand in. */
export class SceneMood extends Component {
  override _parse(data: Mood): void {
    setMood(this.owner as Scene3D, data);
  }
}
ClassUtils.regClass('SceneMood', SceneMood);
