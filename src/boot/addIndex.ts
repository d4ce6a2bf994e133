import ownPage from '../../index.html?raw';

/** Starts the game on a page that holds nothing else. Until it has something to show, that looks like the game's own page. */
export function addIndex(version = ''): void {
  const own = new DOMParser().parseFromString(ownPage, 'text/html');
  document.head.append(...own.querySelectorAll('meta[name=viewport], style'));
  document.body.append(own.getElementById('outLoadingLayer')!);
  document.getElementById('startAnew')!.onclick = () => location.reload();
  document.body.append(Object.assign(document.createElement('script'), { type: 'module', src: `index.js${version}` }));
}
