/** The first script inside the native shell, which has no page of ours. */
import { page } from '#core/run/globals';
import { addIndex } from './addIndex';

page.screenOrientation = 'portrait';
page.urlParams ??= {};
addIndex(`?v=${Date.now()}`);
