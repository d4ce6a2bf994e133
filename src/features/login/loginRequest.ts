import { environment } from '#core/run/environment';
import { page } from '#core/run/globals';
import { Paramas } from '#core/run/Paramas';
import { PlatformUtils } from '#core/run/PlatformUtils';
import { record } from '#net/records';
import { SLoginGame } from '#protocol/login';
import { VA_VUD } from '#rules/player/VA_VUD';

/** The login request, with the account and the ticket of the login server. */
export function loginRequest(): SLoginGame {
  const { text, number } = Paramas;
  const isInvited = PlatformUtils.isQQ || environment.isMiniGame;
  if (isInvited) Paramas.setParam('platform_data', invitation(VA_VUD.instance.h5_getRealUrl()));
  return record(SLoginGame, {
    username: text('accid'),
    gameChannel: Paramas.qn_game_channel_id,
    channelId: text('qn_channel_id'),
    time: number('qn_time'),
    flag: text('server_token'),
    playerId: number('player_Id'),
    platformData: JSON.stringify(Paramas.getParam('platform_data') ?? {}),
    clientData: JSON.stringify({
      wxSwichRecharge: isInvited ? Paramas.getParam('wx_swich_recharge') : undefined,
      device: text('iphoneType'),
      deviceInfo: text('sdkDeviceInfo'),
    }),
  });
}

/** What the address of a shared link says, including who shared it. */
export function invitation(address: string): Record<string, unknown> {
  if (PlatformUtils.isQQ)
    page.shareInfo = {
      ...page.shareInfo,
      username: Paramas.getParam('shareUsername'),
      playerId: Paramas.getParam('sharePlayerId'),
      oldServer: Number.parseInt(Paramas.text('shareServerId'), 10),
    };
  const { username: un, oldServer: os, playerId: rf } = page.shareInfo ?? {};
  const told: Record<string, unknown> = {};
  for (const piece of address.slice(address.indexOf('?') + 1).split('&')) {
    const [name = '', value] = piece.split('=');
    // set again before each parameter, so that only the last one could override it
    if (!Paramas.getParam('hasMultiServerPlayer')) Object.assign(told, { un, os, rf });
    told[name] = value;
  }
  return { ...told, wanba_via: Paramas.getParam('via'), wxChannel: environment.channel };
}
