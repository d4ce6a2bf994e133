/** Starts the game on a page that holds nothing else. */
export function addIndex(version = ''): void {
  document.body.append(Object.assign(document.createElement('script'), { type: 'module', src: `index.js${version}` }));
}
