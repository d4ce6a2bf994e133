/*
 * Registers the CrossBattle module when crossbattle.ts imports its screens.
 */
import { contribute } from '#ui/contribute';
import { CrossBattleModule } from './CrossBattleModule';

contribute({ modules: { CrossBattle: CrossBattleModule } });
