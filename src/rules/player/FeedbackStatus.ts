/** The state of a question to customer service; 1 to 5 are the stars with which the player rated it. */
export enum FeedbackStatus {
  Sent = -1,
  Answered = -2,
  Solved = -4,
}
export const MOST_STARS = 5;
