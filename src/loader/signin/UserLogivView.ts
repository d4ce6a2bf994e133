import { Paramas } from '#core/run/Paramas';
import { fetchTestLogin } from '#core/run/testLogin';
import { pageAlert } from '#loader/page/pageAlert';
import { openPanel } from '#loader/page/panels';
import type { UserLoginView as Fields } from '#ui/fields/Login';
import { LoginCache } from './LoginCache';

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

  private async onClose(): Promise<void> {
    const account = this.view.nameTxt.text;
    if (!account) {
      pageAlert.show('请输入用户名字');
      return;
    }
    localStorage.setItem(KEY, account);
    Paramas.setParam('accid', account);
    // the list was asked for before: it doesn't know whether this account is new
    Paramas.setParam('isFirstLogin', 0);
    this.view.dispose();
    await this.makeFlag(account);
    this.done();
  }
  private async makeFlag(account: string): Promise<void> {
    try {
      const ticket = await fetchTestLogin(account);
      if (LoginCache.selectData) LoginCache.selectData.flag = ticket;
    } catch {
      pageAlert.show('flag.php连接失败了');
    }
  }
}
