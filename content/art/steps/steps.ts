/** All steps in the order in which they build on each other. */
import { effects } from './effects';
import { figures } from './figures';
import { grounds } from './grounds';
import { icons } from './icons';
import { portraits } from './portraits';
import type { Step } from './Step';
import { sounds } from './sounds';

export const steps: Record<string, Step> = { figures, grounds, effects, icons, sounds, portraits };
