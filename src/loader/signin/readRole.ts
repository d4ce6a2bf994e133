/** A role as the login server describes it. */
export interface Role {
  playerId: number;
  name: string;
  level: number;
  vipLevel: number;
  combat: number;
  career: number;
  careerLevel: number;
  /** Moments in milliseconds; 0 where the server says nothing. */
  levelDt: number;
  gameDt: number;
}

/** Year, month, day, hour, minute and second of the device's own time. */
function readMoment(text?: string): number {
  const parts = (text ?? '').split(/[-: ]/).map(Number);
  const [year, month, day, hour, minute, second] = parts as [number, number, number, number, number, number];
  if (parts.length !== 6 || parts.some(Number.isNaN)) return 0;
  return new Date(year, month - 1, day, hour, minute, second).getTime();
}

export function readRole(text: string): Role {
  const told = JSON.parse(text) as Record<string, string | number | undefined>;
  const number = (key: string): number => Number(told[key] ?? 0) || 0;
  return {
    playerId: number('player_id'),
    name: String(told.name ?? ''),
    level: number('level'),
    vipLevel: number('vip_level'),
    combat: number('combat'),
    career: number('career'),
    careerLevel: number('career_level'),
    levelDt: readMoment(told.level_dt as string),
    gameDt: readMoment(told.game_dt as string),
  };
}
