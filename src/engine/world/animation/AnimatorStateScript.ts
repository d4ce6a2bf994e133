/** Behaviour that belongs to a state of an animator: override what is needed. */
export class AnimatorStateScript {
  onStateEnter(): void {}
  onStateUpdate(): void {}
  onStateExit(): void {}
}
