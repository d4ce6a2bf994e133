/** Where a question to the customer service stands; from 1 to 5 it is the stars that the player gave. */
export enum FeedbackStatus {
  Sent = -1,
  Answered = -2,
  Solved = -4,
}
const MOST_STARS = 5;
const PHONE = /^1[3-9]\d{9}$/;
const EMAIL = /^[^\s@]+@[^\s@.]+(\.[^\s@.]+)+$/;

/** The page that shows a status: sent, answered, closed, solved, rated. */
export function convertStatusToIndex(status: number): number {
  if (status >= 1 && status <= MOST_STARS) return 4;
  return status <= FeedbackStatus.Sent && status >= FeedbackStatus.Solved ? -1 - status : 0;
}

/** What keeps a new question from being sent, if anything. Phone and e-mail may be left out. */
export function checkQuestion(content: string, phone: string, email: string): string {
  if (!content.trim()) return '问题描述填写不正确';
  if (phone && !PHONE.test(phone)) return '手机号填写不正确';
  return email && !EMAIL.test(email) ? '邮箱地址填写不正确' : '';
}
