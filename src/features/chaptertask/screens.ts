/*
 * Registers the chapter window and its task row when loaded.
 */
import { contribute } from '#ui/contribute';
import { ChapterTaskItem, ChapterTaskWindow } from './views/ChapterTaskWindow';

contribute({ views: { ChapterTaskWindow }, components: { ChapterTask: [ChapterTaskItem] } });
