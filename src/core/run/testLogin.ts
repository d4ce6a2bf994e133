import { Paramas } from './Paramas';
import { settings } from './settings';

/**
 * Signs an account in without a publisher: the server beside the page vouches for any name. Only test installations
 * have such a server, and only their builds ask it. Answers the ticket for the login server.
 */
export async function fetchTestLogin(account: string): Promise<string> {
  if (!settings.test) throw new Error('not a test installation');
  const time = Math.floor(Date.now() / 1000);
  const channel = Paramas.text('qn_game_channel_id');
  const query = new URLSearchParams({
    user_id: account,
    game_channel_id: channel,
    time: String(time),
    server_id: Paramas.text('server_id'),
  });
  const answer = await fetch(`flag.php?${query}`);
  if (!answer.ok) throw new Error(`flag.php ${answer.status}`);
  const [mine = '', servers = ''] = (await answer.text()).split('|');
  Object.assign(Paramas.all, {
    my_sign: mine,
    server_sign: servers,
    qn_token: settings.test.token,
    qn_game_id: settings.gameId,
    qn_channel_id: 'test',
    qn_game_channel_id: channel,
    qn_time: time,
    notSendPhp: true,
  });
  return servers;
}
