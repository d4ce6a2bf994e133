/** Lets the browser load something beforehand: whoever asks for it in the named way finds it there, or on its way. */
function preload(rel: string, href: string, more: Partial<HTMLLinkElement> = {}): void {
  document.head.append(Object.assign(document.createElement('link'), { rel, ...more, href }));
}

/** Starts loading our scripts before they are to run. */
export function preloadScripts(addresses: string[]): void {
  for (const href of addresses) preload('modulepreload', href);
}
/** The same for a foreign one. */
export const preloadForeign = (href: string): void => preload('preload', href, { as: 'script' });

/** Starts loading files for which the loader will ask one after another. Whatever is wanted at once overtakes them. */
export function preloadFiles(addresses: string[]): void {
  for (const href of addresses)
    preload('preload', href, { as: 'fetch', crossOrigin: 'anonymous', fetchPriority: 'low' });
}

/**
 * The parts that these scripts share, as listed in the page. Otherwise the browser would find them only when the first
 * script runs.
 */
export function preloadParts(when: 'next' | 'later' | 'calm'): void {
  for (const link of document.querySelectorAll<HTMLLinkElement>(`link[rel=${when}]`)) link.rel = 'modulepreload';
}
