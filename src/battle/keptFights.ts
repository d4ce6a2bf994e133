import { Framework } from '#core/device/Framework';
import { LocalStorageUtil } from '#core/device/LocalStorageUtil';
import { ClockManager } from '#core/time/ClockManager';
import { isRecord } from '#core/values/readRecord';
import { ByteBuffer } from '#net/ByteBuffer';
import { record } from '#net/records';
import { type SFightActionEnd, SFightActionList, SFightInfo } from '#protocol/fight';
import { CopyType } from '#rules/copies/CopyType';
import { ownKey } from '#rules/player/ownKey';
import type { RunningFight } from './Fights';

/** Kinds of battles that go on without their page. */
const KEPT: readonly number[] = [CopyType.GuildBoss, CopyType.GradeMatch];
const KEY = '__fightData';

interface Kept {
  copyId: number;
  /** Server time of the first moment and of the end. */
  time: number;
  endTime: number;
  /** As the server sent them. */
  info: string;
  actions: string;
}

const pack = (message: SFightInfo | SFightActionList): string => {
  const data = new ByteBuffer();
  data.reInit();
  message.__write(data);
  return btoa([...data.toArrayBufferView()].map((byte) => String.fromCharCode(byte)).join(''));
};
function unpack<T>(text: string, type: { read(data: ByteBuffer): T }): T {
  const data = new ByteBuffer();
  const bytes = Uint8Array.from(atob(text), (letter) => letter.charCodeAt(0));
  data.reInit(bytes.buffer);
  return type.read(data);
}

function getCacheFightData(): Record<string, Kept> {
  const entries = Object.entries(LocalStorageUtil.readRecord(ownKey(KEY))).filter(([, kept]) => isRecord(kept));
  return Object.fromEntries(entries) as Record<string, Kept>;
}
function write(all: Record<string, Kept>): void {
  LocalStorageUtil.setItem(ownKey(KEY), JSON.stringify(all));
}

/** Saves a battle whose end is known, until it is over. */
export function cacheFightData({ info, actions, copyId, begun, end }: RunningFight): void {
  if (!end || !KEPT.includes(info.copyType)) return;
  const told = record(SFightActionList, { actions });
  const kept = { copyId, time: begun, endTime: begun + end.clock, info: pack(info), actions: pack(told) };
  write({ ...getCacheFightData(), [info.copyType]: kept });
}
export function removeCacheFightData({ info }: RunningFight): void {
  if (!KEPT.includes(info.copyType)) return;
  const { [info.copyType]: _gone, ...others } = getCacheFightData();
  write(others);
}
/** The battles that an earlier page has saved: those still running, and the copies of those that have ended. */
export function takeKeptFights(): { running: RunningFight[]; ended: number[] } {
  const all = Object.values(getCacheFightData());
  write({});
  const now = ClockManager.inst.nowMillisecond;
  const running = all.flatMap(({ info, actions, copyId, time, endTime }): RunningFight[] => {
    if (endTime <= now) return [];
    try {
      const told = unpack(actions, SFightActionList).actions as RunningFight['actions'];
      const end = told.at(-1) as SFightActionEnd;
      return [{ info: unpack(info, SFightInfo), copyId, actions: told, end, begun: time }];
    } catch (error) {
      Framework.log('获取缓存战斗数据异常', error);
      return [];
    }
  });
  return { running, ended: all.filter(({ endTime }) => endTime <= now).map(({ copyId }) => copyId) };
}
