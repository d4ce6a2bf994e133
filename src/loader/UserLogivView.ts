/*
 * Takes a typed or generated account name, remembers it in the browser and puts it into the page's
 * parameters. It then fetches the signatures for that account, and `done` runs once that attempt
 * is over.
 */
import { Paramas } from '#core/run/Paramas';
import { settings } from '#core/run/settings';
import type { UserLoginView as Fields } from '#ui/fields/Login';
import { ChosenServer } from './ChosenServer';
import { pageAlert } from './pageAlert';
import { openPanel } from './panels';

const KEY = 'nx_accid';

/** Lets testers play any account; test and review builds show it over the login screen. */
export class UserLogivView {
  private readonly view = openPanel<Fields>('UserLoginView');

  constructor(private readonly done: () => void) {
    const { nameTxt, sureBtn, rigister } = this.view;
    nameTxt.text = localStorage.getItem(KEY) ?? '';
    sureBtn.on('click', this, this.onClose);
    rigister.on('click', this, () => {
      nameTxt.text = `test_${Date.now()}`;
      void this.onClose();
    });
  }

  /**
   * An empty name leaves the panel open. `makeFlag` catches its own errors, so `done` also follows
   * a failed request.
   */
  private async onClose(): Promise<void> {
    const account = this.view.nameTxt.text;
    if (!account) {
      pageAlert.show('请输入用户名字');
      return;
    }
    localStorage.setItem(KEY, account);
    Paramas.set('accid', account);
    this.view.dispose();
    await this.makeFlag(account);
    this.done();
  }
  private async makeFlag(account: string): Promise<void> {
    // In whole seconds; the request and `qn_time` must carry the same value.
    const time = Math.floor(Date.now() / 1000);
    const values = [
      `user_id=${encodeURIComponent(account)}`,
      `game_channel_id=${Paramas.text('qn_game_channel_id')}`,
      `time=${time}`,
      `server_id=${Paramas.text('server_id')}`,
    ];
    try {
      const answer = await fetch(`flag.php?${values.join('&')}`);
      // `fetch` resolves on statuses such as 404 too; throwing brings them to the same notice as a
      // lost connection.
      if (!answer.ok) throw new Error(String(answer.status));
      // 'abc|def' gives 'abc' for the player and 'def' for the server; without a '|' the second is
      // empty.
      const [mine = '', servers = ''] = (await answer.text()).split('|');
      Object.assign(Paramas.all, {
        my_sign: mine,
        server_sign: servers,
        qn_token: 'qorun',
        qn_game_id: settings.gameId,
        qn_channel_id: 'test',
        qn_time: time,
        notSendPhp: true,
      });
      if (ChosenServer.selectData) ChosenServer.selectData.flag = servers;
    } catch {
      pageAlert.show('flag.php连接失败了');
    }
  }
}
