import { buffTable } from '#core/tables/t_buff';
import { heroTable } from '#core/tables/t_hero';
import { skillTable } from '#core/tables/t_skill';
import { skillModelTable } from '#core/tables/t_skill_model';
import { Identity12 } from '#net/Identity';
import type { SFightAttribute } from '#protocol/cards';
import { SFightActionBuffUpdate, SFightBuff, type SMapFightEntity } from '#protocol/fight';
import type { Fight } from './fight';
import { type Moment, type Rule, rulesOf } from './fightRules';

/** Who takes part. */
export interface Recruit {
  heroId: number;
  attributes: Partial<SFightAttribute>;
  /** The basic attack, the active skills in the order of their use, then all that has rules: passive skills, buffs. */
  skills: number[];
  /** Place of the formation, 1 to 5. */
  place: number;
  /** Life left from an earlier battle. */
  life?: number;
  /** The same as a share, where fights give it more life than the page shows. */
  lifeShare?: number;
  /** Begins with most of its energy. */
  isFresh?: boolean;
  key?: Identity12;
  /** Second at which it joins, and how the client hears of it. */
  joins?: number;
  entity?: SMapFightEntity;
}

const FLIGHT_TIME = 300;
const MELEE = [1, 4];
/** Column and row of each place. The second force stands mirrored. */
export const CELLS = [
  [1, 1],
  [3, 1],
  [0, 0],
  [2, 0],
  [4, 0],
] as const;
export const LAST_ROW = 4;
export enum Buff {
  Undying = -1,
  Evasion = 1006,
  Shield = 1009,
  Immune = 1010,
  Taunt = 1011,
  Stealth = 1013,
  Slow = 1103,
  Stun = 1105,
  Silence = 1106,
  Sleep = 1107,
  Freeze = 1108,
  Poison = 1110,
  Bleed = 1111,
  Petrify = 1113,
  Charm = 1114,
}
const AMOUNTS = ['maxLife', 'attack', 'defence', 'attackSpeed'];
/** Attributes that rules change by percent. From "lifesteal" on they exist for skills alone. */
export const UNCHANGED: Record<string, number> = Object.fromEntries(
  `maxLife attack defence attackSpeed critDmg critRate critBreakRate ctrlRate ctrlBreakRate hitRate dodgeRate decDmgRate
  dmgInc dmgDec cuteRate beCuteRate wuliDmgDec mofaDmgDec wuliDmgInc mofaDmgInc wuliBeDmgInc mofaBeDmgInc phyleEffectInc
  phyleEffectDec
  lifesteal reflect pierce cooldown skillDmg dotDec poisonDec critDec critSpared steady controlTime controlLonger
  overheal doubleHeal spill curse`
    .split(/\s+/)
    .map((name) => [name, 0]),
);

export interface Skill {
  id: number;
  rules: readonly Rule[];
  cooldown: number;
  hurtTime: number;
  /** When its further blows land, after the first. */
  laterHits: number[];
  ready: number;
  /** Corrects the time of the next use that the client was told. */
  due?: (time: number) => void;
}
/** Something that lasts for a time. */
export interface State {
  buffId: number;
  ends: number;
  from: Fighter;
  /** What a shield still takes, or what life gains or loses each time. */
  value: number;
  code: number;
  /** How to take back each change that it made. */
  layers: (() => void)[];
}

export interface Lasting {
  buffId: number;
  seconds: number;
  from: Fighter;
  value?: number;
  begin?: () => () => void;
}

export class Fighter {
  readonly race: number;
  readonly isMelee: boolean;
  readonly place: number;
  x = 0;
  y = 0;
  life: number;
  firstLife = 0;
  most: number;
  readonly attack: number;
  readonly defence: number;
  /** Changes of its attributes in percent. */
  readonly rates = { ...UNCHANGED };
  /** Rules whose change depends on the moment. */
  dependent: Rule[] = [];
  /** By buff, or by the rule that changes an attribute. */
  readonly states = new Map<number | Rule, State>();
  /** The basic attack first. */
  readonly skills: Skill[] = [];
  /** The rules of each skill by the event that starts them. */
  readonly answers: Partial<Record<Moment, Rule[][]>> = {};
  readonly used = new Map<Rule, number>();
  attacks = 0;
  casts = 0;
  /** How far its skills are charged at first, from 0 to 1. */
  charged = 0;
  falls = 0;
  isRising = false;
  /** Its turn has come, but something keeps it from acting. */
  isHeld = false;
  /** How many coming controls won't work on it. */
  wards = 0;
  /** The last target, and how often it was hit again. */
  last?: Fighter;
  repeats = 0;
  readonly tally = { dealt: 0, healed: 0, taken: 0 };

  constructor(
    private readonly fight: Fight,
    readonly side: 0 | 1,
    readonly recruit: Recruit,
    readonly key = recruit.key ?? new Identity12(side + 1, 1, 1, 1, recruit.place),
  ) {
    const { heroId, attributes, skills, place, life } = recruit;
    const hero = heroTable.get(heroId);
    this.race = hero?.phyle ?? 0;
    this.isMelee = MELEE.includes(hero?.career ?? 0);
    this.place = place;
    this.goHome();
    this.most = attributes.maxLife ?? 1;
    this.life = life ?? this.most;
    this.attack = attributes.attack ?? 0;
    this.defence = attributes.defence ?? 0;
    // most have only a few
    for (const name in attributes)
      if (name in UNCHANGED && !AMOUNTS.includes(name))
        this.rates[name] = Number(attributes[name as keyof SFightAttribute] ?? 0) / 100;
    for (const id of skills) {
      const rules = rulesOf(id);
      if (rules[0]?.on === 'cast') this.skills.push(skillOf(id, rules));
      else
        for (const on of new Set(rules.map((rule) => rule.on)))
          (this.answers[on] ??= []).push(rules.filter((rule) => rule.on === on));
    }
  }
  goHome(): void {
    const [x, y] = CELLS[this.place - 1] ?? CELLS[0];
    this.x = x;
    this.y = this.side ? LAST_ROW - y : y;
  }
  get losses(): [number | Rule, State][] {
    return [...this.states].filter(([, { buffId }]) => buffId > 0 && !buffTable.get(buffId)?.gain);
  }

  // ---- what changes it

  /** An attribute's change in percent at this moment; `other` is the opponent of the present blow. */
  rate(name: string, other?: Fighter): number {
    let sum = this.rates[name]!;
    for (const rule of this.dependent)
      if (rule.does === name && (!rule.when || rule.when(this.fight, this, other)) && this.fight.chance(rule.chance))
        sum += rule.value * (rule.per ? rule.per(this.fight, this, other) : 1);
    return sum;
  }
  strength(other?: Fighter): number {
    return this.attack * Math.max(0.1, 1 + this.rate('attack', other) / 100);
  }
  /** Changes an attribute; the answer takes it back. */
  change(rule: Rule): () => void {
    if (rule.when || rule.per || (rule.on === 'always' && rule.chance < 100)) {
      this.dependent = [...this.dependent, rule];
      return () => {
        this.dependent = this.dependent.filter((each) => each !== rule);
      };
    }
    this.rates[rule.does]! += rule.value;
    return () => {
      this.rates[rule.does]! -= rule.value;
    };
  }
  /** Something lasts on it. The same once more makes it longer or stronger. */
  keep(key: number | Rule, { buffId, seconds, from, value = 0, begin }: Lasting): void {
    const { fight, states } = this;
    const ends = Math.round(fight.clock + seconds * 1000);
    const known = states.get(key);
    const state = known ?? { buffId, ends, from, value, code: fight.nextCode(), layers: [] };
    if (known) {
      known.ends = Math.max(known.ends, ends);
      if (Math.abs(value) > Math.abs(known.value)) known.value = value;
    } else {
      states.set(key, state);
      if (seconds < Infinity) this.expire(key, state);
    }
    // a state without an end adds up instead of being renewed
    if (begin && (!known || seconds === Infinity)) state.layers.push(begin());
    if (buffId) this.tell(state);
  }
  private tell({ buffId, code, ends, layers }: State): void {
    this.fight.tell(SFightActionBuffUpdate, () => {
      const endTime = ends < Infinity ? ends : -1;
      const overlay = Math.max(1, layers.length);
      return { upserts: [Object.assign(new SFightBuff(), { key: this.key, code, buffId, endTime, overlay })] };
    });
  }
  private expire(key: number | Rule, state: State): void {
    this.fight.at(state.ends, () => {
      if (this.states.get(key) !== state) return;
      if (state.ends > this.fight.clock) this.expire(key, state);
      else this.drop(key);
    });
  }
  drop(key: number | Rule): void {
    const state = this.states.get(key);
    if (!state) return;
    this.states.delete(key);
    for (const undo of state.layers) undo();
    this.fight.release(this, state.ends);
    const { buffId, code } = state;
    if (buffId) this.fight.tell(SFightActionBuffUpdate, () => ({ removes: [{ first: this.key, second: code }] }));
  }
}

function skillOf(id: number, rules: readonly Rule[]): Skill {
  const row = skillTable.get(id)!;
  const look = skillModelTable.get(row.modelId);
  const hurtTime = row.hurtTime + (look?.flyEffect ? FLIGHT_TIME : 0);
  const laterHits = (look?.hitTimesList ?? []).map((time) => time - row.hurtTime);
  return { id, rules, cooldown: row.basicAttack ? 0 : row.cooldown, hurtTime, laterHits, ready: 0 };
}
