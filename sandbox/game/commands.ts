/** What developers may change by a command from the game master's panel: time, belongings, progress. */
import { checkpointTable } from '#core/tables/t_checkpoint';
import { type CopyRow, copyTable } from '#core/tables/t_copy';
import { copyMonsterTable } from '#core/tables/t_copy_monster';
import { levelTable } from '#core/tables/t_level';
import { missionTable } from '#core/tables/t_mission';
import { record } from '#net/records';
import { CMD_SYSTEM_NOTIFY, SSystemNotify } from '#protocol/notice';
import { CMD_SERVER_INFO } from '#protocol/session';
import { TEST_COPY } from '#rules/copies/CopyConfig';
import { CopyType } from '#rules/copies/CopyType';
import { ItemConfig } from '#rules/items/ItemConfig';
import { readRewards } from '#rules/items/rewardText';
import { MissionStatus } from '#rules/missions/MissionRecord';
import { MoneyId } from '#rules/player/MoneyId';
import { type Family, Refusal } from './family';
import { fight, foes } from './fights/battle';
import { copies, copyData, showBattle, tellCopyData } from './fights/copies';
import { switchActivity } from './goods/activities';
import { bag, give, owned, pay } from './goods/bag';
import { write } from './goods/letters';
import { openOrder, settlePayment } from './goods/purchases';
import { lineUpOf } from './people/lineUps';
import { setVip } from './people/player';
import { checkpointOf } from './rules/handup';
import { complete } from './rules/mission';
import type { Session } from './Session';
import { infoOf } from './server';
import { growTo } from './stages';
import { DAY, dayOf, MINUTE } from './time/calendar';

type Values = Record<string, string | number | null>;
interface Order {
  label: string;
  /** Names of the parameters; those with a star are texts, all others whole numbers. */
  values: string[];
  run(session: Session, values: (name: string) => number, texts: (name: string) => string): void;
}

/** Takes all that is there of some items. */
function clear(session: Session, ids: readonly number[]): void {
  pay(
    session,
    ids.map((id) => ({ id, count: owned(session, id) })).filter(({ count }) => count > 0),
  );
}
const stacksOf = (session: Session): number[] => [...new Set(session.of(bag).stacks.map(({ id }) => id))];
/** Tells all pages the new time and opening days. */
function tellTime(session: Session): void {
  const { world, player } = session;
  world.soon(() => {
    world.live(player.server);
    world.act(() => {
      for (const each of world.everyone(player.server)) if (each.isOnline) each.push(CMD_SERVER_INFO, infoOf(each));
    });
  });
}
function payOrder(session: Session): void {
  const order = openOrder(session);
  if (!order) throw new Refusal('OrderNotExist');
  settlePayment(session, order.id);
}

const ORDERS: Record<string, Order> = {
  add_system_minute: {
    label: '时间快进',
    values: ['minute'],
    run(session, value) {
      if (value('minute') < 0) throw new Refusal('BadParameter');
      session.conditions.clockAhead += value('minute') * MINUTE;
      tellTime(session);
    },
  },
  next_event: {
    label: '快进到下一事件',
    values: ['family*'],
    run(session, _, text) {
      const { world, player, now } = session;
      const planned = world.families.filter(({ name }) => [name, ''].includes(text('family')));
      const times = planned.map((family) => family.next?.(world, player.server) ?? Number.POSITIVE_INFINITY);
      const time = Math.min(...times);
      if (!Number.isFinite(time)) throw new Refusal('BadParameter');
      session.conditions.clockAhead += Math.max(0, time - now);
      tellTime(session);
    },
  },
  enter_copy: {
    label: '进入副本',
    values: ['code'],
    run(session, value) {
      const copy = copyTable.all().find(({ code }) => code === value('code'));
      if (!copy) throw new Refusal('RowMissing');
      fightFor(session, copy);
    },
  },
  modify_system_openday: {
    label: '开服天数',
    values: ['day'],
    run(session, value) {
      session.world.server(session.player.server).opened = dayOf(session.now) - (Math.max(1, value('day')) - 1) * DAY;
      tellTime(session);
    },
  },
  modify_person_openday: {
    label: '创角天数',
    values: ['day'],
    run(session, value) {
      session.touch().created = dayOf(session.now) - (Math.max(1, value('day')) - 1) * DAY;
    },
  },
  add_active: {
    label: '开启活动',
    values: ['activeId'],
    run: (session, value) => switchActivity(session, value('activeId'), true),
  },
  close_active: {
    label: '关闭活动',
    values: ['activeId'],
    run: (session, value) => switchActivity(session, value('activeId'), false),
  },
  change_player_data: {
    label: '成长到等级（完成后刷新页面）',
    values: ['level'],
    run: (session, value) => growTo(session, Math.min(levelTable.all().length, Math.max(1, value('level')))),
  },
  add_item: {
    label: '添加道具',
    values: ['itemId', 'itemNum'],
    run: (session, value) => give(session, [{ id: value('itemId'), count: value('itemNum') }]),
  },
  clear_item: { label: '清除道具', values: ['itemId'], run: (session, value) => clear(session, [value('itemId')]) },
  clear_money: {
    label: '清空货币',
    values: [],
    run: (session) => clear(session, Object.keys(session.of(bag).money).map(Number)),
  },
  clear_bag: { label: '清空背包', values: [], run: (session) => clear(session, stacksOf(session)) },
  add_exp: {
    label: '添加经验',
    values: ['exp'],
    run: (session, value) => give(session, [{ id: MoneyId.playerExp, count: value('exp') }]),
  },
  set_vip_level: { label: '设置VIP', values: ['level'], run: (session, value) => setVip(session, value('level')) },
  send_mail: {
    label: '发送邮件',
    values: ['title*', 'content*', 'items*'],
    run(session, _, text) {
      for (const { id, count } of readRewards(text('items'))) check(id, count);
      write(session, {
        sender: '指挥中心',
        title: text('title') || '测试邮件',
        content: text('content'),
        gifts: text('items'),
      });
    },
  },
  complete_mission: {
    label: '完成任务',
    values: ['missionId'],
    run: (session, value) => complete(session, [value('missionId')], MissionStatus.Completed),
  },
  commit_mission: {
    label: '提交任务',
    values: ['missionId'],
    run: (session, value) => complete(session, [value('missionId')], MissionStatus.Committed),
  },
  complete_series_mission: {
    label: '完成系列任务到',
    values: ['missionId'],
    run(session, value) {
      const last = missionTable.get(value('missionId'));
      const line = missionTable.where({ type: last?.type ?? -1 });
      const before = line
        .filter(({ series, step }) => series === last?.series && step <= (last?.step ?? 0))
        .toSorted((a, b) => a.step - b.step);
      complete(
        session,
        before.map(({ id }) => id),
        MissionStatus.Committed,
      );
    },
  },
  clear_copy_num: {
    label: '重置副本次数',
    values: [],
    run(session) {
      for (const group of Object.keys(session.of(copies).groups).map(Number)) {
        Object.assign(copyData(session, group), { enterNum: 0, payNum: 0, todayEnterCount: 0 });
        tellCopyData(session, group);
      }
    },
  },
  // the page has already started these by itself
  guide: { label: '', values: [], run: () => {} },
  plot: { label: '', values: [], run: () => {} },
  // a test run tells what it will pay before it orders
  recharege: { label: '', values: ['recharege'], run: () => {} },
  invented_pay: { label: '', values: ['value'], run: payOrder },
  unknow_recharge: { label: '', values: ['recharege'], run: payOrder },
  broadcast: {
    label: '系统广播',
    values: ['content*'],
    run(session, _, text) {
      const notice = record(SSystemNotify, { type: 1, content: text('content') });
      for (const each of session.world.everyone(session.player.server)) each.push(CMD_SYSTEM_NOTIFY, notice);
    },
  },
};
/** The player's party against whoever stands in a copy. Where players meet, it fights its mirror image. */
function fightFor(session: Session, { type, mapId, timeLimit: seconds }: CopyRow): void {
  const own = lineUpOf(session, type);
  if (!own.length) throw new Refusal('FormationEmpty');
  const guards =
    type === CopyType.MainLine
      ? checkpointTable.get(checkpointOf(session))?.copyMonsterId
      : copyMonsterTable.all().find((row) => row.mapId === mapId)?.id;
  const foe = guards ? foes(guards) : { name: '镜像', force: own };
  showBattle(session, TEST_COPY, fight(session, CopyType.Test, own, foe, { seconds }), undefined);
}
function check(id: number, count: number): void {
  if (!ItemConfig.getCfg(id)) throw new Refusal('RowMissing');
  if (!Number.isInteger(count) || count < 1) throw new Refusal('BadParameter');
}

export const commands: Family<object> = {
  name: 'commands',
  start: () => ({}),
  commands: Object.entries(ORDERS)
    .filter(([, { label }]) => label)
    .map(([key, { label, values }]) => ({
      name: label,
      key,
      values: values.map((name) => [name.replace('*', ''), name.endsWith('*') ? 'text' : 'int']),
    })),
  calls: {
    'RPC_Test_Proxy.async_test': (session, key, text) => {
      const order = Object.hasOwn(ORDERS, key) ? ORDERS[key] : undefined;
      if (!session.conditions.commands || !order) throw new Refusal('FeatureClosed');
      let values: Values;
      try {
        values = JSON.parse(text) as Values;
      } catch {
        throw new Refusal('BadParameter');
      }
      const number = (name: string): number => {
        const value = Number(values[name]);
        if (!Number.isSafeInteger(value)) throw new Refusal('BadParameter');
        return value;
      };
      if (key === 'add_item') check(number('itemId'), number('itemNum'));
      order.run(session, number, (name) => String(values[name] ?? ''));
    },
  },
};
