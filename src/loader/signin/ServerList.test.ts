/*
 * Checks the server list against a mocked `fetch`: the order of requests, the parameters each one
 * carries and the groups built for the chooser.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { page } from '#core/run/globals';
import { ServerList, ServerListCache } from './ServerList';

afterEach(() => vi.unstubAllGlobals());

test('an account without roles is offered the newest servers; each request says what the back end expects', async () => {
  const asked: string[] = [];
  vi.stubGlobal('navigator', { userAgent: 'Android' });
  vi.stubGlobal('fetch', async (address: string) => {
    const [path, query = ''] = address.split('?');
    if (path !== 'list') return new Response('1');
    // Only the names are kept. The account "a&b" would leave a stray "b" here if its value were
    // not encoded.
    asked.push(query.replace(/=[^&]*/g, ''));
    // No current servers, so `startGetPhp` has to go on to the recommended ones.
    return Response.json({ data: query.includes('type=current') ? [] : [{ id: 3 }] });
  });
  page.params = { serverList: 'list', accid: 'a&b' };
  expect((await ServerList.startGetPhp())?.data).toEqual([{ id: 3 }]);
  // The second round is served from what was kept, hence three requests below and not four.
  for (const _ of ['asked', 'kept']) await ServerList.fetchGroup('2');
  const signs = 'time&l_h5_sign&my_sign';
  expect(asked).toEqual([
    `r&type&channel_id&user_id&kolt_verify&game_channel_id&${signs}&pf&kolt_pid&qn_token&wx_cdn&wx_server`,
    `type&channel_id&user_id&game_channel_id&${signs}&qn_token&wx_cdn&wx_server`,
    `r&type&channel_id&user_id&game_channel_id&${signs}&qn_token&wx_cdn&wx_server`,
  ]);
});

test('the chooser offers own and new servers, then pages from the highest numbers down', () => {
  ServerListCache.data = { total: 25, pagenum: 10 };
  const shown = ServerListCache.dataLeft.map(({ content, type }) => `${content} ${type}`);
  // 25 servers in pages of 10 give 1–10, 11–20 and a short last page 21–25.
  expect(shown).toEqual(['已有角色 current', '最 新 服 rec', '21－25区 3', '11－20区 2', '1－10区 1']);
});
