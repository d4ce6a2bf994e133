/** All steps in the order in which they run. */
import { copies } from './copies';
import { credits } from './credits';
import { effects } from './effects';
import { figures } from './figures';
import { fonts } from './fonts';
import { grounds } from './grounds';
import { icons } from './icons';
import { pictures } from './pictures';
import { portraits } from './portraits';
import { restart } from './restart';
import type { Step } from './Step';
import { screens } from './screens';
import { sounds } from './sounds';
import { title } from './title';
import { words } from './words';

/**
 * The keys are also the names under which the stamps are stored, so renaming one orphans its
 * stamp. `figures` sculpts everybody and stands before the steps that photograph, which can then
 * reuse its .glb files.
 */
export const steps: Record<string, Step> = {
  credits,
  fonts,
  figures,
  grounds,
  effects,
  icons,
  sounds,
  portraits,
  title,
  restart,
  screens,
  words,
  pictures,
  copies,
};
