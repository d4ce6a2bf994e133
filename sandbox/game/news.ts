import type { Command } from '#net/records';
import { type Family, tell } from './family';
import type { Session } from './Session';

/** A record that a page hears with its data, and again after each deed that has changed it. */
export function follow<R>(
  command: Command<R>,
  recordOf: (session: Session) => R,
): Required<Pick<Family<unknown>, 'data' | 'after'>> {
  const told = new WeakMap<Session, string>();
  const isNews = (session: Session, record: R): boolean => {
    const text = JSON.stringify(record);
    const before = told.get(session);
    told.set(session, text);
    return text !== before;
  };
  return {
    data: [
      tell(command, (session) => {
        const record = recordOf(session);
        isNews(session, record);
        return record;
      }),
    ],
    after(session) {
      const record = recordOf(session);
      if (isNews(session, record)) session.push(command, record);
    },
  };
}
