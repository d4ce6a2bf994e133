/*
 * Registers the controller of CrossBattle at once and leaves its screens to a later import.
 */
import { contribute } from '#ui/contribute';
import { BaseController } from '#ui/controllers/BaseController';

class CrossBattleController extends BaseController {}

contribute({
  controllers: { CrossBattle: CrossBattleController },
  screens: { CrossBattle: () => import('./screens') },
});
