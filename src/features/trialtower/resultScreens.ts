import { successClasses } from '#battle/results/FightResultController';
import { CopyType } from '#rules/copies/CopyType';
import { FightResultTrialtowerWindow } from './views/FightResultTrialtowerWindow';

successClasses.set(CopyType.TrialTower, FightResultTrialtowerWindow);
