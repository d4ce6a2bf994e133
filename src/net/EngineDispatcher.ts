import { EventDispatcher, type Listener } from '#engine/stage/EventDispatcher';

export enum EngineEventName {
  /** A name and a text: what went over the line, for developers. */
  TestAddLog = 'TestAddLog',
  /** A text for the player. */
  ShowMsgTip = 'ShowMsgTip',
  /** An error code, and what the server says to it. */
  ShowError = 'ShowError',
}

const channel = new EventDispatcher<EngineEventName>();

/** What the session tells, on a channel apart from the game's bus. */
export class EngineDispatcher {
  static on(type: EngineEventName, caller: unknown, listener: Listener, args: unknown[] | null = null): void {
    channel.on(type, caller, listener, args ?? undefined);
  }
  static off(type: EngineEventName, caller: unknown, listener: Listener): void {
    channel.off(type, caller, listener);
  }
  /** A list as data reaches the listeners as separate arguments. */
  static event(type: EngineEventName, data: unknown = null): void {
    if (Array.isArray(data)) channel.event(type, ...data);
    else if (data === null) channel.event(type);
    else channel.event(type, data);
  }
  static hasListener(type: EngineEventName): boolean {
    return channel.hasListener(type);
  }
}
