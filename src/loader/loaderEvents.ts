import { EventDispatcher } from '#engine/stage/EventDispatcher';

/** What the parts of the loader tell each other; the game's own events don't exist yet. */
export enum LoaderEvent {
  /** A line of status text. */
  Tips = '0',
  /** Files done, and how many there are. */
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
