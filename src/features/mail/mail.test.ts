import { expect, test } from 'vitest';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { record } from '#net/records';
import { SMiniMail } from '#protocol/mail';
import { TMail } from '#protocol/serverrows';
import { MailCache } from './MailCache';

const mails = (): SMiniMail[] => [1, 2].map((id) => record(SMiniMail, { id, isRead: id === 1, hasAttach: true }));

test.each<[string, (mail: MailCache) => void]>([
  ['is read', (mail) => void (mail.tMail = record(TMail, { id: 2, isRead: 1 }))],
  ['has its gifts claimed', (mail) => mail.updateFetchs([2])],
  ['is deleted', (mail) => mail.delMail(2)],
  ['is gone after a new login', (mail) => mail.setMailList(mails().slice(0, 1))],
])('the red dot goes out when the last new letter %s', (_, deed) => {
  const mail = new MailCache();
  mail.setMailList(mails());
  const told: number[] = [];
  Dispatcher.on(LocalEventName.MailNotReadNumUpdate, told, () => void told.push(mail.getNotReadNum()));
  deed(mail);
  expect(told).toEqual([0]);
});
