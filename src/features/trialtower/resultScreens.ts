/*
 * Makes the tower's victory window known under its copy type and as a view, simply by being
 * imported.
 */
import { successClasses } from '#battle/results/FightResultController';
import { CopyType } from '#rules/copies/CopyType';
import { contribute } from '#ui/contribute';
import { FightResultTrialtowerWindow } from './views/FightResultTrialtowerWindow';

successClasses.set(CopyType.TrialTower, FightResultTrialtowerWindow);
contribute({ views: { FightResultTrialtowerWindow } });
