import { Framework } from '#core/device/Framework';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { ModuleDef } from '#core/screens/ModuleDef';
import type { GComponent } from '#engine/interface/GComponent';
import { NetEventName } from '#net/NetEventName';
import { ModuleUtil } from '#ui/views/ModuleUtil';
import { type ItemJudge, MoneySubscriber, PackSubscriber } from '../subscribers';
import { RedTipRelations } from './RedTipRelations';
import { type Place, RedTipUtil } from './RedTipUtil';

declare module '#core/events/Dispatcher' {
  interface Events {
    [LocalEventName.RedTipRefresh]: [place?: number];
  }
}

/** Events after which more screens may be open. Contests begin, end and are reckoned at full hours. */
const OPENINGS = [
  NetEventName.PlayerLevelUpdate,
  NetEventName.HandupInfoUpdate,
  NetEventName.WorldLevelUpdate,
  LocalEventName.DateUpdate,
  LocalEventName.HourUpdate,
  NetEventName.ActiveTemplateListSets,
  NetEventName.AddActivity,
];

/** How many things are waiting. -1: the feature isn't open yet, so nothing changes. */
export type Judge = (...params: never[]) => number | boolean | undefined;

/** One place that can carry a red dot. */
class RedTipNode {
  readonly parents: RedTipNode[] = [];
  readonly children: RedTipNode[] = [];
  caller: unknown;
  judge?: Judge;
  params: unknown[] = [];
  comp?: GComponent;
  pos?: Place;
  scale?: Place;
  private count?: number;

  constructor(readonly uuid: number) {}

  get tipNum(): number {
    if (this.count === undefined) this.update();
    return Math.max(0, this.count ?? 0);
  }
  /** Updates the dot from its children: the first with something waiting decides. A change also updates the parents. */
  update(): void {
    const waiting = this.children.length
      ? (this.children.find((child) => child.tipNum > 0)?.tipNum ?? 0)
      : Number(this.judge?.apply(this.caller, this.params as never[]) ?? 0);
    // nobody could look at what waits behind a screen or tab that isn't open yet
    const count = waiting > 0 && !ModuleUtil.isViewOpen(this.uuid) ? 0 : waiting;
    if (count === this.count) return;
    this.count = count;
    if (count === -1) return;
    this.draw();
    for (const parent of this.parents) parent.update();
  }
  draw(): void {
    // screens that weren't opened for long are gone
    if (this.comp?.isDisposed) this.comp = undefined;
    if (this.comp) RedTipUtil.setCompRedTip(this.comp, this.tipNum, this.pos, this.scale);
  }
}

/** The tree of red dots: features judge its leaves, and all others follow from them. */
export class RedTipManager {
  private static manager?: RedTipManager;
  static get instance(): RedTipManager {
    RedTipManager.manager ??= new RedTipManager();
    return RedTipManager.manager;
  }

  private readonly nodes = new Map<number, RedTipNode>();
  private readonly byEvent = new Map<number | string, Set<number>>();
  /** Off during the start, when everything would be judged many times. */
  private enabled = false;

  private constructor() {
    const tabs = Object.entries(ModuleDef.moduleTabTypes).map(([id, panels]) => [Number(id), panels] as const);
    const relations = new Map<number, readonly number[]>([...tabs, ...RedTipRelations]);
    const reach = (id: number): RedTipNode => {
      const node = this.nodes.get(id) ?? new RedTipNode(id);
      this.nodes.set(id, node);
      for (const child of relations.get(id) ?? []) {
        const below = reach(child);
        if (node.children.includes(below)) continue;
        node.children.push(below);
        below.parents.push(node);
      }
      return node;
    };
    for (const id of [...relations.keys()].sort((a, b) => a - b)) reach(id);
    Dispatcher.on(LocalEventName.RedTipRefresh, this, (id?: number) => id && this.updateByUuid(id));
    Dispatcher.on(LocalEventName.RedTipEnable, this, this.redTipEnable);
    for (const event of OPENINGS) Dispatcher.on(event, this, this.judgeAll);
  }

  regComp(id: number, comp?: GComponent | null, x = -1, y = -1, scaleX = 1, scaleY = 1): void {
    const node = this.nodes.get(id);
    if (!comp) return;
    // a component shows one dot only, and those of screens that are gone show none
    for (const each of this.nodes.values())
      if (each !== node && (each.comp === comp || each.comp?.isDisposed)) each.comp = undefined;
    if (!node) {
      RedTipUtil.setCompRedTip(comp, 0);
      return;
    }
    node.comp = comp;
    if (x !== -1 && y !== -1) node.pos = { x, y };
    node.scale = { x: scaleX, y: scaleY };
    node.draw();
  }
  /** Sets the function that judges a leaf of the tree. */
  regCheckHandler(id: number, caller: unknown, judge: Judge, params: unknown[] = []): this {
    const node = this.nodes.get(id);
    if (node && !node.children.length) Object.assign(node, { caller, judge, params });
    else
      Framework.logError('A red dot that nobody asks for stands in no list of RedTipRelations, or has dots below:', id);
    return this;
  }
  injectCheckParams(id: number, params: unknown[]): void {
    const node = this.nodes.get(id);
    if (node) node.params = params;
    this.updateByUuid(id);
  }

  subscribeItemUpdate(id: number, bagType = 1, caller?: unknown, judge?: ItemJudge, params?: readonly unknown[]): this {
    if (caller && judge)
      PackSubscriber.subscribe(bagType, caller, judge, params, this.nodes.get(id), this.updateByUuid, id);
    return this;
  }
  subscribeMoneyUpdate(id: number, moneyIds?: readonly number[]): this {
    // each dot has its own subscriber: of two with the same currencies only the last would be called
    if (moneyIds?.length) MoneySubscriber.subscribe(moneyIds, this.nodes.get(id), this.updateByUuid, id);
    return this;
  }
  subscribeEventUpdate(id: number, events?: readonly (number | string)[]): this {
    for (const event of events ?? []) {
      const ids = this.byEvent.get(event);
      if (ids) ids.add(id);
      else {
        this.byEvent.set(event, new Set([id]));
        Dispatcher.on(event, this, () => this.onEvent(event));
      }
    }
    return this;
  }
  private onEvent(event: number | string): void {
    for (const id of [...this.byEvent.get(event)!].sort((a, b) => a - b)) this.updateByUuid(id);
  }

  redTipEnable(): void {
    this.enabled = true;
    this.judgeAll();
  }
  private judgeAll(): void {
    for (const id of [...this.nodes.keys()].sort((a, b) => a - b)) this.updateByUuid(id);
  }
  readonly updateByUuid = (id: number): void => {
    if (this.enabled) this.nodes.get(id)?.update();
  };
  getNum(id: number): number {
    return this.nodes.get(id)?.tipNum ?? 0;
  }
}
