import assert from 'node:assert/strict';
import type { Browser } from 'playwright-core';
import { Player } from './Player';
import { Sandbox } from './Sandbox';

const ACCOUNT = 'captain';

/** Everything that can keep a player out of the game: servers that are full, silent or gone, and a second page. */
export default async function signin(browser: Browser, address: string): Promise<void> {
  const sandbox = new Sandbox(address);
  const visit = (): Promise<Player> => Player.visit(browser, `${address}?account=${ACCOUNT}`);

  await sandbox.pretend({ serverList: 'unreachable' });
  const newcomer = await visit();
  await newcomer.reads('正在请求开服列表');
  await sandbox.pretend({ serverList: 'full' });
  await newcomer.enter();
  await newcomer.reads('code:116');
  await newcomer.press('sureBtn');
  await newcomer.reads('登录失败，请检查网络');
  await newcomer.press('sureBtn');
  assert.deepEqual(await sandbox.roles(ACCOUNT), [], 'a full server takes no new roles');

  await sandbox.pretend({ serverList: 'open', down: true });
  await newcomer.enter();
  await newcomer.reads('正在连接');
  // choosing a server again gives up the one that doesn't answer
  await newcomer.press('serverBtn');
  await newcomer.pressText('最 新 服');
  // the screen behind the list shows the name, too
  await newcomer.until(() => theGame.parts({ text: '长灯塔' }).length > 1);
  await newcomer.pressText('长灯塔');
  await newcomer.reaches('loginBtn');
  await sandbox.pretend({ down: false, loseAnswer: ['iloginapp.RPC_Login_Proxy.async_login'] });
  await newcomer.enter();
  await newcomer.reads('登录失败，请检查网络');
  await newcomer.press('sureBtn');
  await sandbox.pretend({ loseAnswer: [] });
  await newcomer.enter();
  await newcomer.press('btn_ok');
  await newcomer.sees('txt_fight');
  const [role, ...others] = await sandbox.roles(ACCOUNT);
  assert.deepEqual(others, [], 'a lost answer makes no second role');

  // the account is used on another page: this one must not log in again
  const second = await visit();
  await second.enter();
  await second.sees('txt_fight');
  await newcomer.reads('您的帐号已在其它地方登录');
  await newcomer.page.close();
  await second.page.close();

  await sandbox.pretend({ refuse: ['async_loginGame'], closeAfter: ['async_loginGame'] });
  const refused = await visit();
  await refused.enter();
  await refused.reads('服务器登录异常');
  await refused.page.waitForTimeout(3000);
  await refused.reads('服务器登录异常');
  await refused.page.close();
  await sandbox.pretend({ refuse: [], closeAfter: [] });

  await sandbox.pretend({ refuseTickets: true });
  const regular = await visit();
  await regular.enter();
  await regular.reads('登录失败，错误码：114');
  await regular.press('sureBtn');
  await regular.press('sureBtn');
  await sandbox.pretend({ refuseTickets: false });
  await regular.page.reload();
  await regular.enter();
  await regular.reads(role!.name);
  assert.equal((await sandbox.roles(ACCOUNT)).length, 1, 'nobody became a second role');
}
