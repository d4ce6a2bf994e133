import { Identity12 } from '#net/Identity';
import { Point } from '#net/Point';
import * as wire from '#protocol/fight';
import { Buff, Fighter, type Recruit, type Skill, UNCHANGED } from './Fighter';
import { blowOf, Kind, unite } from './fightDamage';
import { type Moment, type Rule, rulesOf } from './fightRules';
import { first, isFront, leadOf, otherSide, ownSide, rows, share, targetsOf } from './fightTargets';

export interface Force {
  fighters: Recruit[];
  ship?: { skillId: number; damage: number; key?: Identity12 };
  /** Skills of the robots in casting order. */
  robots?: { skills: number[]; key?: Identity12; level?: number; stage?: number };
}
export interface Terms {
  seed: number;
  forces: readonly [Force, Force];
  /** Time limit. */
  seconds: number;
  /** When time is over the side with more life wins, else the second one. */
  byLife?: boolean;
  /** Write the actions for the client. */
  told?: boolean;
}
export interface Result {
  winner: 0 | 1;
  clock: number;
  /** By force, in the order of its fighters: life that is left, what they dealt, healed and suffered. */
  tallies: (Fighter['tally'] & { life: number })[][];
  actions: wire.SFightAction[];
}

const ROW_TIME = 260;
const ATTACK_TIME = 1500;
const FIRST_TURN = 600;
const RISE_TIME = 1500;
/** How far skills are charged at first, and what a blow adds for both, as parts of the cooldown. */
const ENERGY = { least: 0.15, span: 0.6, given: 0.02, taken: 0.01 };
const FRESH = { least: 0.75, span: 0.25 };
/** Healing waits until somebody has less life. */
const WORTH_HEALING = 0.9;
/** Shield made of healing that was too much. */
const SPARE_SHIELD = 8;
const HOLDS = [Buff.Stun, Buff.Sleep, Buff.Freeze, Buff.Petrify];
const CONTROLS: number[] = [...HOLDS, Buff.Silence, Buff.Charm, Buff.Taunt];
const isHeld = ({ states }: Fighter): boolean => HOLDS.some((buffId) => states.has(buffId));

interface Cast {
  targets: Fighter[];
  /** The rule for which they were chosen. */
  lead?: Rule;
  skill?: Skill;
  attackId: number;
}

/**
 * One battle from its first second to its last. All chance comes from the seed: the same terms give the same battle.
 */
export class Fight {
  clock = 0;
  readonly forces: Fighter[][];
  readonly all: Fighter[];
  /** The living fighters of each side. */
  readonly living: Fighter[][] = [[], []];
  /** How many of the fallen will stand up again. */
  private readonly rising = [0, 0];
  /** What is still to happen, latest first. */
  private readonly coming: { time: number; lot: number; run: () => void }[] = [];
  private readonly covers: { by: Fighter; rule: Rule }[] = [];
  private readonly actions: wire.SFightAction[] = [];
  private codes = 0;
  /** How deep answers to answers have gone; at some depth they stop. */
  private depth = 0;
  private random: number;

  /** What a rule does, by its word. Words that aren't here name attributes, which change. */
  readonly effects: Record<string, (one: Fighter, to: Fighter, rule: Rule, cast: Cast) => void> = {
    hurt: (one, to, { value, hits }, { attackId, skill }) => {
      this.strike(one, to, value, attackId, skill);
      // each further blow lands by itself, so that life is right at any moment
      for (const time of (skill?.laterHits ?? []).slice(0, hits - 1))
        this.at(this.clock + time, () => this.strike(one, to, value, 0, skill));
    },
    lose: (one, to, rule, { attackId }) => void this.lose(to, this.amount(one, to, rule), Kind.True, one, attackId),
    heal: (one, to, rule, { attackId }) => this.heal(to, this.amount(one, to, rule), one, attackId),
    save: (one, to, { value }) => this.heal(to, (to.most * value) / 100, one, 0),
    revive: (_, to, { value, wait }) => this.revive(to, value, wait),
    shield: (one, to, rule) => {
      const { buffId, seconds } = rule;
      to.keep(Buff.Shield, { buffId, seconds, from: one, value: this.amount(one, to, rule) });
    },
    undying: (one, to, { seconds }) => to.keep(Buff.Undying, { buffId: 0, seconds, from: one }),
    state: (one, to, rule) => this.control(one, to, rule),
    // what waking up costs
    waking: (one, to, rule) => {
      const sleep = to.states.get(Buff.Sleep);
      if (!sleep) return;
      const [undo] = sleep.layers;
      sleep.layers[0] = () => {
        undo?.();
        this.at(this.clock, () => this.lose(to, this.amount(one, to, rule), Kind.True, one, 0));
      };
    },
    clear: (_, to, { buffId, value }) => {
      const losses = buffId ? [...to.states].filter(([, state]) => state.buffId === buffId) : to.losses;
      for (const [key] of losses.slice(0, value || losses.length)) to.drop(key);
    },
    ward: (_, to, { value }) => void (to.wards += value),
    energy: (_, to, { value }) => this.charge(to, value / 100),
    again: (_, __, ___, { skill }) => void (skill!.ready = this.clock),
    pull: (one, to) => {
      this.walk(to, one);
      // he lands where the front row fights: of those who are as near he is hit first
      this.living[to.side] = [to, ...this.living[to.side]!.filter((mate) => mate !== to)];
    },
  };

  constructor(readonly terms: Terms) {
    this.random = terms.seed;
    this.forces = terms.forces.map(({ fighters }, side) =>
      fighters.map((one) => new Fighter(this, side as 0 | 1, one)),
    );
    this.all = this.forces.flat();
  }

  run(): Result {
    const { seconds, byLife } = this.terms;
    for (const one of this.all) {
      const { joins } = one.recruit;
      if (joins) this.at(joins * 1000, () => this.join(one));
      else if (one.life) this.living[one.side]!.push(one);
    }
    for (const force of this.forces) unite(force);
    this.forces.forEach((force) => this.takeLots(force));
    for (const one of [...this.all, ...this.helpers()]) this.prepare(one);
    for (const one of this.all) {
      one.most = Math.round(one.most * (1 + one.rate('maxLife') / 100));
      const { lifeShare = 1, life = Math.ceil(one.most * lifeShare) } = one.recruit;
      one.life = one.firstLife = Math.min(life, one.most);
    }
    for (const one of this.living.flat()) {
      this.raise('start', one);
      this.next(one, FIRST_TURN * (0.5 + this.draw()));
    }
    this.at(1000, () => this.pulse());
    const stands = (side: number): boolean => this.living[side]!.length + this.rising[side]! > 0;
    while (stands(0) && stands(1)) {
      const { time, run } = this.coming.pop()!;
      if (time > seconds * 1000) break;
      this.clock = time;
      run();
    }
    const [own = 0, foe = 0] = this.forces.map((force) => force.reduce((sum, one) => sum + share(one), 0));
    const isEven = stands(0) === stands(1);
    const isWon = !isEven ? stands(0) : stands(0) ? !!byLife && own > foe : this.chance(50);
    const winner = isWon ? 0 : 1;
    return {
      winner,
      clock: this.clock,
      tallies: this.forces.map((force) => force.map(({ tally, life }) => ({ ...tally, life }))),
      actions: this.actions.sort((a, b) => a.clock - b.clock),
    };
  }

  // ---- time and lots

  /** The next random number, from 0 to below 1. */
  draw(): number {
    this.random = (this.random + 0x6d2b79f5) | 0;
    let bits = Math.imul(this.random ^ (this.random >>> 15), 1 | this.random);
    bits = (bits + Math.imul(bits ^ (bits >>> 7), 61 | bits)) ^ bits;
    return ((bits ^ (bits >>> 14)) >>> 0) / 2 ** 32;
  }
  /** Attacks and buffs are told apart by number. */
  nextCode(): number {
    return ++this.codes;
  }
  chance(percent: number): boolean {
    return percent >= 100 || (percent > 0 && this.draw() * 100 < percent);
  }
  /** Plans something. Chance decides the order of what happens at the same moment. */
  at(time: number, run: () => void): void {
    const { coming } = this;
    const clock = Math.round(time);
    const lot = this.draw();
    let place = coming.length;
    while (place > 0 && (coming[place - 1]!.time - clock || coming[place - 1]!.lot - lot) < 0) place--;
    coming.splice(place, 0, { time: clock, lot, run });
  }
  private next(one: Fighter, delay: number): void {
    const { falls } = one;
    this.at(this.clock + delay, () => one.life && one.falls === falls && this.act(one));
  }
  private pulse(): void {
    const second = Math.round(this.clock / 1000);
    const [a = [], b = []] = this.draw() < 0.5 ? this.living : this.living.toReversed();
    for (const one of [...a, ...b]) {
      this.bear(one, false);
      for (const rules of one.answers.every ?? [])
        if (one.life && second % rules[0]!.nth === 0) this.apply(one, rules, { targets: [], attackId: 0 });
    }
    this.at(this.clock + 1000, () => this.pulse());
  }

  // ---- before the first blow

  /** Great skills come one after the other: all at once, they would cover the fight with their close-ups. */
  private takeLots(force: readonly Fighter[]): void {
    const waiting = [...force];
    for (let i = 0; waiting.length; i++) {
      const [one] = waiting.splice(Math.floor(this.draw() * waiting.length), 1);
      one!.charged = (i + this.draw()) / force.length;
    }
  }
  private prepare(one: Fighter): void {
    for (const rule of one.answers.always?.flat() ?? []) {
      if (rule.does === 'cover') this.covers.push({ by: one, rule });
      else for (const other of targetsOf(this, one, rule)) other.change(rule);
    }
    const { least, span } = one.recruit.isFresh ? FRESH : ENERGY;
    for (const skill of one.skills) {
      if (!skill.cooldown || !one.recruit.heroId) continue;
      skill.ready = skill.cooldown * (1 - least - one.charged * span);
      const pair = { first: skill.id, second: Math.round(skill.ready) };
      this.tell(wire.SFightActionUpdateSkills, () => ({ key: one.key, skills: [pair] }));
      skill.due = (time) => (pair.second = time);
    }
  }
  /** Ships and robots fight from outside, where nobody can hit them. */
  private helpers(): Fighter[] {
    return this.terms.forces.flatMap(({ fighters, ship, robots }, side) => {
      const attack = fighters.reduce((sum, { attributes }) => sum + (attributes.attack ?? 0), 0) / fighters.length;
      const helper = (skills: number[], strength: number, key = new Identity12()): Fighter => {
        const recruit = { heroId: 0, attributes: { attack: strength }, skills, place: 1, life: 0 };
        const one = new Fighter(this, side as 0 | 1, recruit, key);
        if (one.skills.length) this.takeTurns(one, 0);
        return one;
      };
      const both = [
        ship && helper([ship.skillId], ship.damage, ship.key),
        robots && helper(robots.skills, attack, robots.key),
      ];
      return both.filter((one) => !!one);
    });
  }
  private takeTurns(one: Fighter, turn: number): void {
    const skill = one.skills[turn % one.skills.length]!;
    const time = this.clock + skill.cooldown / (turn ? 1 : 2);
    this.tell(wire.SFightActionUpdateSkills, () => ({ key: one.key, skills: [{ first: skill.id, second: time }] }));
    this.at(time, () => {
      this.cast(one, skill);
      this.takeTurns(one, turn + 1);
    });
  }
  private join(one: Fighter): void {
    this.living[one.side]!.push(one);
    const lives = { maxLife: one.most, curLife: one.life };
    this.tell(wire.SFightActionNewHeroFight, () => ({ entity: Object.assign(one.recruit.entity!, lives) }));
    this.raise('start', one);
    this.charge(one, 1);
    this.next(one, FIRST_TURN);
  }

  // ---- a fighter's turn

  private act(one: Fighter): void {
    one.isHeld = isHeld(one);
    if (one.isHeld) return;
    const isSilent = one.states.has(Buff.Silence);
    const skill = (!isSilent && one.skills.find((each) => each.cooldown && this.isReady(one, each))) || one.skills[0]!;
    const [target] = targetsOf(this, one, leadOf(skill.rules));
    const isComing = leadOf(skill.rules).does === 'pull';
    if (target && target.side !== one.side && one.isMelee && !isComing && rows(one, target) > 1) {
      this.next(one, this.walk(one, target));
      return;
    }
    if (leadOf(skill.rules).who in otherSide) one.attacks++;
    this.bear(one, true);
    if (!one.life) return;
    this.cast(one, skill);
    const speed = (one.recruit.attributes.attackSpeed || 100) * Math.max(0.3, 1 + one.rate('attackSpeed') / 100);
    this.next(one, (ATTACK_TIME * 100) / speed);
  }
  /** Whoever was kept from acting does so when the last hold ends; if it was broken early, after a moment. */
  release(one: Fighter, ends: number): void {
    if (!one.isHeld || isHeld(one)) return;
    one.isHeld = false;
    this.next(one, Math.min(FIRST_TURN, ends - this.clock));
  }
  private isReady(one: Fighter, { ready, rules }: Skill): boolean {
    // the charmed attack their own side, so they can't help it as well
    if (one.states.has(Buff.Charm) && leadOf(rules).who in ownSide) return false;
    const isNeeded = rules[0]!.does !== 'heal' || this.living[one.side]!.some((mate) => share(mate) < WORTH_HEALING);
    return ready <= this.clock && isNeeded;
  }
  /** To the cell before the target. */
  private walk(one: Fighter, target: Fighter): number {
    const way = target.y - one.y;
    const time = Math.max(0, Math.abs(way) - 1) * ROW_TIME;
    const moveEndTime = this.clock + time;
    one.x = target.x;
    one.y = target.y - Math.sign(way);
    this.tell(wire.SFightActionMove, () => ({ fromKey: one.key, toPos: new Point(one.x, one.y), moveEndTime }));
    return time;
  }
  /** The rules may be the rest of another skill, for which the fighter moves as for this one. */
  private cast(one: Fighter, skill: Skill, rules = skill.rules, whose = skill): void {
    const lead = leadOf(rules);
    const targets = targetsOf(this, one, lead);
    const attackId = this.nextCode();
    const attack = this.tell(wire.SFightActionAttack, () => {
      const toKeys = targets.map(({ key }) => key);
      return { fromKey: one.key, toKeys, attackId, skillId: skill.id, endCdTime: -1 };
    });
    if (skill.cooldown) {
      // the client fills the bar evenly: once the next use is known, the last one is told when it came
      skill.due?.(this.clock);
      skill.ready = this.clock + skill.cooldown * Math.max(0.3, 1 + one.rate('cooldown') / 100);
      if (attack) skill.due = (time) => (attack.endCdTime = Math.round(time));
      skill.due?.(skill.ready);
      one.casts++;
      this.raise('skill', one, undefined, skill);
    }
    this.at(this.clock + skill.hurtTime, () => this.apply(one, rules, { targets, lead, skill: whose, attackId }));
  }

  // ---- what it does

  /** Applies rules one after the other. Changes that last for this cast only are taken back at the end. */
  private apply(one: Fighter, rules: readonly Rule[], cast: Cast): void {
    const passing: (() => void)[] = [];
    let same = cast.targets;
    for (const [i, rule] of rules.entries()) {
      if (rule.wait && rule.does !== 'revive') {
        const later = [{ ...rule, wait: 0 }, ...rules.slice(i + 1)];
        const isBlow = rule.on === 'cast' && leadOf(later).who !== 'same';
        const goOn = (): void => {
          if (!isBlow) this.apply(one, later, { targets: same, skill: cast.skill, attackId: 0 });
          else if (isHeld(one)) this.at(this.clock + FIRST_TURN, goOn);
          else if (one.life) this.cast(one, one.skills[0]!, later, cast.skill);
        };
        this.at(this.clock + rule.wait, goOn);
        break;
      }
      const targets = rule === cast.lead ? cast.targets : targetsOf(this, one, rule, same);
      for (const [k, to] of targets.entries()) {
        const later = rule.who === 'each' && k ? cast.skill?.laterHits[k - 1] : 0;
        if (later) this.at(this.clock + later, () => this.effect(one, rule, to, { ...cast, attackId: 0 }));
        else if (!(rule.does in UNCHANGED)) this.effect(one, rule, to, cast);
        else if (!rule.seconds) passing.push(to.change(rule));
        else if (this.chance(rule.chance) && !(rule.buffId === Buff.Slow && to.rate('steady')))
          to.keep(rule, { buffId: rule.buffId, seconds: rule.seconds, from: one, begin: () => to.change(rule) });
      }
      if (rule.who !== 'self') same = targets;
    }
    for (const undo of passing) undo();
  }
  private effect(one: Fighter, rule: Rule, to: Fighter, cast: Cast): void {
    const { does, when, chance } = rule;
    // only the fallen can be revived, and nothing else can happen to them
    if ((when && !when(this, one, to)) || !!to.life === (does === 'revive')) return;
    // whether a state takes hold depends on both fighters: `control` draws for it
    if (does === 'state' || this.chance(chance)) this.effects[does]!(one, to, rule, cast);
  }
  /** What the values of a rule come to. */
  private amount(one: Fighter, to: Fighter, { of, value, per }: Rule): number {
    const whole = of === 'life' ? to.most : one.strength();
    return (whole * value * (per ? per(this, one, to) : 1)) / 100;
  }

  private strike(one: Fighter, to: Fighter, value: number, attackId: number, skill?: Skill): void {
    if (!to.life) return;
    one.repeats = one.last === to ? one.repeats + 1 : 0;
    one.last = to;
    const blow = blowOf(this, one, to, !!skill?.cooldown);
    if (blow.kind === Kind.Dodged) this.tellHurt(to, 0, Kind.Dodged, attackId);
    else {
      const amount = this.cover(one, to, (blow.amount * value) / 100, attackId);
      const lost = this.lose(to, amount, blow.kind, one, attackId);
      // the client adds a drained foe's gain to the damage, so only the first force is told as such
      this.heal(one, (lost * one.rate('lifesteal', to)) / 100, one, 0, one.side ? Kind.Healed : Kind.Drained);
      this.reflect(one, to, lost);
      this.lose(to, (lost * to.rate('curse')) / 100, Kind.Cursed, one, 0);
      this.charge(one, ENERGY.given);
      this.charge(to, ENERGY.taken);
      if (blow.kind === Kind.Critical) this.raise('crit', one, to);
      this.raise('hit', one, to);
      if (one.life && one.side !== to.side && !isFront(to))
        for (const mate of this.living[to.side]!) this.raise('rearHit', mate, one);
    }
  }
  /** Teammates may take over a part of the damage to the most wounded; returns the rest. */
  private cover(one: Fighter, to: Fighter, amount: number, attackId: number): number {
    let left = amount;
    for (const { by, rule } of this.covers) {
      if (by.side !== to.side || by === to || !by.life || !this.chance(rule.chance)) continue;
      const others = this.living[to.side]!.filter((mate) => mate !== by);
      if (first(others, 1, share)[0] !== to) continue;
      this.reflect(one, by, this.lose(by, (left * rule.value) / 100, Kind.Plain, one, attackId));
      left *= 1 - rule.value / 100;
    }
    return left;
  }
  /** Whoever has suffered a blow gives a part of it back. */
  private reflect(one: Fighter, by: Fighter, lost: number): void {
    this.lose(one, (lost * by.rate('reflect', one)) / 100, Kind.Reflected, by, 0);
  }
  /** Takes life, after the shield has taken its part; returns how much. */
  private lose(one: Fighter, amount: number, kind: Kind, by: Fighter, attackId: number): number {
    if (!one.life || amount < 1) return 0;
    const shield = one.states.get(Buff.Shield);
    const kept = Math.min(amount, shield?.value ?? 0);
    if (shield) shield.value -= kept;
    if (shield && shield.value < 1) one.drop(Buff.Shield);
    const hurt = Math.round(amount - kept);
    if (!hurt) {
      this.tellHurt(one, Math.round(kept), Kind.Blocked, attackId);
      return 0;
    }
    const before = share(one);
    const lost = Math.min(one.life, hurt);
    one.life -= lost;
    by.tally.dealt += lost;
    one.tally.taken += lost;
    const saver = one.life ? undefined : this.saver(one);
    if (saver) one.life = 1;
    this.tellHurt(one, hurt, kind, attackId);
    one.drop(Buff.Sleep);
    saver?.();
    if (!one.life) this.fall(one, by);
    else
      for (const rules of one.answers.lost ?? []) {
        const steps = (part: number): number => Math.floor(((1 - part) * 100) / rules[0]!.nth);
        for (let more = steps(share(one)) - steps(before); more > 0; more--)
          this.apply(one, rules, { targets: [one], attackId: 0 });
      }
    return lost;
  }
  /** A skill that keeps a dying fighter alive; each works once in a battle. */
  private saver(one: Fighter): (() => void) | undefined {
    if (one.states.has(Buff.Undying)) return () => {};
    for (const mate of this.living[one.side]!)
      for (const rules of (mate === one ? mate.answers.dying : mate.answers.mateDying) ?? []) {
        if (mate.used.has(rules[0]!)) continue;
        mate.used.set(rules[0]!, 1);
        return () => this.apply(mate, rules, { targets: [one], attackId: 0 });
      }
    return undefined;
  }
  private heal(one: Fighter, amount: number, by: Fighter, attackId: number, kind = Kind.Healed): void {
    if (!one.life || amount < 1) return;
    const grown = Math.max(0, 1 + (by.rate('cuteRate', one) + one.rate('beCuteRate')) / 100);
    const healed = Math.round(amount * grown * (this.chance(by.rate('doubleHeal')) ? 2 : 1));
    const used = Math.min(healed, one.most - one.life);
    one.life += used;
    by.tally.healed += used;
    if (used) this.tellHurt(one, used, kind, attackId);
    const spare = healed - used;
    const shield = (spare * by.rate('overheal')) / 100;
    if (shield >= 1) one.keep(Buff.Shield, { buffId: Buff.Shield, seconds: SPARE_SHIELD, from: by, value: shield });
    const [worst] = one.rate('spill') ? first(this.living[one.side]!, 1, share) : [];
    if (worst && worst !== one) this.heal(worst, spare, by, 0);
    if (attackId) this.raise('heal', by, one);
  }
  private charge(one: Fighter, part: number): void {
    for (const skill of one.skills) skill.ready -= skill.cooldown * part;
  }
  /** Gives a fighter a buff, with the effects of the buff's own rules. */
  private control(one: Fighter, to: Fighter, { buffId, value, seconds, chance }: Rule): void {
    let [odds, time] = [chance, seconds];
    if (CONTROLS.includes(buffId) && one !== to) {
      odds *= 1 + (one.rate('ctrlRate', to) - to.rate('ctrlBreakRate', one)) / 100;
      time *= 1 + (to.rate('controlTime') + one.rate('controlLonger')) / 100;
      if (time <= 0 || to.states.has(Buff.Immune)) return;
    }
    if (!this.chance(odds)) return;
    if (to.wards && CONTROLS.includes(buffId) && one !== to) {
      to.wards--;
      return;
    }
    const rules = rulesOf(buffId);
    const each = rules.find(({ on }) => on !== 'always');
    const amount = each ? (one.strength() * (value ? value / seconds : each.value)) / 100 : 0;
    const begin = (): (() => void) => {
      const undo = rules.filter(({ on }) => on === 'always').map((rule) => to.change(rule));
      return () => undo.forEach((take) => take());
    };
    to.keep(buffId, { buffId, seconds: time, from: one, value: each?.does === 'lose' ? -amount : amount, begin });
  }
  /** Damage and healing of lasting states, each second or each turn. */
  private bear(one: Fighter, isTurn: boolean): void {
    for (const { buffId, value, from } of [...one.states.values()]) {
      if (!value || buffId === Buff.Shield || isTurn !== (buffId === Buff.Bleed)) continue;
      if (value > 0) this.heal(one, value, from, 0);
      else {
        const spared = one.rate('dotDec') + (buffId === Buff.Poison ? one.rate('poisonDec') : 0);
        this.lose(one, -value * Math.max(0, 1 - spared / 100), Kind.Lasting, from, 0);
      }
    }
  }

  // ---- falling and rising

  private fall(one: Fighter, by: Fighter): void {
    one.falls++;
    const mates = this.living[one.side]!.filter((mate) => mate !== one);
    const foes = this.living[1 - one.side]!;
    this.living[one.side] = mates;
    for (const key of [...one.states.keys()]) one.drop(key);
    this.raise('fallen', one, one);
    if (by.side !== one.side) this.raise('kill', by, one);
    for (const foe of foes) this.raise('foeFalls', foe, one);
    for (const mate of mates) if (!one.isRising) this.raise('mateFalls', mate, one);
    for (const each of [...mates, ...foes]) this.raise('anyFalls', each, one);
  }
  private revive(one: Fighter, percent: number, wait: number): void {
    if (one.life || one.isRising) return;
    one.isRising = true;
    this.rising[one.side]!++;
    this.at(this.clock + Math.max(RISE_TIME, wait), () => {
      one.isRising = false;
      this.rising[one.side]!--;
      one.life = Math.max(1, Math.round((one.most * percent) / 100));
      one.goHome();
      this.living[one.side] = this.forces[one.side]!.filter(
        (mate) => mate === one || this.living[one.side]!.includes(mate),
      );
      this.tell(wire.SFightActionRevive, () => ({ key: one.key, life: one.life, pos: new Point(one.x, one.y) }));
      this.next(one, FIRST_TURN);
    });
  }
  /** Tells a fighter's skills that something has happened, and to whom. */
  private raise(on: Moment, one: Fighter, about?: Fighter, skill?: Skill): void {
    const answers = one.answers[on];
    if (!answers || this.depth > 2) return;
    this.depth++;
    for (const rules of answers) {
      const { most, nth } = rules[0]!;
      const used = one.used.get(rules[0]!) ?? 0;
      if ((most && used >= most) || (on === 'skill' && one.casts % nth)) continue;
      one.used.set(rules[0]!, used + 1);
      this.apply(one, rules, { targets: about ? [about] : [], skill, attackId: 0 });
    }
    this.depth--;
  }

  // ---- for the client

  tell<T extends wire.SFightAction>(Action: new () => T, values: () => Partial<T>): T | undefined {
    if (!this.terms.told) return undefined;
    const action = Object.assign(new Action(), { clock: this.clock }, values());
    this.actions.push(action);
    return action;
  }
  private tellHurt(one: Fighter, hurt: number, hurtType: Kind, attackId: number): void {
    const { key, life } = one;
    this.tell(wire.SFightActionHurt, () => ({ key, attackId, hurtType, hurt, life }));
  }
}
