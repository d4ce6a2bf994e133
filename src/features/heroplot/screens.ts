/*
 * Registers the two plot views under their own names and the line renderer under HeroPlot.
 */
import { contribute } from '#ui/contribute';
import { HeroPlotChapterView } from './views/HeroPlotChapterView';
import { HeroPlotRecommendView } from './views/HeroPlotRecommendView';
import { HeroPlotTxtItem } from './views/PlotLines';

contribute({
  views: { HeroPlotChapterView, HeroPlotRecommendView },
  components: { HeroPlot: [HeroPlotTxtItem] },
});
