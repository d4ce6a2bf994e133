import { environment } from './environment';

/** Milliseconds that asking for the scripts may take. */
const PATIENCE = 3000;
export let isLeaving = false;

/**
 * Begins anew with the scripts that the server has now. One that came while an update was being copied may be half there,
 * and the browser would keep it for good.
 */
export async function startAnew(): Promise<void> {
  if (isLeaving) return;
  isLeaving = true;
  const scripts = document.querySelectorAll<HTMLLinkElement>('[rel=modulepreload]');
  const renewed = [...scripts].map(({ href }) => fetch(href, { cache: 'no-cache' }));
  await Promise.race([Promise.allSettled(renewed), new Promise((late) => setTimeout(late, PATIENCE))]);
  isLeaving = false;
  environment.restart();
}
