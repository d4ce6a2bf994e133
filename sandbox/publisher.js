// The publisher's runtime of the local sandbox: signs the player in as a guest of this browser.
// `?account=name` in the page's address plays another account. Who has signed out is asked as whom to go on.
(() => {
  const GUEST = 'sandbox_guest';
  const KNOWN = 'sandbox_accounts';
  const SIGNED_OUT = 'sandbox_signed_out';
  const query = new URLSearchParams(location.search);
  const newGuest = () => 'guest_' + Math.random().toString(36).slice(2, 10);
  const known = () => JSON.parse(localStorage.getItem(KNOWN) || '[]');
  let account = query.get('account') || localStorage.getItem(GUEST) || newGuest();

  const keep = () => {
    if (query.has('account')) {
      query.set('account', account);
      history.replaceState(null, '', `?${query}`);
    } else localStorage.setItem(GUEST, account);
    localStorage.setItem(KNOWN, JSON.stringify([account, ...known().filter((each) => each !== account)].slice(0, 5)));
    sessionStorage.removeItem(SIGNED_OUT);
  };
  if (!sessionStorage.getItem(SIGNED_OUT)) keep();
  // `?account=name&stage=45` begins as somebody who has played that far
  if (query.has('stage')) {
    const request = new XMLHttpRequest();
    request.open('POST', `sandbox/stage?account=${encodeURIComponent(account)}&level=${query.get('stage')}`, false);
    request.send();
  }

  /** Asks in a dialog of its own; answers the value of the pressed button, nothing when it was closed. */
  async function ask(text, buttons, mustAnswer) {
    const dialog = document.createElement('dialog');
    dialog.style =
      'max-width:300px;border:1px solid #6f9be8;border-radius:10px;background:#132040;color:#eff3ff;font:18px system-ui';
    for (const line of text) {
      const paragraph = document.createElement('p');
      paragraph.textContent = line;
      dialog.append(paragraph);
    }
    for (const [value, label] of buttons) {
      const button = document.createElement('button');
      button.style = 'display:block;width:260px;margin:10px 0;padding:12px;font:inherit';
      button.textContent = label;
      button.onclick = () => dialog.close(value);
      dialog.append(button);
    }
    if (mustAnswer) dialog.oncancel = (event) => event.preventDefault();
    document.body.append(dialog);
    dialog.showModal();
    await new Promise((closed) => dialog.addEventListener('close', closed));
    dialog.remove();
    return dialog.returnValue;
  }

  /** The accounts of this browser by the names of their players, and a new one. */
  async function choose() {
    const offers = [];
    for (const each of known()) {
      const players = await (await fetch(`sandbox/players?account=${encodeURIComponent(each)}`)).json();
      offers.push([each, players.map(({ name, level }) => `${name} Lv${level}`).join('、') || each]);
    }
    account = await ask(['选择账号'], [...offers, [newGuest(), '新游客']], true);
    keep();
  }

  const later = (callback, answer) => setTimeout(() => callback?.(answer), 0);
  const seconds = () => Math.floor(Date.now() / 1000);
  const done = (callback) => later(callback, { ret: 1 });

  window.VEL = {
    h5_config: {
      qn_config: {
        get user_id() {
          return account;
        },
        game_key: 'sandbox',
      },
    },
  };
  window.VelInterRuntime = {
    h5_config: { config: { client: false } },
    quarn_init: (callback) => done(callback),
    h5_page_load_finished() {},
    check_h5_page_load_finished: () => true,
    h5_get_device: (callback) =>
      later(callback, {
        device_name: 'browser',
        os_type: /iPhone|iPad/.test(navigator.userAgent) ? 'ios' : 'web',
        net_type: 'wifi',
        os_ver: '',
        ios_idfa: '',
        android_imei: '',
        package_name: 'sandbox',
        screen_width: screen.width,
        screen_height: screen.height,
      }),
    h5_login: async (callback) => {
      if (sessionStorage.getItem(SIGNED_OUT)) await choose();
      later(callback, {
        ret: 1,
        content: {
          user_id: account,
          time: seconds(),
          token: 'sandbox',
          game_id: 'sandbox',
          channel_id: 'sandbox',
          game_channel_id: 'sandbox',
          l_h5_sign: 'sandbox',
        },
      });
    },
    check_h5_logout: () => true,
    h5_logout: (_who, callback) => {
      sessionStorage.setItem(SIGNED_OUT, '1');
      done(callback);
    },
    // 3: the operator's own check answers
    h5_get_certification_info: (callback) => later(callback, { code: 3 }),
    check_h5_certification: () => false,
    check_h5_share: () => false,
    check_h5_follow: () => false,
    check_h5_desktop: () => false,
    check_h5_pay: () => ({ can_pay: 1 }),
    h5_pay: async (order, { name, price }, signature, callback) => {
      const lines = ['试玩收银台', '这里不会扣除真实的钱。', name, `¥${price / 10}`];
      const answer = await ask(lines, [
        ['pay', '支付'],
        ['', '取消'],
      ]);
      if (answer === 'pay')
        await fetch(`sandbox/pay?order=${order}&signature=${encodeURIComponent(signature)}`, { method: 'POST' });
      done(callback);
    },
    h5_getRealUrl: () => location.href,
    loginSuccess() {},
  };
})();
