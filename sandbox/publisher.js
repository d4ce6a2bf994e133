// The publisher's runtime of the local sandbox: signs the player in as a guest of this browser.
// `?account=name` in the page's address plays another account. Who has signed out is asked as whom to go on.
(() => {
  const GUEST = 'sandbox_guest';
  const KNOWN = 'sandbox_accounts';
  // Kept in the session storage, so signing out concerns this tab and outlasts a reload, while the
  // accounts are shared by the browser's tabs.
  const SIGNED_OUT = 'sandbox_signed_out';
  // whoever forbids pages to keep anything is a new guest each time
  const storage = (kind) => {
    // Merely reading `window.localStorage` can throw, so the storage is looked up by name in here
    // instead of being passed in.
    try {
      return window[kind];
    } catch {
      return { getItem: () => null, setItem() {}, removeItem() {} };
    }
  };
  const [local, session] = ['localStorage', 'sessionStorage'].map(storage);
  const query = new URLSearchParams(location.search);
  const newGuest = () => 'guest_' + Math.random().toString(36).slice(2, 10);
  const known = () => JSON.parse(local.getItem(KNOWN) || '[]');
  // The address goes first, then the guest of an earlier visit. An empty `account=` counts as
  // none.
  let account = query.get('account') || local.getItem(GUEST) || newGuest();

  // Makes the present account the one that a reload plays. An account from the address is written
  // back there and leaves the browser's guest as it was.
  const keep = () => {
    if (query.has('account')) {
      query.set('account', account);
      history.replaceState(null, '', `?${query}`);
    } else local.setItem(GUEST, account);
    // The present account moves to the front without appearing twice: choosing c from a, b, c
    // gives c, a, b. The sixth drops out.
    local.setItem(KNOWN, JSON.stringify([account, ...known().filter((each) => each !== account)].slice(0, 5)));
    session.removeItem(SIGNED_OUT);
  };
  // After signing out nothing is kept yet; `choose` does it once there is an answer.
  if (!session.getItem(SIGNED_OUT)) keep();
  // `?account=name&stage=45` begins as somebody who has played that far
  if (query.has('stage')) {
    const request = new XMLHttpRequest();
    const at = `level=${query.get('stage')}&checkpoint=${query.get('checkpoint') ?? ''}`;
    // The request is synchronous on purpose: the page's scripts go on only when the server has
    // answered, so the game can't log in before the player has been set up.
    request.open('POST', `sandbox/stage?account=${encodeURIComponent(account)}&${at}`, false);
    request.send();
  }

  const LOOK = `
    dialog { width: 300px; padding: 26px 24px 18px; border: 1px solid #6f9be8; border-radius: 12px; text-align: center;
      background: linear-gradient(#1c2f66, #0d1632); color: #eff3ff; font: 18px ruizi, hy, system-ui, sans-serif;
      box-shadow: 0 18px 60px #000c }
    dialog::backdrop { background: #050a18b8 }
    dialog p { margin: 0 0 14px }
    dialog p.title { font-size: 24px; color: #ffd27a }
    dialog p.note { font-size: 15px; color: #9fb0d8 }
    dialog p.price { font-size: 40px; color: #ffd27a }
    dialog button { display: block; width: 100%; margin: 10px 0; padding: 13px; border: 0; border-radius: 8px;
      font: inherit; color: #eff3ff; background: #2f5fc4; cursor: pointer }
    dialog button.main { color: #40200a; background: linear-gradient(#ffe3a0, #f39a2c) }`;

  /**
   * Asks in a dialog of its own; answers the value of the pressed button, nothing when it was closed. Lines and buttons
   * may have a style.
   */
  async function ask(text, buttons, mustAnswer) {
    const dialog = document.createElement('dialog');
    const add = (kind, words, style = '') => {
      const part = Object.assign(document.createElement(kind), { textContent: words, className: style });
      dialog.append(part);
      return part;
    };
    add('style', LOOK);
    for (const [words, style] of text) add('p', words, style);
    // `close(value)` sets the dialog's `returnValue`, which stays empty when the dialog is
    // dismissed with Escape. A button with an empty value therefore means the same as closing.
    for (const [value, label, style] of buttons) add('button', label, style).onclick = () => dialog.close(value);
    if (mustAnswer) dialog.oncancel = (event) => event.preventDefault();
    document.body.append(dialog);
    dialog.showModal();
    // The element may go only after the close event, by which time the answer is fixed.
    await new Promise((closed) => dialog.addEventListener('close', closed));
    dialog.remove();
    return dialog.returnValue;
  }

  /** The accounts of this browser by the names of their players, and a new one. */
  async function choose() {
    // An account is labelled by its roles, as in "Anna Lv7、Ben Lv3", or by its own name if it has
    // none. The accounts are asked for one after the other, which keeps their order.
    const offers = [];
    for (const each of known()) {
      const players = await (await fetch(`sandbox/players?account=${encodeURIComponent(each)}`)).json();
      offers.push([each, players.map(({ name, level }) => `${name} Lv${level}`).join('、') || each]);
    }
    account = await ask([['选择账号', 'title']], [...offers, [newGuest(), '新游客']], true);
    keep();
  }

  // Answers after the caller has returned, as a real runtime's network would, and tolerates a
  // missing callback.
  const later = (callback, answer) => setTimeout(() => callback?.(answer), 0);
  const seconds = () => Math.floor(Date.now() / 1000);
  const done = (callback) => later(callback, { ret: 1 });

  window.VEL = {
    h5_config: {
      qn_config: {
        // A getter, because `choose` may replace the account after this object was made.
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
      // Login waits here for the choice, so the answer below already carries the chosen account.
      if (session.getItem(SIGNED_OUT)) await choose();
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
      session.setItem(SIGNED_OUT, '1');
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
      // The price comes in tenths of a yuan: 60 is shown as ¥6.
      const lines = [['试玩收银台', 'title'], ['这里不会扣除真实的钱。', 'note'], [name], [`¥${price / 10}`, 'price']];
      const buttons = [
        ['pay', '支付', 'main'],
        ['', '取消'],
      ];
      const address = `sandbox/pay?order=${order}&signature=${encodeURIComponent(signature)}`;
      // Turns the outcome into a status that ends the loop or 0 to try again. A refusal such as
      // 409 is final; a server error or a lost connection is not.
      const pay = () =>
        fetch(address, { method: 'POST' }).then(
          ({ status }) => (status < 500 ? status : 0),
          () => 0,
        );
      let status = 0;
      // an order is paid once, however often it is tried
      while (!status && (await ask(lines, buttons)) === 'pay') {
        status = await pay();
        // Index 4 is the place after the four lines above, so a repeated failure replaces the note
        // instead of adding another.
        if (!status) lines[4] = ['网络断开了，请再试一次。', 'note'];
      }
      if (status === 409) await ask([['这笔订单已经结束了。']], [['', '确定', 'main']]);
      // The page hears this after a cancelled payment, too: it says that the dialog is over, not
      // that money was paid.
      done(callback);
    },
    h5_getRealUrl: () => location.href,
    loginSuccess() {},
  };
})();
