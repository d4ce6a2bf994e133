/*
 * Connects training lessons with the server and the rest of the game. enterBy passes a chosen
 * Lesson to the proxy, which sends the challenge; the fight's end comes back separately as
 * CMD_COMPLETE_TRAIN. The controller then shows the result, marks the lesson as passed and tells
 * listeners. The contribute call registers the cache, proxy and controller, and loads the screens
 * through a dynamic import.
 */
import { CopyControllerBase } from '#battle/copies/CopyControllerBase';
import { enterBy } from '#battle/copies/entries';
import { FightResultInfo } from '#battle/results/FightResultInfo';
import { Cache } from '#core/cache/Cache';
import { LogUtil } from '#core/device/LogUtil';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { ModuleType } from '#core/screens/ModuleType';
import { PanelType } from '#core/screens/PanelType';
import { type TrainRow, trainTable } from '#core/tables/t_train';
import type { Refused } from '#net/calls';
import { GameProxy } from '#net/GameProxy';
import { NetEventName } from '#net/NetEventName';
import { requestFail } from '#net/requestFail';
import { CMD_COMPLETE_TRAIN, type SCompleteTrainCopy } from '#protocol/copyresult';
import { NetProxy } from '#protocol/NetProxy';
import { CMD_TRAIN_INFO } from '#protocol/player';
import { CopyType } from '#rules/copies/CopyType';
import { RewardUtil } from '#rules/items/RewardUtil';
import { contribute } from '#ui/contribute';
import { ViewManager } from '#ui/ViewManager';
import { TrainingCache } from './TrainingCache';

/**
 * These declarations only add types. The objects behind them come from the contribute call below,
 * so a name has to be kept the same in both.
 */
declare module '#core/cache/Cache' {
  interface Caches {
    training: TrainingCache;
  }
}
declare module '#net/GameProxy' {
  interface Proxies {
    training: TrainingProxy;
  }
}
declare module '#ui/ViewManager' {
  interface Opens {
    [PanelType.TrainSelectWindow]: TrainRow;
    [PanelType.TrainingWindow]: TrainRow | null;
  }
}
declare module '#core/events/Dispatcher' {
  interface Events {
    /** A hero was dropped on another place. */
    [LocalEventName.TrainingMoveItem]: [from: number, to: number];
  }
}
/** The heroes of a lesson and their places. */
export interface Lesson {
  trainID: number;
  arrangeId: number;
  /**
   * Maps the hero's id to the place, not the other way round: { 101: 2 } puts hero 101 on place 2.
   * One kind of hero can therefore appear once.
   */
  selectHeroPos: Record<number, number>;
}

class TrainingProxy {
  trainChanlege(trainID: number, arrangeId: number, selectHeroPos: Record<number, number>): void {
    // A granted request is just logged.
    const granted = (): void => LogUtil.debug('进入挑战');
    const refused: Refused = (code, text) => {
      LogUtil.debug(`TrainingProxy error async_trainChallenge 错误码：${code}`);
      requestFail(code, text);
    };
    NetProxy.training.async_trainChallenge(this, granted, refused, trainID, arrangeId, selectHeroPos);
  }
}

class TrainingController extends CopyControllerBase {
  readonly copyType = CopyType.Training;

  override initServer(): void {
    this.addQueryMsg(CMD_TRAIN_INFO, ({ passIds }) =>
      Cache.training.hear('sCompleteTrainCopy', passIds, NetEventName.TrainingInfoUpdate),
    );
    this.addCopyCompleteMsg(CMD_COMPLETE_TRAIN, this.onComplete);
  }
  private onComplete(record: SCompleteTrainCopy): void {
    const { training } = Cache;
    const { trainId, pass, failed } = record;
    const result = new FightResultInfo().initBySCompleteCopy(record);
    // The table's rewards are set only for a pass that isn't marked as failed; otherwise the
    // result keeps what initBySCompleteCopy gave it.
    if (pass && !failed) result.rewards = RewardUtil.parseConsumeToItemDatas(trainTable.get(trainId)?.rewards);
    ViewManager.showView(ModuleType.FightResult, null, { result });
    if (pass) {
      // Builds a new record with the lesson added. Spreading undefined is allowed, so this also
      // works before the server has sent the list: lesson 7 then gives { 7: 1 }.
      training.sCompleteTrainCopy = { ...training.sCompleteTrainCopy, [trainId]: 1 };
      Dispatcher.event(NetEventName.TrainingInfoUpdate);
    }
    // Has to follow the update above, so that the lesson just passed counts. It runs after a lost
    // fight too, so the event can be raised again once all lessons are passed.
    if (training.isAllmissionFinish()) Dispatcher.event(LocalEventName.TrainingAllFinish);
  }
  protected override leadBack(): void {
    ViewManager.showView(ModuleType.Training);
  }
}

// The lesson is the object that HeroSelectWindow gives to enterCopy; its three fields become the
// arguments of the request.
enterBy(CopyType.Training, (_copy, { trainID, arrangeId, selectHeroPos }: Lesson) =>
  GameProxy.training.trainChanlege(trainID, arrangeId, selectHeroPos),
);
contribute({
  caches: { training: TrainingCache },
  proxies: { training: TrainingProxy },
  controllers: { Training: TrainingController },
  screens: { Training: () => import('./screens') },
});
