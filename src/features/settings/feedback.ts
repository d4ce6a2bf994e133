import { FeedbackStatus, MOST_STARS } from '#rules/player/FeedbackStatus';

const PHONE = /^1[3-9]\d{9}$/;
const EMAIL = /^[^\s@]+@[^\s@.]+(\.[^\s@.]+)+$/;

/** The page of the row for a status: sent, answered, closed, solved, rated. */
export function convertStatusToIndex(status: number): number {
  if (status >= 1 && status <= MOST_STARS) return 4;
  return status <= FeedbackStatus.Sent && status >= FeedbackStatus.Solved ? -1 - status : 0;
}

/** Why a new question can't be sent; undefined if it can. Phone and e-mail may be empty. */
export function checkQuestion(content: string, phone: string, email: string): string {
  if (!content.trim()) return '问题描述填写不正确';
  if (phone && !PHONE.test(phone)) return '手机号填写不正确';
  return email && !EMAIL.test(email) ? '邮箱地址填写不正确' : '';
}
