/*
 * Sends the robot requests to the server and reacts to the few answers that matter. Most calls
 * pass an empty callback, because the new state arrives as a push of its own and not in the
 * answer. Hatching opens a window, saving a plan tells the player and raises a local event, and
 * the two upgrades with a `done` hand control back to their caller.
 */
import { Lang } from '#core/config/Lang';
import { notices } from '#core/device/notices';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { ModuleType } from '#core/screens/ModuleType';
import { PanelType } from '#core/screens/PanelType';
import { timer } from '#engine/stage/Timer';
import { NetProxy } from '#protocol/NetProxy';
import { ViewManager } from '#ui/ViewManager';

/** Milliseconds between two checks. */
const LOOK = 200;
const nothing = (): void => {};

/** Requests about robots. The server pushes the changed state before it answers. */
export class RobotProxy {
  reqHatchEgg(uid: number): void {
    NetProxy.robot.async_setMachineEgg(this, nothing, null, uid);
  }
  reqSpeedUpHatchEgg(itemId: number, useMoney: boolean): void {
    NetProxy.robot.async_accelerateMachineEgg(this, nothing, null, itemId, useMoney);
  }
  /** Takes the hatched robot out of the core; asking twice does no harm. */
  reqBreakHatchEgg(): void {
    // An id of 0 ends here without a window. Otherwise the check repeats every 200 ms with the
    // same id until the home screen is shown, without sending the request again.
    const hatched = (id: number): void => {
      // right after the login the window waits until the home screen is open
      if (id && !ViewManager.isShow(ModuleType.Navbar)) timer.once(LOOK, this, () => hatched(id));
      else if (id) ViewManager.showView(ModuleType.Robot, PanelType.RobotCoreSucceedWindow, { id });
    };
    NetProxy.robot.async_breakMachineEgg(this, hatched, null);
  }
  reqUpgradeCore(): void {
    NetProxy.robot.async_upgradeMachineFactory(this, nothing, null);
  }
  reqMoveRobot(uid: number, position: number): void {
    NetProxy.robot.async_moveMachine(this, nothing, null, uid, 0, position);
  }
  /**
   * `done` runs on the answer, when the pushed state has already come, so it can draw from the
   * cache.
   */
  reqUpStar(uid: number, done: () => void): void {
    NetProxy.robot.async_upgradeMachineStar(this, done, null, uid);
  }
  reqUpgradeFactory(done: () => void): void {
    NetProxy.robot.async_upgradeFightFactory(this, done, null);
  }
  reqSaveMachinePosPlan(plan: number, places: Record<number, number>, isReplacing = false): void {
    NetProxy.robot.async_saveMachinePosPlan(this, () => this.saved(isReplacing), null, plan, places);
  }
  /** Places all robots of the party anew. */
  reqResetRobotPos(places: Record<number, number>): void {
    NetProxy.robot.async_resetMachinePos(this, nothing, null, places);
  }
  reqAssembleMachinePos(copyType: number, plan: number, team = 0): void {
    NetProxy.robot.async_assembleMachinePos(this, nothing, null, copyType, plan, team);
  }
  reqNamedPlan(plan: number, name: string): void {
    NetProxy.robot.async_namedPlan(this, nothing, null, plan, name);
  }

  /**
   * Runs once the server has answered. The flag changes just the wording; the event goes out for a
   * replacement as well as for a saved plan.
   */
  private saved(isReplacing: boolean): void {
    notices.roll(Lang.get(isReplacing ? '更换成功' : '方案保存成功'));
    Dispatcher.event(LocalEventName.RobotSavePlanSucceed);
  }
}
