/*
 * Registers the week card's page as a tab view from the Festival package.
 */
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { contribute } from '#ui/contribute';
import { WeekCardWindow } from './views/WeekCardWindow';

contribute({ tabs: { WeekCardWindow: ['WeekCardWindow', WeekCardWindow, PackNameEnum.Festival] } });
