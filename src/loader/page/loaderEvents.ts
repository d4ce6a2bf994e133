import { EventDispatcher } from '#engine/stage/EventDispatcher';

/**
 * What the parts of the loader tell each other; the game's own events don't exist yet.
 *
 * This is also where the shell and the sign-in meet: the shell begins it with `SignIn.start` and waits for `LoadGame`.
 * By then account, server, role and real name are settled in the run parameters.
 */
export enum LoaderEvent {
  /** A line of status text. */
  Tips = '0',
  /** Advice about the game, to pass the time. */
  Hint = '1',
  /** Steps done, and how many there are. */
  Progress = '4',
  /** The account is known. */
  SignedIn = '5',
  /** Login and real-name check are passed: the game may load. */
  LoadGame = '6',
  /** A real name and card number to be checked. */
  RealName = '7',
  RealNameClosed = '8',
  ServerChosen = '10',
  EnableLogin = '11',
  CertificationChange = 'certificationChange',
}

export const loaderEvents = new EventDispatcher();
