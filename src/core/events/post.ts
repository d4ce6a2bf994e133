import { Dispatcher, type EventType } from './Dispatcher';

/** Wraps a method so that it raises an event with its result once it has returned; `false` raises nothing. */
export function post<This, Args extends unknown[], Result>(
  type: EventType,
  method: (this: This, ...args: Args) => Result,
) {
  return function (this: This, ...args: Args): Result {
    const result = method.apply(this, args);
    if (result !== false) Dispatcher.event(String(type), result);
    return result;
  };
}
