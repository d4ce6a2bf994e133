import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { record } from '#net/records';
import { SPlayerFeedbackBaseInfo, type SPlayerFeedbackData } from '#protocol/game';
import { NetProxy } from '#protocol/NetProxy';
import { LONGEST } from '#rules/player/messages';

/** Requests about gift codes and customer service. */
export class SettingProxy {
  /** Sends a text; a new question has the number 0. */
  feedback(num: number, content: string, about: Partial<SPlayerFeedbackBaseInfo>, done: (num: number) => void): void {
    const info = record(SPlayerFeedbackBaseInfo, about);
    NetProxy.game.async_feedback(this, done, null, num, content.slice(0, LONGEST), true, info);
  }
  /** Asks for a question by its number; 0 asks for all. */
  getFeedbackData(num: number, done: (data: SPlayerFeedbackData) => void): void {
    NetProxy.game.async_getFeedbackData(this, done, null, num);
  }
  /** Closes a question, or rates the answers with stars. */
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
