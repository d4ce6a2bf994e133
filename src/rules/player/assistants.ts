/** What assistants give each day: one gift, and a second one after a payment. */
export const GIFTS_A_DAY = 2;

export enum AssistantTaskType {
  /** A gift, which is done as soon as the player looks at it. */
  Reward = 1,
  Chat,
  /** Items to hand in. */
  Commit,
}
/** What is to be done with a task. */
export enum Operate {
  Complete = 1,
  Claim = 2,
}
/** States of a task that is done, and of one whose reward was claimed. */
export const DONE = 2;
export const REWARDED = 3;
