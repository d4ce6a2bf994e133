import { successClasses } from '#battle/results/FightResultController';
import { TOWER_TYPE } from './TrialTowerController';
import { FightResultTrialtowerWindow } from './views/FightResultTrialtowerWindow';

successClasses.set(TOWER_TYPE, FightResultTrialtowerWindow);
