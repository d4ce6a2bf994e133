import { TPlayer0 } from '#protocol/loginserver';

/** What the login server tells of a role, under names such as "player_id"; the rest of the record stays empty. */
const VALUES = [
  ...['playerId', 'username', 'type', 'name', 'sex', 'career', 'careerLevel', 'vipLevel', 'gameChannel', 'oldServer'],
  ...['level', 'exp', 'combat', 'maxCombat', 'entityShows', 'forbidLogin'],
];
const MOMENTS = ['levelDt', 'maxCombatDt', 'offlineDt', 'gameDt', 'forbidChat'];

/** Year, month, day, hour, minute and second of the device's own time. */
function getDateByFullTimeStr(text: string): number {
  const parts = text.split(/[-: ]/).map(Number);
  const [year, month, day, hour, minute, second] = parts as [number, number, number, number, number, number];
  if (parts.length !== 6 || parts.some(Number.isNaN)) return 0;
  return new Date(year, month - 1, day, hour, minute, second).getTime();
}

export function readRole(text: string): TPlayer0 {
  const told = JSON.parse(text) as Record<string, string | number | undefined>;
  const role = new TPlayer0();
  const fields = role as unknown as Record<string, string | number>;
  const given = (field: string) => told[field.replace(/[A-Z]/g, (sign) => `_${sign.toLowerCase()}`)];
  for (const field of VALUES) {
    const value = given(field);
    if (value) fields[field] = typeof fields[field] === 'number' ? Number(value) || 0 : String(value);
  }
  for (const field of MOMENTS) fields[field] = getDateByFullTimeStr(String(given(field) ?? ''));
  role.lastMaxCombat = Number(told.last_maxCombat) || 0;
  return role;
}
