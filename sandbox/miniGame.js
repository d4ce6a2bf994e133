// Plays a mini-game container around the page: `?place=miniGame` in its address.
(() => {
  window.OPEN_DATA = { appurl: location.href };
  window.onShowInfo = { channel: 'sandbox' };
  window.miniGame = {
    systemInfo: () => ({ model: 'sandbox phone' }),
    exitMiniProgram: () => document.body.replaceChildren('小游戏已关闭'),
  };
  // containers let only secure connections out; operators take them at another port, and pass them on
  const Plain = WebSocket;
  window.WebSocket = class extends Plain {
    constructor(address) {
      const [, name, port] = /^wss:\/\/(.+):(\d+)/.exec(address);
      super(`ws://${name}:${port - 9000}`);
    }
  };
})();
