/** What can be done with another player. The numbers travel. */
export enum FriendOper {
  Request = 1,
  Accept,
  Reject,
  Delete,
  Blacken,
  Forgive,
}
