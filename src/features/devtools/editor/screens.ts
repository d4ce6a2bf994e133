/*
 * Registers the editor module regardless of the debug flag, but the script window only when that
 * flag is set as this code loads.
 */
import { Framework } from '#core/device/Framework';
import { contribute } from '#ui/contribute';
import { EditorModule } from './EditorModule';
import { ScriptTestView } from './ScriptTestView';

contribute({ modules: { Editor: EditorModule } });
if (Framework.isDebug) contribute({ views: { ScriptTestView } });
