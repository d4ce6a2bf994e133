// The publisher's runtime of the local sandbox: signs the player in as a guest of this browser.
// `?account=name` in the page's address plays another account.
(() => {
  const KEY = 'sandbox_guest';
  const query = new URLSearchParams(location.search);
  let account = query.get('account') || localStorage.getItem(KEY);
  if (!account) {
    account = 'guest_' + Math.random().toString(36).slice(2, 10);
    localStorage.setItem(KEY, account);
  }
  const later = (callback, answer) => setTimeout(() => callback?.(answer), 0);
  const seconds = () => Math.floor(Date.now() / 1000);
  const done = (callback) => later(callback, { ret: 1 });

  window.VEL = { h5_config: { qn_config: { user_id: account, game_key: 'sandbox' } } };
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
    h5_login: (callback) =>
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
      }),
    check_h5_logout: () => true,
    h5_logout: (_who, callback) => {
      localStorage.removeItem(KEY);
      done(callback);
    },
    // 3: the operator's own check answers
    h5_get_certification_info: (callback) => later(callback, { code: 3 }),
    check_h5_certification: () => false,
    check_h5_share: () => false,
    check_h5_follow: () => false,
    check_h5_desktop: () => false,
    check_h5_pay: () => ({ can_pay: 1 }),
    h5_getRealUrl: () => location.href,
    loginSuccess() {},
  };
})();
