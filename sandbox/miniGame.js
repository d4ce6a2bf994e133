// Plays a mini-game container around the page: `?place=miniGame` in its address.
(() => {
  window.OPEN_DATA = { appurl: location.href };
  window.onShowInfo = { channel: 'sandbox' };
  let asked = 0;
  window.miniGame = {
    systemInfo: () => ({ brand: 'sandbox', model: 'sandbox phone', system: 'Sandbox 1', SDKVersion: '1.0' }),
    // browsers never load a module again that has failed, unless its address is another one
    loadSubPackage(name, done, failed) {
      const script = Object.assign(document.createElement('script'), { type: 'module', onload: done, onerror: failed });
      script.src = `js/${name}.js?package=${++asked}`;
      document.body.append(script);
    },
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
