/** Has scripts of ours on their way before their turn to run comes. */
export function preloadScripts(addresses: string[]): void {
  for (const href of addresses) {
    document.head.append(Object.assign(document.createElement('link'), { rel: 'modulepreload', href }));
  }
}

/** The page names the parts that these scripts share; by themselves they would be found only when the first one runs. */
export function preloadParts(when: 'later' | 'calm'): void {
  for (const link of document.querySelectorAll<HTMLLinkElement>(`link[rel=${when}]`)) link.rel = 'modulepreload';
}
