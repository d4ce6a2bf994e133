// Plays the engine's native shell around the page: `?place=nativeShell` in its address.
(() => {
  window.nativeShell = {
    deviceInfo: () => JSON.stringify({ phonemodel: 'sandbox phone' }),
    reloadScripts: () => location.reload(),
  };
  window.loadingView = { loading: (percent) => (document.title = `${percent} %`) };
  // shells bring the sounds in a format of their own
  const load = window.fetch;
  window.fetch = (address, options) =>
    load(String(address).replace(/assets\/audioOgg\/(.+)\.ogg/, 'assets/audio/$1.mp3'), options);
})();
