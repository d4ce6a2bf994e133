import { enterBy } from '#battle/copies/entries';
import { FightLogic } from '#battle/FightLogic';
import { Fights, type RunningFight } from '#battle/Fights';
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { ModuleType } from '#core/screens/ModuleType';
import { PanelType } from '#core/screens/PanelType';
import { copyTable } from '#core/tables/t_copy';
import { skillTable } from '#core/tables/t_skill';
import { ClockManager } from '#core/time/ClockManager';
import { timer } from '#engine/stage/Timer';
import { NetProxy } from '#protocol/NetProxy';
import { CopyConfig, TEST_COPY } from '#rules/copies/CopyConfig';
import { CopyType } from '#rules/copies/CopyType';
import { TestOptType } from '#rules/player/RoleCache';
import type { HeadObject } from '#scene/fighters/HeadObject';
import { G } from '#scene/G';
import { HandupLogic } from '#scene/HandupLogic';
import { ViewManager } from '#ui/ViewManager';
import { Alert, AlertType } from '#ui/views/Alert';
import { Chronicle } from './Chronicle';
import { fightTest } from './FightTestCache';

const FAST = 4;
const OPENS_AGAIN = 100;

enterBy(CopyType.Test, (_copy, ask: () => void) => ask());
const bossMap = (): number | undefined => CopyConfig.getMapId(Cache.handup.tcheckpoint?.copyMonsterId ?? 0);
const isTest = (fight?: RunningFight): boolean => fight?.info.copyType === CopyType.Test && !fight.video;

/** The battle of the test bench. It stays on the scene when it is over, so that it can be started again. */
export class TestBattle {
  private chronicle?: Chronicle;
  private told?: RunningFight;
  private isOver = false;
  private isLeaving = false;
  private isHeld = false;
  private isHurried = false;
  /** The usual end of a battle. */
  private readonly settle: (fight: RunningFight) => void;

  constructor(private readonly logic = FightLogic.ins) {
    const { ins: fights } = Fights;
    const { finished, over } = { finished: logic.finished!, over: fights.over! };
    this.settle = finished;
    logic.finished = (fight) => (isTest(fight) ? this.finish(fight) : finished(fight));
    fights.over = (fight) => {
      if (!isTest(fight)) over(fight);
    };
    Dispatcher.on(LocalEventName.EnterCopy, this, this.onEnter);
    Dispatcher.on(LocalEventName.ExitCopy, this, this.onExit);
    Dispatcher.on(LocalEventName.ModuleShowed, this, this.onShowed);
    timer.frameLoop(1, this, this.tick);
  }

  set mapId(mapId: number) {
    fightTest.mapId = mapId;
  }
  /** Ends other battles, prepares the scene, and opens the line-ups. */
  open(): void {
    this.forget();
    fightTest.clear();
    HandupLogic.ins.stop();
    ViewManager.closeAll();
    ViewManager.showView(ModuleType.FightTest);
    ViewManager.showView(ModuleType.FightTest, PanelType.FightTestFormatView);
    ViewManager.hideView(ModuleType.Test);
    G.sceneManager.gameScene.removePlayer();
    G.sceneManager.loadSceneById(fightTest.mapId);
  }

  // ---- beginning and end

  /** Whether a battle runs; line-ups can't be changed then. */
  get isFighting(): boolean {
    return this.logic.isStart && !this.isOver;
  }
  private get isShown(): boolean {
    return isTest(this.logic.fight);
  }
  start(): void {
    if (this.isShown && !this.isOver) {
      this.restart();
      return;
    }
    const rivals = fightTest.getFightInfo();
    console.log('战斗数据', rivals);
    this.begin(fightTest.mapId, () => NetProxy.test.async_testFight(null, null, null, rivals.player1, rivals.player2));
  }
  /** The own party fights in any copy, whatever that asks for and brings. */
  enter(
    code: number,
    ask = () => NetProxy.test.async_test(null, null, null, TestOptType.EnterCopy, JSON.stringify({ code })),
  ): void {
    const copy = copyTable.all().find((row) => row.code === code);
    const mapId = copy?.type === CopyType.MainLine ? bossMap() : copy?.mapId;
    // the server tells what is wrong
    if (!mapId) {
      ask();
      return;
    }
    ViewManager.closeAll();
    ViewManager.hideView(ModuleType.Test);
    this.begin(mapId, ask);
  }
  private begin(mapId: number, ask: () => void): void {
    this.forget();
    Cache.copy.enterCopy(TEST_COPY, mapId, ask, { showFormat: false });
  }
  /** Starts the same battle from the beginning. */
  restart(): void {
    const fight = Fights.ins.of(CopyType.Test);
    fightTest.log.clearAtkLog();
    if (!fight) return;
    this.told = undefined;
    fight.begun = ClockManager.inst.nowMillisecond;
    if (this.isShown) this.logic.show(fight);
    else Cache.copy.isInCopyByType(CopyType.Test, true);
  }
  private forget(): void {
    fightTest.log.clearAtkLog();
    if (this.isShown) this.logic.stopCurFight(true);
    Cache.copy.removeCopyIdByType(CopyType.Test);
  }
  /** Ends the battle on the screen at once, whatever it is. */
  end(): void {
    if (this.logic.fight && !this.isShown) this.logic.skipCurFight();
    else this.leave();
  }
  /** Ends the battle without a result, and goes back to the march. */
  leave(): void {
    const { fight } = this.logic;
    this.isHeld = false;
    if (!fight || !isTest(fight)) {
      ViewManager.hideView(ModuleType.FightTest);
      return;
    }
    this.isLeaving = true;
    if (this.isOver) this.settle(fight);
    else this.logic.skipCurFight();
  }
  private finish(fight: RunningFight): void {
    if (this.isLeaving) this.settle(fight);
    if (this.isLeaving || this.logic.fight !== fight) return;
    this.isOver = true;
    this.isFast = false;
    this.chronicle?.write(Number.POSITIVE_INFINITY);
    this.isPaused = false;
    Alert.show(Lang.get('测试副本战斗结束'), { btnTypes: [AlertType.YES] });
    Dispatcher.event(LocalEventName.FightTestCopyEnd);
  }
  private onEnter(_copyId: number, copyType: number): void {
    const { fight } = this.logic;
    // every battle begins at normal speed
    this.isOver = this.isLeaving = this.isHeld = this.isHurried = false;
    if (copyType !== CopyType.Test || !isTest(fight)) return;
    if (this.told !== fight) {
      this.told = fight;
      fightTest.log.clearAtkLog();
      this.chronicle = new Chronicle(fight!, this.logic, fightTest.log, (skillId) => this.onAttack(skillId));
    }
  }
  /** When the battle's own screen opens, the line-ups close. */
  private onShowed(module: ModuleType): void {
    if (module === ModuleType.Copy && this.isShown)
      timer.once(OPENS_AGAIN, this, () => ViewManager.showView(ModuleType.FightTest));
  }
  private onExit(_copyId: number, copyType: number): void {
    if (copyType !== CopyType.Test) return;
    if (this.isLeaving) Dispatcher.raise(LocalEventName.EnterHandUp, true);
    else {
      // the server refused the line-ups: they open again, so that they can be changed
      ViewManager.hideView(ModuleType.Copy);
      ViewManager.showView(ModuleType.FightTest);
      ViewManager.showView(ModuleType.FightTest, PanelType.FightTestFormatView);
    }
  }

  // ---- while it goes on

  get isPaused(): boolean {
    return this.isHeld;
  }
  set isPaused(isPaused: boolean) {
    this.isHeld = isPaused;
    if (isPaused) this.logic.pause();
    else this.logic.resume();
  }
  get isFast(): boolean {
    return this.isHurried;
  }
  set isFast(isFast: boolean) {
    this.isHurried = isFast;
    this.logic.timeSpeed = isFast ? FAST : 1;
  }
  private onAttack(skillId: number): void {
    if (this.isHurried && !skillTable.get(skillId)?.basicAttack) Dispatcher.event(LocalEventName.FastTestFast);
  }
  private tick(): void {
    const { logic } = this;
    // the end of a close-up resumes the battle, so it is paused again
    if (this.isHeld && !logic.isPause) logic.pause();
    if (!this.isShown) return;
    if (logic.isStart && !this.isOver) this.chronicle?.write(logic.clock);
    for (const isOwn of [true, false])
      for (const fighter of logic.membersOf(isOwn)) {
        const life = fighter.hp.toFixed(1);
        if (fighter.headHp.heroName !== life) fighter.headHp.heroName = life;
        // other battles hide the names when they begin
        if (fighter.isShowHp && !fighter.isShowName) fighter.isShowName = true;
      }
  }
  /** The fighter on a cell of the line-ups. */
  fighterOn(isUp: boolean, cell: number): HeadObject | undefined {
    const side = this.logic.field.sides.find(({ self }) => self === isUp);
    return side?.getMemberByPosIndex(fightTest.cindex2sindex(cell));
  }
}
export const testBattle = new TestBattle();
