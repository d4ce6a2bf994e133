/*
 * Registers the window as the view of the TodayNotice module when loaded.
 */
import { contribute } from '#ui/contribute';
import { TodayNoticeWindow } from './views/TodayNoticeWindow';

contribute({ modules: { TodayNotice: TodayNoticeWindow } });
