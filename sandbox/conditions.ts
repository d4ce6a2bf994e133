import { Milliseconds } from '#core/time/units';

/**
 * What the sandbox pretends: its clock, the state of its servers, and faults. Who starts it sets the first values;
 * tests change them on the way with a POST of JSON to `/sandbox/conditions`.
 */
export interface Conditions {
  /** Milliseconds by which the sandbox's clock runs ahead of this machine's. */
  clockAhead: number;
  /** Makes draws and invented names repeatable. */
  seed: number;
  /** Level with which new players start. */
  level: number;
  /** New players have the opening of the story behind them and only miss a name. */
  settled: boolean;
  /** How the operator's server list answers. A full server takes no new roles. */
  serverList: 'open' | 'full' | 'maintenance' | 'empty' | 'unreachable';
  /** Real-name status that the operator reports: 0 unknown, 1 adult, 3 under 8, 4 under 16, 5 under 18. */
  realName: number;
  /** Every login ticket is refused. */
  refuseTickets: boolean;
  /** Milliseconds that each answer of the game server waits. */
  delay: number;
  /** Probability with which a frame is followed by a cut connection, or replaced by garbage. */
  cut: number;
  garbage: number;
  /** Battles are too short for players to win them. */
  lose: boolean;
  /** Whether accounts may use the commands of developers. */
  commands: boolean;
  /** Names of calls that are refused; of those that are done, but whose answer is lost with the line; of those whose
   * answer is the last that the line carries; and of those that are done, but never answered. */
  refuse: string[];
  loseAnswer: string[];
  closeAfter: string[];
  keepAnswer: string[];
  /** The world rests: neighbours do nothing, and no hour strikes. */
  still: boolean;
  /** Login and game server don't take connections. */
  down: boolean;
  /** They are there, but do nothing. What has come meanwhile is answered when they go on. */
  hangs: boolean;
}

export function usualConditions(): Conditions {
  return {
    clockAhead: 0,
    seed: 1,
    level: 1,
    settled: false,
    serverList: 'open',
    realName: 1,
    refuseTickets: false,
    delay: 0,
    cut: 0,
    garbage: 0,
    lose: false,
    commands: true,
    refuse: [],
    loseAnswer: [],
    closeAfter: [],
    keepAnswer: [],
    still: false,
    down: false,
    hangs: false,
  };
}

const FURTHEST = 50 * 365 * Milliseconds.day;

/** Takes over known names with values of the right kind; anything else is an error. */
export function change(conditions: Conditions, wishes: Record<string, unknown>): void {
  const usual = usualConditions() as unknown as Record<string, unknown>;
  for (const [name, value] of Object.entries(wishes)) {
    if (typeof usual[name] !== typeof value || Array.isArray(usual[name]) !== Array.isArray(value)) {
      throw new Error(`no condition ${name} of this kind`);
    }
    // time never runs back
    if (name === 'clockAhead' && !((value as number) < FURTHEST)) throw new Error('nobody lives so long');
    (conditions as unknown as Record<string, unknown>)[name] = value;
  }
}
