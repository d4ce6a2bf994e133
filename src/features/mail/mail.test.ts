/*
 * Checks the unread count of MailCache and the scrolling of MailDetailView. The first test tries
 * four ways in which the last unread mail can go, and expects exactly one notification, with the
 * count 0. The second draws the window from the built Mail package, with its own cache and a
 * request that does nothing.
 */
import { readFileSync } from 'node:fs';
import { expect, test } from 'vitest';
import { Cache } from '#core/cache/Cache';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { UIPackage } from '#engine/interface/UIPackage';
import { GameProxy } from '#net/GameProxy';
import { record } from '#net/records';
import { SMiniMail } from '#protocol/mail';
import { TMail } from '#protocol/serverrows';
import { openWidgets } from '../../../test/openWidgets';
import { MailCache } from './MailCache';
import { MailDetailView } from './views/MailDetailView';

/**
 * Mail 1 is read and mail 2 is not, so dealing with mail 2 brings the count from 1 to 0.
 */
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
  // Listening starts after setMailList, whose own change from 0 to 1 would otherwise be recorded
  // too.
  Dispatcher.on(LocalEventName.MailNotReadNumUpdate, told, () => void told.push(mail.getNotReadNum()));
  deed(mail);
  expect(told).toEqual([0]);
});

test('a long letter can be scrolled to its end, and the next one begins at its top', async () => {
  await openWidgets();
  UIPackage.addPackage(readFileSync('build/assets/fui/ui/Mail.bin', 'utf8'));
  Object.assign(GameProxy, { mail: { getMail() {} } });
  const mail = new MailCache();
  Object.assign(Cache, { mail });
  const window = new MailDetailView();
  const open = (id: number): void => {
    // The stubbed getMail brings no answer, so the mail has to be in the cache before the window
    // draws.
    mail.tMail = record(TMail, { id, content: '一句话。'.repeat(100) });
    window.show(id as never);
  };
  open(1);
  const { content, scrollPane } = window.view.letter;
  scrollPane!.scrollBottom();
  expect(scrollPane!.posY).toBe(content.height - window.view.letter.height);
  // Without an offset above 0 here, the last check for 0 would prove nothing.
  expect(scrollPane!.posY).toBeGreaterThan(0);
  open(2);
  expect(scrollPane!.posY).toBe(0);
});
