/** Has scripts of ours on their way before their turn to run comes. */
export function preloadScripts(addresses: string[]): void {
  for (const href of addresses) {
    document.head.append(Object.assign(document.createElement('link'), { rel: 'modulepreload', href }));
  }
}
