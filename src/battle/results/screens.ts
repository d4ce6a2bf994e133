import { contribute } from '#ui/contribute';
import { DamageHeroCell, DamageView } from './DamageView';
import { usualClasses } from './FightResultController';
import { FightResultFailureWindow, FightResultSuccessWindow } from './resultWindows';

Object.assign(usualClasses, { won: FightResultSuccessWindow, lost: FightResultFailureWindow });
contribute({
  views: { DamageAndCure: DamageView },
  components: { FightResult: [DamageHeroCell] },
});
