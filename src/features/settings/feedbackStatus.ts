/** Where a question stands; from 1 to 5 it is the stars that the player gave. */
export enum FeedbackStatus {
  Sent = -1,
  Answered = -2,
  Solved = -4,
}
const MOST_STARS = 5;

/** The page that shows a status: sent, answered, closed, solved, rated. */
export function convertStatusToIndex(status: number): number {
  if (status >= 1 && status <= MOST_STARS) return 4;
  return status <= FeedbackStatus.Sent && status >= FeedbackStatus.Solved ? -1 - status : 0;
}
