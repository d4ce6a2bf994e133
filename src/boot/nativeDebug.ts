/** The same for developers. Account and server are those of the test installation, unless the address names others. */
import { page } from '#core/run/globals';
import { settings } from '#core/run/settings';
import { addIndex } from './addIndex';

page.screenOrientation = 'portrait';
page.urlParams ??= {};
if (settings.test) {
  Object.assign(page.urlParams, {
    isDebug: true,
    qn_game_channel_id: 'test',
    server_id: 0,
    gameIsTest: true,
    isNative: true,
    notStat: true,
    release: true,
    bloom: true,
  });
}
addIndex();
