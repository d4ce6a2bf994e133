import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { URLManager } from '#core/screens/URLManager';
import { buffTable } from '#core/tables/t_buff';
import type { SFightBuff } from '#protocol/fight';
import type { Effect3DBase } from '#scene/effects/Effect3DBase';
import { EffectMgr, getEffectTime } from '#scene/effects/EffectMgr';
import { FightTimer } from '../FightTimer';
import type { HeadObject } from './HeadObject';

declare module '#core/events/Dispatcher' {
  interface Events {
    /** A buff was gained, or one has gone. */
    [LocalEventName.FightBufferUpdate]: [isAdded: boolean, buff: SFightBuff | undefined, owner: HeadObject];
  }
}

const SIGNS = 3;
/** Stars that circle over the head, made for somebody whose bar is at this height. */
const STARS = 'stun_human';
const USUAL_HEAD = 2;

/** Whether a buff works at a time of the battle. */
export const isActive = ({ endTime }: SFightBuff, clock: number): boolean => endTime === -1 || clock < endTime;

/** What works on one fighter: signs over the head and lights around the body. */
export class Buffs {
  private readonly held = new Map<number, SFightBuff>();
  /** One effect for each kind of buff, however often the fighter has it. */
  private readonly looks = new Map<number, Effect3DBase>();

  constructor(private readonly owner: HeadObject) {}

  addBuffer(buff: SFightBuff): void {
    if (this.owner.isDead || this.owner.isDispose) return;
    this.held.set(buff.code, buff);
    const look = this.looks.has(buff.buffId) ? undefined : this.playBuff(buff.buffId);
    if (look) this.looks.set(buff.buffId, look);
    this.buffUpdate();
    Dispatcher.raise(LocalEventName.FightBufferUpdate, true, buff, this.owner);
  }
  removeBufferByCode(code: number): void {
    const buff = this.held.get(code);
    this.held.delete(code);
    const isLast = ![...this.held.values()].some(({ buffId }) => buffId === buff?.buffId);
    if (buff && isLast) this.removeBuffEffect(buff.buffId);
    this.buffUpdate();
    Dispatcher.raise(LocalEventName.FightBufferUpdate, false, undefined, this.owner);
  }
  /** Buffs that are active at a time of the battle, by code. */
  active(clock: number): SFightBuff[] {
    return [...this.held.values()].filter((buff) => isActive(buff, clock)).sort((a, b) => a.code - b.code);
  }
  clearBuffEffects(): void {
    this.held.clear();
    for (const id of [...this.looks.keys()]) this.removeBuffEffect(id);
    this.buffUpdate();
  }

  /** A buff's effect: a flash when it begins, and then a light that stays. */
  private playBuff(buffId: number): Effect3DBase | undefined {
    const names = buffTable.get(buffId)?.effectsList ?? [];
    const [lasting, first] = names.reverse();
    if (!lasting) return undefined;
    const { headHeight, transform } = this.owner;
    const lift = lasting === STARS ? headHeight / transform.localScale.y - USUAL_HEAD : 0;
    const light = EffectMgr.createEffect3DBase(lasting, 0, lift, 0, this.owner);
    const shine = (): void => {
      if (light.isDispose) return;
      light.play();
      FightTimer.timer.loop(getEffectTime(lasting), light, () => {
        light.stop();
        light.play();
      });
    };
    if (first) {
      const flash = EffectMgr.createEffect3DBase(first, 0, 0, 0, this.owner);
      flash.time = getEffectTime(first);
      flash.completeHandler = shine;
      flash.play();
    } else shine();
    return light;
  }
  private removeBuffEffect(buffId: number): void {
    const look = this.looks.get(buffId);
    this.looks.delete(buffId);
    look?.dispose();
  }

  private buffUpdate(): void {
    const codes = [...this.held.keys()].sort((a, b) => a - b);
    const icons = codes.map((code) => buffTable.get(this.held.get(code)!.buffId)?.icon).filter((icon) => !!icon);
    this.owner.headHp.buffIcons = [...new Set(icons)].slice(0, SIGNS).map((icon) => URLManager.getBuffIcon(icon!));
  }
}
