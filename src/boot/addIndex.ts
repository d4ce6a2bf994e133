/** What the game's own page has in its head, for one that holds nothing: as large as the screen, and it never moves. */
const HEAD = `
  <meta name="viewport" content="width=device-width, initial-scale=1, maximum-scale=1, user-scalable=no, viewport-fit=cover">
  <style>
    html, body { margin: 0; height: 100%; overflow: hidden; overscroll-behavior: none; touch-action: none }
    body { font-family: sans-serif }
    canvas { display: block; -webkit-user-select: none; user-select: none }
  </style>`;

/** Starts the game on a page that holds nothing else. */
export function addIndex(version = ''): void {
  document.head.insertAdjacentHTML('beforeend', HEAD);
  document.body.append(Object.assign(document.createElement('script'), { type: 'module', src: `index.js${version}` }));
}
