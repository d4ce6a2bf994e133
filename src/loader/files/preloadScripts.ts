/** Starts loading our scripts before they are to run. */
export function preloadScripts(addresses: string[]): void {
  for (const href of addresses) {
    document.head.append(Object.assign(document.createElement('link'), { rel: 'modulepreload', href }));
  }
}

/**
 * The parts that these scripts share, as listed in the page. Otherwise the browser would find them only when the first
 * script runs.
 */
export function preloadParts(when: 'next' | 'later' | 'calm'): void {
  for (const link of document.querySelectorAll<HTMLLinkElement>(`link[rel=${when}]`)) link.rel = 'modulepreload';
}
