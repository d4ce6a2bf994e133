/** What a mission asks for: its kind, a number, a target. Kinds have fixed numbers. */
export interface MissionCondition {
  type: number;
  num: number;
  target: number;
}

/** "type#num#target&..." */
export function readConditions(text?: string): MissionCondition[] {
  return (text ?? '')
    .split('&')
    .filter(Boolean)
    .map((part) => {
      const [type = 0, num = 0, target = Number.NaN] = part.split('#').map(Number);
      return { type, num, target };
    });
}
