import { SCompleteCopy } from '#protocol/copyresult';
import { CMD_FIGHT_ACTION_LIST, CMD_FIGHT_INFO, SFightActionList } from '#protocol/fight';
import { type Battle, type Challenger, fight } from './battle';
import { type Family, Refusal } from './family';
import { partyOf } from './heroes';
import type { Session } from './Session';

const NOT_FOUGHT = 31;

export interface Fought extends Battle {
  copyType: number;
  copyCode: number;
  /** What the family wants to remember until the battle has been watched. */
  goal: unknown;
}
/** Battles that are being watched, the latest of each kind. */
const running = new Map<number, Map<number, Fought>>();
const settlers: Record<number, (session: Session, fought: Fought) => void> = {};

/** What a battle of a kind brings. A family says it once. */
export function settle(copyType: number, settler: (session: Session, fought: Fought) => void): void {
  settlers[copyType] = settler;
}
/** Fights to the end at once; the page plays it back and then asks for the outcome. */
export function enter(
  session: Session,
  copyType: number,
  foes: readonly Challenger[],
  foeName: string,
  goal?: unknown,
): Fought {
  const fought = {
    ...fight(session, copyType, partyOf(session, copyType), foes, foeName),
    copyType,
    copyCode: 0,
    goal,
  };
  const own = running.get(session.player.id) ?? new Map<number, Fought>();
  running.set(session.player.id, own.set(copyType, fought));
  session.push(CMD_FIGHT_INFO, fought.info);
  session.push(CMD_FIGHT_ACTION_LIST, Object.assign(new SFightActionList(), { actions: fought.actions }));
  return fought;
}
/** What every completion record begins with. */
export const completed = <R extends SCompleteCopy>(record: R, { copyCode, won, statistics }: Fought): R =>
  Object.assign(record, { copyCode, failed: !won, forceStatistics: statistics });

export const copies: Family<object> = {
  name: 'copies',
  start: () => ({}),
  calls: {
    'RPC_Copy_Proxy.async_finishCopy': (session, copyCode) => {
      const own = running.get(session.player.id);
      const fought = [...(own?.values() ?? [])].at(-1);
      if (!fought) throw new Refusal(NOT_FOUGHT);
      own!.delete(fought.copyType);
      settlers[fought.copyType]?.(session, { ...fought, copyCode });
    },
  },
};
void SCompleteCopy;
