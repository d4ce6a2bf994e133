// Plays the native shell around the game: `?place=nativeShell` in the page's address, `nativeDebug` for developers.
(() => {
  window.nativeShell = {
    deviceInfo: () => JSON.stringify({ phonemodel: 'sandbox phone' }),
    reloadScripts: () => location.reload(),
  };
  window.loadingView = { loading: (percent) => (document.title = `${percent} %`) };
})();
