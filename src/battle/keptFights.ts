/*
 * Keeps battles in local storage so that a reloaded page can go on with them or learn that they
 * ended. Each player has one note, keyed by copy type, so a newer battle replaces the older one of
 * its kind. Saving and removing read the whole note, change one entry and write it back, while
 * taking empties it. JSON loses classes, so `write` marks identities and messages and `revive`
 * rebuilds them.
 */
import { Lang } from '#core/config/Lang';
import { Framework } from '#core/device/Framework';
import { LocalStorageUtil } from '#core/device/LocalStorageUtil';
import { ClockManager } from '#core/time/ClockManager';
import { isRecord } from '#core/values/readRecord';
import { Identity, Identity12 } from '#net/Identity';
import { messages, record } from '#net/records';
import { type SFightAction, SFightActionEnd, SFightInfo } from '#protocol/fight';
import { CopyType } from '#rules/copies/CopyType';
import { ownKey } from '#rules/player/ownKey';
import type { Battle, RunningFight } from './Fights';

/** Kinds of battles that go on without their page. */
const isNeedCache = (copyType: number): boolean => copyType === CopyType.GuildBoss || copyType === CopyType.GradeMatch;
const KEY = '__fightData';

interface Kept {
  info: SFightInfo;
  actions: SFightAction[];
  /** Server time of the first moment and of the end. */
  time: number;
  endTime: number;
  copyId: number;
  /** What leads back into the copy. */
  copyData: Way;
}
type Way = Pick<Battle, 'copyType' | 'mapId' | 'params'>;

/** Records are written with the names of their fields, and with that of their class. */
function write(all: Record<string, Kept>): void {
  // The spread copies own fields only, so `sign` and the class name are added by hand. The walk
  // goes on into the copy, which marks nested messages as well.
  const plain = (_key: string, value: unknown): unknown => {
    if (value instanceof Identity || value instanceof Identity12) return { ...value, sign: value.sign };
    const isMessage = isRecord(value) && typeof value.__id === 'function';
    return isMessage ? { ...value, constructor: { name: value.constructor.name } } : value;
  };
  LocalStorageUtil.setItem(ownKey(KEY), JSON.stringify(all, plain));
}
/**
 * The parser calls this from the innermost value outwards, so the fields of a message are rebuilt
 * before the message itself.
 */
function revive(_key: string, value: unknown): unknown {
  if (!isRecord(value)) return value;
  if (typeof value.sign === 'string' && 'proxy' in value)
    return ('tag' in value ? Identity12 : Identity).parse(value.sign);
  // `in` would be true of plain objects too, since they inherit a `constructor`.
  if (!Object.hasOwn(value, 'constructor')) return value;
  const { constructor: type, ...fields } = value;
  return record(messages.msgs![type.name] as new () => Record<string, unknown>, fields);
}
function getCacheFightData(): Record<string, Kept> {
  try {
    const all: unknown = JSON.parse(LocalStorageUtil.getItem(ownKey(KEY)) || '{}', revive);
    // Checked entry by entry, so a damaged battle is dropped without losing the others.
    const isWhole = (kept: unknown): boolean =>
      isRecord(kept) && kept.info instanceof SFightInfo && isRecord(kept.copyData) && Array.isArray(kept.actions);
    if (isRecord(all)) return Object.fromEntries(Object.entries(all).filter(([, kept]) => isWhole(kept))) as never;
  } catch (error) {
    Framework.log(Lang.get('获取缓存战斗数据异常'), error);
  }
  return {};
}

/** Saves a battle whose end is known, until it is over. */
export function cacheFightData({ fight, copyId, copyType, mapId, params }: Battle): void {
  // Without a known end there is no `endTime` to tell later whether the battle is over.
  if (!fight?.end || !isNeedCache(copyType)) return;
  const { info, actions, begun: time, end } = fight;
  // Begun at 1,000,000 with an end at clock 90,000, it is over at 1,090,000.
  const kept = { info, actions, time, endTime: time + end.clock, copyId, copyData: { copyType, mapId, params } };
  write({ ...getCacheFightData(), [copyType]: kept });
}
export function removeCacheFightData(copyType: number): void {
  if (!isNeedCache(copyType)) return;
  const { [copyType]: _gone, ...others } = getCacheFightData();
  write(others);
}
/** The battles that an earlier page has saved: those still running, and the copies of those that have ended. */
export function takeKeptFights(): { running: { fight: RunningFight; way: Way }[]; ended: number[] } {
  const all = Object.values(getCacheFightData());
  // Whatever is still running has to be saved again to outlast another reload.
  write({});
  const now = ClockManager.inst.nowMillisecond;
  // The `<=` is worked out before the `===`: the first pass keeps those over, the second the rest.
  // A battle that ends at this very moment counts as ended.
  const [ended, running] = [true, false].map((isOver) => all.filter(({ endTime }) => endTime <= now === isOver));
  return {
    running: running!.map(({ info, actions, copyId, time, copyData }) => {
      // The end isn't stored separately but found among the actions, which works because `revive`
      // has restored their classes.
      const end = actions.findLast((action) => action instanceof SFightActionEnd) as SFightActionEnd;
      return { fight: { info, copyId, actions, end, begun: time }, way: copyData };
    }),
    ended: ended!.map(({ copyId }) => copyId),
  };
}
