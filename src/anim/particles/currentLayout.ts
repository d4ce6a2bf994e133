import type { ParticleProps } from '#engine/world/effects/ParticleProps';
import type { NodeProps } from '#engine/world/scene/Sprite3D';

type Values = Record<string, unknown>;

/** The layout that sorts settings by what they belong to. Its angles are radians. */
export interface CurrentProps extends NodeProps {
  main: Values;
  renderer?: Values;
  emission?: Values;
  shape?: Values;
  velocityOverLifetime?: Values;
  colorOverLifetime?: Values;
  sizeOverLifetime?: Values;
  rotationOverLifetime?: Values;
  textureSheetAnimation?: Values;
}

/** Tells the newer layout by a group that the older one doesn't have. */
export const isCurrent = (props: ParticleProps | CurrentProps): props is CurrentProps => 'main' in props;

/** What is called otherwise in the older layout. */
const RENAMED: Readonly<Record<string, string>> = {
  mesh: 'meshPath',
  startLifeTimeGradient: 'startLifetimeGradient',
  startLifeTimeGradientMin: 'startLifetimeGradientMin',
  startLifeTimeGradientMax: 'startLifetimeGradientMax',
  _separateAxes: 'separateAxes',
  _type: 'type',
};
/** These groups are kept; others only sort values by kind. */
const PARTS = ['velocity', 'color', 'size', 'angularVelocity', 'frame', 'startFrame'];
const isGroup = (value: unknown): value is Values =>
  typeof value === 'object' && value !== null && !Array.isArray(value);

/** Brings a module's values together under the older names. */
function flat(module: Values): Values {
  const out: Values = {};
  for (const [name, value] of Object.entries(module)) {
    if (PARTS.includes(name)) out[name] = flat(value as Values);
    else if (isGroup(value) && !('rgbs' in value)) Object.assign(out, flat(value));
    else out[RENAMED[name] ?? name] = value;
  }
  return out;
}

export function inOlderNames({ main, renderer, ...rest }: CurrentProps): ParticleProps {
  const { material, ...look } = flat(renderer ?? {});
  const modules = Object.entries(rest).map(([name, value]) => [name, isGroup(value) ? flat(value) : value]);
  return {
    ...Object.fromEntries(modules),
    ...flat(main),
    ...look,
    ...(material ? { material: { path: material } } : {}),
  };
}
