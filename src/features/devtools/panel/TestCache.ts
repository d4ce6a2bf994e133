import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { DateUtil } from '#core/time/DateUtil';
import { messages } from '#net/records';
import { type TestOption, TestOptType } from '#rules/player/RoleCache';

export interface TestParam {
  name: string;
  type?: string;
}
/** A command of the game master's panel. */
export interface TestOpt {
  txt: string;
  type: string;
  params?: TestParam[];
}
export interface MsgLog {
  code: string;
  /** The arguments as JSON; empty when there are none. */
  content: string;
  date: string;
}

/** Commands that the client carries out itself, or begins. */
const OWN: [label: string, type: string, ...params: string[]][] = [
  ['设置省市', TestOptType.Province, '省', '城'],
  ['战斗调试', TestOptType.FightTest, 'open(1/0)', 'mapId'],
  ['跳转指引', TestOptType.Guide, 'guideId'],
  ['跳转剧情', TestOptType.Plot, 'plotId'],
];
const own = (): TestOpt[] =>
  OWN.map(([label, type, ...params]) => ({
    txt: Lang.get(label),
    type,
    params: params.map((name) => ({ name: Lang.get(name) })),
  }));

/** The commands of the panel, and a log of the messages to and from the server. */
export class TestCache {
  optDatas = own();
  readonly msgLogs: MsgLog[] = [];
  readonly cmds = new Map(
    Object.entries(messages.msgs ?? {}).flatMap(([name, command]) =>
      name.includes('CMD_') ? [[String(command), name] as const] : [],
    ),
  );

  /** Replaces the commands that the server announced; the client's own stand above them. */
  updateTestOpt(opts: readonly TestOption[]): void {
    const announced = opts.map(({ name, key, values }) => ({
      txt: name,
      type: key,
      params: values.map(([param, type]) => ({ name: param, type })),
    }));
    this.optDatas = [...own(), ...announced];
  }
  getCmd(code: string): string {
    return this.cmds.get(code) ?? code;
  }

  addMsgLog(code: string, content: string): void {
    this.msgLogs.push({ code, content, date: DateUtil.format('hh:mm:ss:S') });
  }
  /** The log, newest first. */
  getMsgLogs(): MsgLog[] {
    return this.msgLogs.toReversed();
  }
  searchMsgLog(value: string): MsgLog[] {
    return this.getMsgLogs().filter(({ code }) => code.includes(value));
  }
}

export const testLog = new TestCache();
Object.assign(Cache, { test: testLog });
