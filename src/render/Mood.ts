import { Vector3 } from 'three/src/math/Vector3.js';
import { ClassUtils } from '#engine/world/ClassUtils';
import { Shader3D } from '#engine/world/drawing/Shader3D';
import type { ShaderData } from '#engine/world/drawing/ShaderData';
import { Component } from '#engine/world/scene/Component';
import { Scene3D } from '#engine/world/scene/Scene3D';
import { TO_SUN } from './shaders/shadow';

/** The light of a place. Colours as '#rrggbb', directions point towards the light. */
export interface Mood {
  /** Light colour, shadow colour, and light from behind. */
  key: string;
  shade: string;
  rim: string;
  keyDirection?: readonly number[];
  rimDirection?: readonly number[];
  rimStrength?: number;
  fog?: string;
  /** Metres at which the fog begins, and at which it hides everything. */
  fogRange?: readonly number[];
}

const FOG = Shader3D.getDefineByName('FOG');
/** The light for heroes in the interface, by race; their pictures are painted in the same light. */
const STUDIO: readonly Mood[] = [
  { key: '#fff4e6', shade: '#7d80b8', rim: '#6ab8ff', rimStrength: 1.25 },
  { key: '#fbf0ff', shade: '#8474bc', rim: '#d68aff', rimStrength: 1.25 },
  { key: '#f4fbff', shade: '#6f88a8', rim: '#5affd8', rimStrength: 1.25 },
  { key: '#fff6dc', shade: '#a08aa0', rim: '#ffe27a', rimStrength: 1.25 },
  { key: '#fff0e4', shade: '#8a6a94', rim: '#ff7a4a', rimStrength: 1.25 },
];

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
export const setUsualMood = (): void => apply(Scene3D.defaults, STUDIO[0]!);
/** Races count from 1, as in the table of heroes. Without a scene nothing happens. */
export function setMoodOfRace(scene: Scene3D | null | undefined, race: number): void {
  if (scene) setMood(scene, STUDIO[race - 1] ?? STUDIO[0]!);
}

/** Lets scene files set the light of their scene. */
export class SceneMood extends Component {
  override _parse(data: Mood): void {
    setMood(this.owner as Scene3D, data);
  }
}
ClassUtils.regClass('SceneMood', SceneMood);
