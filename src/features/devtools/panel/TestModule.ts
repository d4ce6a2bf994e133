/*
 * Runs the game master's commands and shows the message log. The commands come from testLog;
 * choosing one fills the parameter list, and run reads the typed values back from those rows.
 * Depending on its type a command is carried out in the client, sent to the server as a type with
 * a JSON object, or both. While the window is shown, a timer refreshes the server's clock every
 * second, and hiding the window stops it.
 */
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { Framework } from '#core/device/Framework';
import { notices } from '#core/device/notices';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { ModuleType } from '#core/screens/ModuleType';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { ClockManager } from '#core/time/ClockManager';
import { DateUtil } from '#core/time/DateUtil';
import { timer } from '#engine/stage/Timer';
import { GameProxy } from '#net/GameProxy';
import { NetProxy } from '#protocol/NetProxy';
import { TestOptType } from '#rules/player/RoleCache';
import type { Main, TestParamItem as ParamFields } from '#ui/fields/Test';
import { guide } from '#ui/hooks/guide';
import { ListRenderer } from '#ui/parts/ListRenderer';
import { BaseWindow } from '#ui/views/BaseWindow';
import { LayerManager } from '#ui/views/LayerManager';
import type { TestBattle } from '../bench/TestBattle';
import { type MsgLog, type TestOpt, type TestParam, testLog } from './TestCache';

const MESSAGES = 3;
const INDENT = 6;
const BENCH_MAP = 103;

/**
 * Loads the battle bench when a command first needs it. The module is evaluated once, so later
 * calls get the same object.
 */
const bench = async (): Promise<TestBattle> => (await import('../bench/TestBattle')).testBattle;

export class TestOptItem extends ListRenderer<TestOpt> {
  override setData(option: TestOpt): void {
    super.setData(option);
    this.title = option.txt;
  }
}
export class TestParamItem extends ListRenderer<TestParam, ParamFields> {
  override setData(param: TestParam): void {
    super.setData(param);
    this.title = param.name;
    // A reused row would otherwise keep the text typed for another command.
    this.view.input_value.text = '';
  }
  get value(): string | number {
    const text = this.view.input_value.text.trim();
    // Only parameters announced as int become numbers: an empty field gives 0, and text that is no
    // number gives NaN, which JSON writes as null. The client's own commands carry no type, so
    // their values stay text.
    return this.getData()?.type === 'int' ? Number(text) : text;
  }
}
export class TestMsgLogItem extends ListRenderer<MsgLog> {
  override setData(log: MsgLog): void {
    super.setData(log);
    this.title = `${log.date} [${log.code}] [${testLog.getCmd(log.code)}]`;
  }
}

/** Commands to the server, items by name, test payments, and a log of the messages. */
export class TestModule extends BaseWindow<Main> {
  constructor() {
    super(PackNameEnum.Test, 'Main', ModuleType.Test, LayerManager.UI_Lock);
  }
  override initOptUI(): void {
    const { view } = this;
    view.list_opt.on('clickItem', this, this.choose);
    view.btn_ok.onClick(this, () => {
      const option = view.list_opt.selectedData as TestOpt | undefined;
      if (option) this.run(option);
      else notices.roll(Lang.get('请先选择操作类型'));
    });
    view.c1.on('changed', this, () => {
      // The log is copied when its page opens. Messages that arrive later show up after the next
      // search or change of page.
      if (view.c1.selectedIndex === MESSAGES) view.list_msgLog.setVirtualData(testLog.getMsgLogs());
    });
    view.input_searchMsg.on('input', this, () => {
      // Matches the message's code, not the command name shown beside it. An empty search finds
      // everything.
      view.list_msgLog.setVirtualData(testLog.searchMsgLog(view.input_searchMsg.text));
    });
    view.btn_clearMsg.onClick(this, () => {
      // Empties the list on screen only; testLog keeps its messages, and the next search brings
      // them back.
      view.list_msgLog.setVirtualData([]);
    });
    view.list_msgLog.on('clickItem', this, () => {
      const { content = '' } = (view.list_msgLog.selectedData as MsgLog | undefined) ?? {};
      // Messages without arguments have empty content, which JSON.parse would reject, so the text
      // shown before stays.
      if (content) view.txt_msgContent.text = JSON.stringify(JSON.parse(content), null, INDENT);
    });
  }
  override updateAll(): void {
    // Has to run before the list is filled, because it replaces the optDatas array instead of
    // changing it.
    testLog.updateTestOpt(Cache.role.testList);
    this.view.list_opt.data = testLog.optDatas;
    this.view.list_param.data = [];
    this.showClock();
    timer.loop(1000, this, this.showClock);
  }
  override onHide(data?: unknown): void {
    timer.clear(this, this.showClock);
    super.onHide(data);
  }
  private showClock(): void {
    const { serverOpenDate, serverOpenDateNum, nowMillisecond } = ClockManager.inst;
    const write = (time: number): string => DateUtil.format('yyyy-MM-dd HH:mm:ss', ClockManager.newDateInServer(time));
    this.view.txt_serverDate.text = serverOpenDate ? write(serverOpenDate.getTime()) : '';
    this.view.txt_serverDay.text = `${Lang.get('开服天数：')}${serverOpenDateNum}`;
    this.view.txt_serverTime.text = write(nowMillisecond);
  }

  private choose(): void {
    const option = this.view.list_opt.selectedData as TestOpt;
    this.view.list_param.data = option.params ?? [];
    // A command without parameters runs as soon as it is clicked; the others wait for the button.
    if (!option.params?.length) this.run(option);
  }
  private run({ type, params = [] }: TestOpt): void {
    const { list_param: list } = this.view;
    // Row i is taken to belong to parameter i, so the parameter list must still show the rows of
    // this same command.
    const values = Object.fromEntries(
      params.map(({ name }, i) => [name, (list.getItemByIndex(i) as unknown as TestParamItem).value]),
    );
    if (type === TestOptType.Province) {
      // Read by position, since the labels that serve as keys here pass through Lang. The fight
      // command below does the same.
      const [province, city] = Object.values(values).map((value) => Math.trunc(Number(value)));
      GameProxy.chat.setProvince(province!, city!);
      return;
    }
    if (type === TestOptType.FightTest) {
      const [isOpen, mapId] = Object.values(values).map(Number);
      console.log('战斗调试', isOpen === 1);
      void bench().then((battle) => {
        // An empty field gives 0 and so selects the default map.
        battle.mapId = mapId || BENCH_MAP;
        // Only 1 opens the battle; any other value, an empty field included, leaves it.
        if (isOpen === 1) battle.open();
        else battle.leave();
      });
      return;
    }
    if (type === TestOptType.EnterCopy) {
      // Sending is handed over as a callback, so the command reaches the server only if the battle
      // bench calls it.
      void bench().then((battle) => battle.enter(Number(values.code), () => this.send(type, values)));
      return;
    }
    // Neither of these two commands returns early: the client begins the guide or story, and the
    // server gets the command as well. For a guide, 12.7 becomes 12, and text that is no number
    // becomes 0.
    if (type === TestOptType.Guide) guide.jump(Math.trunc(Number(values.guideId)) || 0);
    if (type === TestOptType.Plot) Dispatcher.raise(LocalEventName.StoryPlay, Math.trunc(Number(values.plotId)));
    this.send(type, values);
  }
  private send(type: string, values: Record<string, string | number>): void {
    Framework.log(type, values);
    NetProxy.test.async_test(
      this,
      () => notices.roll(Lang.get('操作成功')),
      (code) => {
        notices.roll(Lang.get('操作失败'));
        Framework.log(`async_test failure: ${code}`);
      },
      type,
      JSON.stringify(values),
    );
  }
}
