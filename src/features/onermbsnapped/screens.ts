/*
 * Registers the window and its list cell under the package's name.
 */
import { contribute } from '#ui/contribute';
import { OneRMBSnappedItem, OneRMBSnappedWindow } from './OneRMBSnappedWindow';

contribute({ modules: { OneRMBSnapped: OneRMBSnappedWindow }, components: { OneRMBSnapped: [OneRMBSnappedItem] } });
