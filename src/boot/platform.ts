/** The operator's table of platforms and channels, added to the parameters of the page's address. */
import { page } from '#core/run/globals';
import { settings } from '#core/run/settings';

const { urlParams } = page;
const { platforms, channels } = settings;
const own = <T>(rows: Record<string, T>, key: unknown): T | undefined =>
  Object.hasOwn(rows, String(key)) ? rows[String(key)] : undefined;
const channel = own(channels, urlParams.qn_game_channel_id) ?? own(channels, urlParams.game_channel_id);

Object.assign(urlParams, own(platforms, urlParams.kolt_pid) ?? platforms['0'], channel);
