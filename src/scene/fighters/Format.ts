/*
 * Keeps the fighters of one side, hands orders such as play, pause and update on to them, and
 * decides whom the camera follows. A fighter enters through addMember, which places it and listens
 * for the event that its figure can go after a death. The figure then disappears but the entry in
 * members stays, so a revived fighter is still known; removeMember drops the entry too. On the
 * player's side each arrival renews the choice of the followed fighter, while a change after a
 * loss is raised as a distance along z.
 */
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import type { Sprite3D } from '#engine/world/scene/Sprite3D';
import type { Identity, Identity12 } from '#net/Identity';
import type { Action } from '#scene/models/AnimatorCtr';
import type { AIBase } from '../ai/AIBase';
import { AIUtils } from '../ai/AIUtils';
import { GridMgr } from '../map/GridMgr';
import type { HeadObject } from './HeadObject';

declare module '#core/events/Dispatcher' {
  interface Events {
    /** The camera follows another fighter of the march. */
    [LocalEventName.SetFollowZ]: [distance: number];
  }
}

type Signed = { readonly sign: string };

/** The camera prefers to follow ranged heroes and healers, who stand at the back. */
const BEHIND = [2, 8];

/** One side on the scene: the player's own, or an enemy. */
export class Format {
  /** Fighters by the sign of their identity, dead ones too. */
  readonly members = new Map<string, HeadObject>();
  /**
   * Leads to an identity, not to the fighter, so whoever has left members can't be found by number
   * either.
   */
  private readonly posIndexs = new Map<number, Identity12>();
  private readonly actions = new Set<AIBase<unknown>>();
  private followed?: HeadObject;
  copyType = -1;
  isFight = false;
  isDispose = false;

  constructor(
    readonly entityId: Identity | Identity12,
    readonly parent: Sprite3D,
    readonly self = false,
  ) {}

  addMember(member: HeadObject, startZ = 0): void {
    this.members.set(member.entityId.sign, member);
    member.gridPosTy = 0;
    if (member.gridpos) member.transform.localPosition = GridMgr.getPos(member.gridpos, startZ);
    this.parent.addChild(member);
    if (this.self) {
      // Needs the position set above, since the rearmost is the one with the smallest z.
      this.followed = this.behindFar ?? this.behind;
      Dispatcher.event(LocalEventName.ResetFollowZ);
    }
    // 0 counts as no position and isn't recorded.
    if (member.posIndex) this.posIndexs.set(member.posIndex, member.entityId);
    member.on(String(LocalEventName.RemoveFormatMember), this, this.removeMemberModel);
  }
  getMember(id?: Signed): HeadObject | undefined {
    return id && this.members.get(id.sign);
  }
  getMemberByPosIndex(posIndex: number): HeadObject | undefined {
    return this.getMember(this.posIndexs.get(posIndex));
  }
  removeMember(id: Signed, dispose = true): void {
    const member = this.getMember(id);
    if (!member) return;
    this.members.delete(id.sign);
    // The camera's distance is measured from where the lost fighter stood.
    const { localPositionZ: z } = member.transform;
    if (dispose) member.dispose();
    if (member !== this.followed) return;
    this.followed = this.find((each) => !each.isDead);
    if (this.followed) Dispatcher.raise(LocalEventName.SetFollowZ, this.followed.transform.localPositionZ - z);
  }
  /** Removes a dead member's figure. The camera doesn't jump when it follows another one. */
  private removeMemberModel(member: HeadObject): void {
    const before = this.followed?.transform.localPositionZ ?? 0;
    member.disposeModel();
    if (!this.self || member !== this.followed) return;
    // disposeModel has made the fallen one inactive, so it can't be chosen again. If nobody
    // stands, the camera stays with it.
    const next = this.find((each) => each.isStanding);
    if (!next) return;
    this.followed = next;
    Dispatcher.raise(LocalEventName.SetFollowZ, next.transform.localPositionZ - before);
  }

  private find(test: (member: HeadObject) => boolean): HeadObject | undefined {
    for (const member of this.members.values()) if (test(member)) return member;
    return undefined;
  }
  private rearmost(test: (member: HeadObject) => boolean): HeadObject | undefined {
    let found: HeadObject | undefined;
    for (const member of this.members.values()) {
      if (!member.isStanding || !test(member)) continue;
      // At equal z the one who joined first is kept.
      if (!found || member.transform.localPositionZ < found.transform.localPositionZ) found = member;
    }
    return found;
  }
  get behind(): HeadObject | undefined {
    return this.rearmost(() => true);
  }
  get behindFar(): HeadObject | undefined {
    return this.rearmost(({ thero }) => BEHIND.includes(thero?.career ?? 0));
  }
  /** Whom the camera follows. */
  get follow(): HeadObject | undefined {
    // An unset choice is filled at the next read with the first who isn't hidden, even a dead one.
    this.followed ??= this.find((member) => !member.isHide);
    return this.followed;
  }
  set follow(member: HeadObject | undefined) {
    this.followed = member;
  }

  private of(id?: Signed): Iterable<HeadObject> {
    const member = this.getMember(id);
    if (member) return [member];
    // No id means everybody, an unknown one nobody, so an order to someone who has left doesn't
    // reach the whole side.
    return id ? [] : this.members.values();
  }
  play(action: Action, id?: Signed, crossTime = 0.1): void {
    for (const member of this.of(id)) member.play(action, crossTime);
  }
  stop(id?: Signed): void {
    for (const member of this.of(id)) member.stop();
  }
  start(id?: Signed): void {
    for (const member of this.of(id)) member.start();
    // Runs even if id names a single fighter. The copy keeps actions added meanwhile out of this
    // round.
    for (const action of [...this.actions]) action.start();
  }
  /** Pauses everybody except the one who acts. */
  puase(owner?: Signed, pauseAni = true): void {
    // The owner is called too, but with false. Without an owner getMember gives undefined, and
    // pauseAni holds for everybody.
    for (const member of this.members.values()) member.pause(pauseAni && member !== this.getMember(owner));
  }
  resume(): void {
    for (const member of this.members.values()) member.resume();
  }
  set timeSpeed(speed: number) {
    for (const member of this.members.values()) member.timeSpeed = speed;
  }

  /** An action of the whole side, such as a hero who joins. */
  addFormatAI(action: AIBase<unknown>): void {
    this.actions.add(action);
    action.target = this;
    // A finished action leaves the set, so start and dispose no longer reach it.
    action.completeHandler = () => this.actions.delete(action);
  }

  /** Sends everybody back to their cells, relative to the fighter whom the camera follows. */
  resetPosition(): void {
    // Taken once before the loop, which moves the followed fighter as well. 0 is a valid place,
    // hence the comparison with undefined.
    const start = this.follow?.transform.localPositionZ;
    if (start === undefined) return;
    for (const member of this.members.values()) {
      if (member.gridpos) member.transform.localPosition = AIUtils.sgposToCpos(member.gridpos, start);
    }
  }

  update(): void {
    for (const member of this.members.values()) member.update();
  }
  backUpdate(): void {
    for (const member of this.members.values()) member.backUpdate();
  }
  dispose(): void {
    this.isDispose = true;
    this.isFight = false;
    this.copyType = -1;
    for (const member of this.members.values()) member.dispose();
    for (const action of this.actions) action.dispose();
    this.members.clear();
    this.actions.clear();
    // Otherwise follow would go on returning a disposed fighter.
    this.followed = undefined;
  }
}
