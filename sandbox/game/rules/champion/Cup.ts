import { SELECTION } from '#rules/cups/cups';
import { rowOfCard } from '#rules/ranks/rowOfCard';
import type { Family } from '../../family';
import { type Occasion, occasions } from '../../fights/videos';
import { isNeighbour } from '../../people/neighbours';
import { rankRows } from '../../ranks/toplists';
import type { Session } from '../../Session';
import type { World } from '../../World';
import { Audience } from './Audience';
import { Bets } from './Bets';
import { type Own, type Plan, personOf, type Shared, STAGES, Stage } from './plan';
import { Run } from './Run';
import { SHOWN } from './standings';

/** A player needs days for so many levels. */
const NEAR = 3;

/** A knockout cup: six rounds choose the players of a bracket, each round takes bets and fights. */
export class Cup<Guess> {
  readonly family: Family<Own, Shared>;
  readonly rounds: number;
  readonly bets = new Bets<Guess>(this);
  readonly audience = new Audience(this);
  readonly divisions: readonly number[];

  constructor(readonly plan: Plan<Guess>) {
    this.rounds = SELECTION + Math.log2(plan.facts.size);
    this.divisions = Array.from({ length: plan.divisions }, (_, i) => i);
    this.family = {
      name: plan.name,
      start: () => ({ filled: '', records: [], best: 0, liked: [], day: 0 }),
      share: () => ({
        start: 0,
        step: -1,
        field: [],
        races: [],
        focus: 0,
        stakes: [0, 0],
        favour: 0.5,
        bracket: {},
        films: {},
        past: {},
        best: [],
        likes: {},
        texts: [],
      }),
      next: ({ now }) => this.nextStage(now),
      due: (world, server) => void (this.isAwaited(world, server) && this.on(world, server)),
      now: (world, server) => {
        if (!this.isAwaited(world, server)) return;
        const run = new Run(this, world, server);
        // whoever looks, or the next stage, has it catch up
        if (run.isPresent) this.audience.cheer(run);
      },
      videos: (world) => this.videosIn(world),
    };
    occasions.set(plan.facts.copyType, (now, count) => this.lastFights(now, count));
    rankRows(plan.facts.toplist, (world, server) =>
      this.divisions.flatMap((division) =>
        this.on(world, server)
          .standing(division)
          .map(({ who, power }, i) => ({
            ...rowOfCard(personOf(world, who).card),
            rank: i + 1,
            value: SHOWN * SHOWN - i,
            value2: power,
          })),
      ),
    );
  }

  /** The cup as it stands on a server. Stages that have passed since the last look are caught up first. */
  on(world: World, server: number): Run<Guess> {
    const run = new Run(this, world, server);
    while (run.advance());
    return run;
  }
  /** A small part of catching up; false when nothing is left. */
  advance(world: World, server: number): boolean {
    return new Run(this, world, server).advance();
  }
  of({ world, player }: Session): Run<Guess> {
    return this.on(world, player.server);
  }
  players(world: World, server: number): Session[] {
    return world.everyone(server).filter((session) => !isNeighbour(session));
  }
  /** Whether any player may see the cup. Without one it waits, and catches up later. */
  private isAwaited(world: World, server: number, level = this.plan.level): boolean {
    return this.players(world, server).some(({ player }) => player.level >= level);
  }
  /** Whether some player may see it, or will before long. */
  isNear(world: World, server: number): boolean {
    return this.isAwaited(world, server, this.plan.level - NEAR);
  }
  private videosIn(world: World): number[] {
    const { everyone } = world.players;
    const brackets = [...new Set(everyone.map(({ server }) => server))].flatMap((server) => {
      const { films, past, races } = world.shared(this.family, server);
      return [...Object.values(films).flat(), ...[...Object.values(past), ...races].map(({ videoId }) => videoId)];
    });
    const bets = everyone.flatMap(({ id }) => world.session(id).of(this.family).records);
    return [...brackets, ...bets.map(({ videoId }) => videoId)];
  }

  // ---- the timetable

  get last(): number {
    return this.rounds * STAGES;
  }
  beginOf(start: number, step: number): number {
    const times = this.plan.stages.map(([, time]) => time);
    const sum = (count: number): number => times.slice(0, count).reduce((all, time) => all + time, 0);
    return start + Math.floor(step / STAGES) * sum(STAGES) + sum(step % STAGES);
  }
  stageOf(step: number): Stage {
    return this.plan.stages[step % STAGES]![0];
  }
  /** The last rounds in which somebody fought. */
  private lastFights(now: number, count: number): Occasion[] {
    const fights: Occasion[] = [];
    for (let start = this.plan.startOf(now); fights.length < count; start = this.plan.startOf(start - 1))
      for (let step = this.last - 1; step >= 0 && fights.length < count; step--) {
        const time = this.beginOf(start, step);
        const round = Math.floor(step / STAGES) + this.plan.facts.first;
        if (time <= now && this.stageOf(step) === Stage.Fight) fights.unshift({ time, round });
      }
    return fights;
  }
  private nextStage(now: number): number {
    const start = this.plan.startOf(now);
    for (let step = 0; step <= this.last; step++) {
      const time = this.beginOf(start, step);
      if (time > now) return time;
    }
    return start + this.plan.every;
  }
}
