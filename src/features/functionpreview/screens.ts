/*
 * Registers the window and its list item under the FunctionPreview package when loaded.
 */
import { contribute } from '#ui/contribute';
import { FunctionPreviewItem, FunctionPreviewModule } from './views/FunctionPreviewModule';

contribute({
  modules: { FunctionPreview: FunctionPreviewModule },
  components: { FunctionPreview: [FunctionPreviewItem] },
});
