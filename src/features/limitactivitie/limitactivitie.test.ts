/*
 * Runs the activity screens with real widgets and tables, but with caches filled by hand in place
 * of a server. The two imports without names matter for their effects: they register the gates,
 * the module and the cells that the tests create by name. The caches are made once for all tests,
 * so activities added in one test still run in the next unless they are deleted, and some
 * expectations depend on that order.
 */
import { readFileSync } from 'node:fs';
import { beforeAll, expect, test, vi } from 'vitest';
import { Cache } from '#core/cache/Cache';
import { OpenConfig } from '#core/config/OpenConfig';
import { notices } from '#core/device/notices';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { PanelType } from '#core/screens/PanelType';
import { activeTemplateTargetTable } from '#core/tables/t_active_template_target';
import { ClockManager } from '#core/time/ClockManager';
import { Color } from '#core/values/Color';
import { UIPackage } from '#engine/interface/UIPackage';
import { Tween } from '#engine/stage/Tween';
import { record } from '#net/records';
import { SActiveTemplateInfo, SActiveTemplateUpdate } from '#protocol/activity';
import { SHerosGatherAward } from '#protocol/festival';
import { SUpLevelGift } from '#protocol/fund';
import { SRechargeInfo } from '#protocol/recharge';
import { SDianShiCoinActive } from '#protocol/target';
import { SAccumRechargeInfo, SContinousTopUpRebateInfo } from '#protocol/topup';
import { ActiveTemplateCache } from '#rules/activities/ActiveTemplateCache';
import { StageState } from '#rules/activities/stages';
import { FuiUtil } from '#ui/packages/FuiUtil';
import type { GList } from '#ui/parts/GList';
import { HtmlUtil } from '#ui/parts/HtmlUtil';
import { showRunLeft, type TimerText } from '#widgets/cells/timers';
import type { StepRow } from '#widgets/steps/StepsPage';
import { openWidgets } from '../../../test/openWidgets';
import './limitactivitie';
import './screens';
import { LimitActiveCache } from './LimitActiveCache';
import { type LimitActiveButton, LimitActivitieModule } from './views/LimitActivitieModule';
import type { LimitRiseLevelCell } from './views/LimitRiseLevelGiftView';
import type { LimitMidasTouchCell } from './views/stepPages';

const [DAYS, RECHARGE, TOUCH, GIFTS] = [10001, 10101, 19601, 19301];
const [ADD, DELETE] = [1, 3];

/**
 * Plays an update from the server. The records carry nothing but the id, so a run that needs an
 * end has to be added in another way.
 */
function change(updateType: number, ...ids: number[]): void {
  const updateList = ids.map((config_id) => record(SActiveTemplateInfo, { config_id }));
  Cache.activeTemplate.onActiveTemplateUpdate(record(SActiveTemplateUpdate, { updateType, updateList }));
}
beforeAll(async () => {
  await openWidgets();
  // Reads a built asset by a path relative to the working directory, so the assets must be built
  // before the tests run.
  UIPackage.addPackage(readFileSync('build/assets/fui/ui/LimitActivitie.bin', 'utf8'));
  // With every function reported as open, the tabs depend on the activities alone.
  vi.spyOn(OpenConfig, 'isOpen').mockReturnValue(true);
  // The empty objects stand for caches that the code reads without needing content at first; the
  // tests put sRechargeInfo into recharge themselves.
  Object.assign(Cache, {
    activeTemplate: new ActiveTemplateCache(),
    limitActicitie: new LimitActiveCache(),
    skinShop: {},
    recharge: {},
  });
});

test('there is a tab for each activity that runs; one that ends gives way to the next', () => {
  Cache.limitActicitie.accumRechargeInfo = record(SAccumRechargeInfo, { activeId: RECHARGE });
  Cache.limitActicitie.DianShiCoinInfo = record(SDianShiCoinActive, { activeId: TOUCH, num: 25, gotReward: [1, 2] });
  change(ADD, RECHARGE, TOUCH);
  const module = new LimitActivitieModule();
  const said = vi.spyOn(notices, 'roll');
  module.show();
  module.openTab(null);
  // Moves running tweens on before the scale of the buttons is read.
  Tween.advance(1000);
  const buttons = (module.view.list_tab.children as LimitActiveButton[]).filter(({ visible }) => visible);
  // The tabs keep an order of their own: the recharge activity was named first in the update, yet
  // its card comes second.
  expect(buttons.map(({ scaleX, title }) => [title, scaleX])).toEqual([
    ['点石成金', 1],
    ['累计充值', 1],
  ]);
  const rows = module.curPanel!.getGObject<GList>('touchList')!.children as LimitMidasTouchCell[];
  // The count is capped at what a row needs: 25 touches read 20/20 where 20 are needed and 3/3
  // where 3 are, but 25/30 and 25/40 while touches are still lacking. The row that needs 3 stands
  // last although it needs the least.
  expect(rows.map(({ view }) => view.haveCountTxt!.text)).toEqual(['20/20', '25/30', '25/40', '3/3']);
  // The open tab is the one that ends here, so the player has to be told once and moved to the tab
  // that is left.
  change(DELETE, TOUCH);
  expect(said).toHaveBeenCalledExactlyOnceWith('该活动已结束！');
  expect(module.curType).toBe(PanelType.LimitTotalRechargeView);
});

test('who pays day by day reads until when the days count; what never ends counts nothing down', () => {
  // A day has 86,400,000 milliseconds, so the run ends exactly three days from now and the timer
  // must read three days, no hours and no minutes.
  const run = record(SActiveTemplateInfo, {
    config_id: DAYS,
    endDt: ClockManager.inst.nowMillisecond + 3 * 86_400_000,
  });
  Cache.activeTemplate.addInfo(run);
  Cache.limitActicitie.seriesRechargeInfo = record(SContinousTopUpRebateInfo, { activeId: DAYS });
  const module = new LimitActivitieModule();
  module.show();
  module.openTab({ tabType: PanelType.LimitSeriesRechargeGiftView });
  const timerText = module.curPanel!.getGObject<TimerText>('timerText')!;
  expect([timerText.visible, timerText.title]).toEqual([true, '3天0时0分']);
  // three days are left, so nobody is led to pay for the gifts after seven and twelve
  const rows = module.curPanel!.getGObject<GList>('itemList')!.children as StepRow[];
  expect(rows.map(({ view }) => view.btn_cancel.visible)).toEqual([true, false, false]);
  // nor is anybody to pay twice a day
  Cache.recharge.sRechargeInfo = record(SRechargeInfo, { todayRecharge: 60 });
  Cache.limitActicitie.seriesRechargeInfo.indexMap = { 1: 1 };
  // The rows were fetched before this second show, so the check also relies on the list filling
  // the same cells again.
  module.curPanel!.show();
  expect(rows[0]!.view.btn_cancel.visible).toBe(false);
  // An end of 0 means that the run has none, and the timer has to vanish instead of counting down
  // to a moment long past.
  run.endDt = 0;
  showRunLeft(timerText, run);
  expect(timerText.visible).toBe(false);
  // Takes the run out of the shared cache again; left in, it would keep a tab open in the later
  // test that expects none.
  change(DELETE, DAYS);
});

// Three rules are covered. A cell for total payments colours the paid amount, red at 12.5 of 30,
// and caps it, so 350 reads 30. The target cell caps 12 of 10 to 10/10 without colour. An
// open-ended row shows 12/10 uncapped, since going beyond the need counts there.
test.each([
  ['LimitTotalRechargeCell', { have: 12.5, need: 30 }, `（${HtmlUtil.color(12.5, Color.Red)}/30）`],
  ['LimitTotalRechargeCell', { have: 350, need: 30 }, `（${HtmlUtil.color(30, Color.Color_12)}/30）`],
  ['LimitTargetCell', { have: 12, need: 10 }, '(10/10)'],
  ['HeroGatherItem', { have: 12, need: 10, isOpenEnded: true }, `(${HtmlUtil.color('12/10', Color.Color_12)})`],
])('%s shows how far %o is', (name, progress, text) => {
  const row = FuiUtil.createObject(PackNameEnum.LimitActivitie, name) as StepRow;
  row.setData({ ...progress, title: '', rewards: '', state: StageState.Going, claim() {}, go() {} });
  expect(row.view.missionProgress!.text).toBe(text);
});

test('the client knows which activities have their tab, and when none has', () => {
  const { limitActicitie } = Cache;
  const see = () => [limitActicitie.isAllActiveClose, limitActicitie.viewOpenState[PanelType.LimitMidasTouchView]];
  change(ADD, TOUCH);
  expect(see()).toEqual([false, true]);
  // The recharge activity still runs from the first test, so both have to be deleted before no tab
  // is left.
  change(DELETE, RECHARGE, TOUCH);
  expect(see()).toEqual([true, false]);
});

// The payments of today count only while the run itself reports 0. The third row proves it: 50 in
// the run and 60 today give no dot, whereas the sum or the larger of the two would reach the
// reward that 60 earns in the other rows.
test.each([
  [0, 0, 0],
  [0, 60, 1],
  [50, 60, 0],
  [60, 0, 1],
])('with %i paid during the run and %i today, the rewards for payments have %i red dots', (rechaege, today, dots) => {
  // The test before removed this activity, so it has to be added again for its reward to count.
  change(ADD, RECHARGE);
  Cache.limitActicitie.accumRechargeInfo = record(SAccumRechargeInfo, { activeId: RECHARGE, rechaege });
  Cache.recharge.sRechargeInfo = record(SRechargeInfo, { todayRecharge: today });
  expect(Cache.limitActicitie.isLimitTotalRechargeRed()).toBe(dots);
});

// The key alone says nothing about a claim; its value decides. Gift 1 is listed as false and stays
// claimable, gift 2 is true and is claimed. Three heroes for a need of three also show that
// reaching the number exactly is enough.
test('a reward for gathered heroes whose mark is false can still be claimed', () => {
  Cache.limitActicitie.sHeroGatherInfo = record(SHerosGatherAward, {
    heroNumber: 3,
    gift_Infos: { 1: false, 2: true },
  });
  const states = [1, 2].map((id) => Cache.limitActicitie.heroState({ id, heroesNeeded: 3 }));
  expect(states).toEqual([StageState.Claimable, StageState.Claimed]);
});

// A gift can be refused for two reasons. At level 40 with 30 taken none is left; at level 7 with
// none taken the level is too low. In both cases the button stays visible and a click answers with
// the reason.
test.each([
  ['已领完', 40, 30],
  ['未达到可领取等级', 7, 0],
])('the button of a gift for a level says %s', (words, level, taken) => {
  // The level is read through a getter, so the getter is replaced instead of a value being
  // assigned.
  vi.spyOn(Cache.role, 'level', 'get').mockReturnValue(level);
  Cache.limitActicitie.levelInfo = record(SUpLevelGift, { UpLevelGiftGotNum: { 8: taken } });
  const row = FuiUtil.createObject(PackNameEnum.LimitActivitie, 'LimitRiseLevelCell') as LimitRiseLevelCell;
  row.setData(activeTemplateTargetTable.where({ activeId: GIFTS })[0]!);
  // Clears the calls recorded by earlier tests and rows, so that exactly one call can be expected
  // from the click below.
  const said = vi.spyOn(notices, 'roll').mockClear();
  expect(row.view.btn_get.visible).toBe(true);
  row.view.btn_get.event('click', {});
  expect(said).toHaveBeenCalledExactlyOnceWith(words);
});
