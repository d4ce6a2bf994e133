import { ByteBuffer } from './ByteBuffer';

/** Receives a call's results, then the caller's own parameter. */
export type Done<S, R extends unknown[], P> = ((this: S, ...results: [...R, param: P]) => void) | null;
/** Called when the server refuses, with its explanation. */
export type Refused = (code: number, text: string) => void;
/** Receives the code and text of a failed call, then the caller's own parameter. */
export type Failed<S, P> = ((this: S, code: number, text: string, param: P) => void) | null;

/** What calls need of the session. */
export interface Session {
  /**
   * Sends a call, takes its arguments over, and passes on the reply's error code and body, if it has one. `isPatient`
   * where other people have to come before the server can answer.
   */
  send(
    method: number,
    args: ByteBuffer,
    reply: (code: number, body: ByteBuffer | null) => void,
    lost?: () => void,
    isPatient?: boolean,
  ): void;
  showErrorMsg(code: number, text: string): void;
}

/** Reads the results of a method that has none. */
export const nothing = (): [] => [];

const EMPTY = ByteBuffer.Pool.pop(new ArrayBuffer(0));
let session: Session;

export function useSession(next: Session): void {
  session = next;
}

/** The method that only measures the way to the server. */
export let pingMethod = -1;

export function usePing(method: number): void {
  pingMethod = method;
}

let group: { open: number; done: () => void; press: number } | undefined;
let presses = 0;
/** Runs the listeners of a press, and tells when all that they have asked is answered. */
export const press = (listeners: () => void, answered = (): void => {}): void =>
  whenAnswered(listeners, answered, ++presses);
/** The press within which this happens, or with the answers to what it has asked; 0 for what happens by itself. */
export const pressed = (): number => group?.press ?? 0;
export const lastPress = (): number => presses;
/** Runs something, and calls `answered` when all requests that it made are answered, refused or lost. */
export function whenAnswered(run: () => void, answered: () => void, press = group?.press ?? 0): void {
  const outer = group;
  const done = (): void => {
    if (--own.open) return;
    try {
      answered();
    } finally {
      outer?.done();
    }
  };
  const own = { open: 1, done, press };
  // a button stays locked until what waits within its press is answered, too
  if (outer) outer.open++;
  group = own;
  try {
    run();
  } finally {
    group = outer;
    own.done();
  }
}

/** Runs something whose requests aren't part of the present press, such as those of a screen that opens. */
export function apart(run: () => void): void {
  const outer = group;
  group = undefined;
  try {
    run();
  } finally {
    group = outer;
  }
}

let isPatient = false;
/** Runs something whose calls wait for other people: their answers may come late, and nobody counts the line as lost. */
export function patiently(run: () => void): void {
  isPatient = true;
  try {
    run();
  } finally {
    isPatient = false;
  }
}

function read<R extends unknown[]>(
  method: number,
  results: (body: ByteBuffer) => [...R],
  body: ByteBuffer | null,
): [...R] {
  try {
    return results(body ?? EMPTY);
  } catch {
    // whoever writes a game server learns from it which answer is wrong
    throw new Error(`answer to ${method} can't be read`);
  }
}

/** Sends a call whose arguments are written already; `results` reads those of the reply. */
export function call<S, R extends unknown[], P>(
  method: number,
  args: ByteBuffer,
  results: (body: ByteBuffer) => [...R],
  self: S,
  done: Done<S, R, P>,
  failed: Failed<S, P>,
  param?: P,
): void {
  const own = group;
  if (own) own.open++;
  const reply = (code: number, body: ByteBuffer | null): void => {
    if (code === 0) {
      const values = read(method, results, body);
      done?.call(self, ...values, param as P);
    } else {
      const text = body?.toString() ?? '';
      if (failed) failed.call(self, code, text, param as P);
      else session.showErrorMsg(code, text);
    }
  };
  session.send(
    method,
    args,
    (code, body) => {
      // requests made by the handler belong to the same press
      const outer = group;
      group = own;
      try {
        reply(code, body);
      } finally {
        group = outer;
        own?.done();
      }
    },
    own || done ? () => own?.done() : undefined,
    isPatient,
  );
}
