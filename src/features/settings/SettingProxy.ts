import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { record } from '#net/records';
import { SPlayerFeedbackBaseInfo, type SPlayerFeedbackData } from '#protocol/game';
import { NetProxy } from '#protocol/NetProxy';
import { LONGEST } from '#rules/player/messages';

/** Gift codes, and the player's talk with the customer service. */
export class SettingProxy {
  /** A new question has the number 0. */
  feedback(num: number, content: string, about: Partial<SPlayerFeedbackBaseInfo>, done: (num: number) => void): void {
    const info = record(SPlayerFeedbackBaseInfo, about);
    NetProxy.game.async_feedback(this, done, null, num, content.slice(0, LONGEST), true, info);
  }
  /** One question by its number, or all for 0. */
  getFeedbackData(num: number, done: (data: SPlayerFeedbackData) => void): void {
    NetProxy.game.async_getFeedbackData(this, done, null, num);
  }
  /** Where a question stands, or the stars that the player gives. */
  setFeedbackStatus(num: number, status: number, done: () => void): void {
    const changed = (): void => {
      done();
      Dispatcher.event(LocalEventName.SettingFeedbackStatusUpdate);
    };
    NetProxy.game.async_setFeedbackStatus(this, changed, null, num, status);
  }
  getActiveCodeReward(code: string, done: () => void): void {
    NetProxy.game.async_getActivationCodeReward(this, done, null, code);
  }
}
