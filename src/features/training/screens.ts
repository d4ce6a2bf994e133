/*
 * Registers the training screens, windows and row classes when it is imported. HeroSelectWindow
 * goes under the key TrainSelectWindow, the name by which it is opened.
 */
import { contribute } from '#ui/contribute';
import { HeroSelectWindow, TrainHeroItem, TrainSelectItem } from './views/HeroSelectWindow';
import { TrainingMissionItem, TrainingModule } from './views/TrainingModule';
import { TrainingWindow } from './views/TrainingWindow';

contribute({
  modules: { Training: TrainingModule },
  views: { TrainSelectWindow: HeroSelectWindow, TrainingWindow },
  components: { Training: [TrainingMissionItem, TrainHeroItem, TrainSelectItem] },
});
