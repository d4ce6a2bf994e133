import { environment } from './environment';
import { page } from './globals';

export let isLeaving = false;

/** Begins anew with the scripts that the server has now. */
export async function startAnew(): Promise<void> {
  if (isLeaving) return;
  isLeaving = true;
  await page.renewScripts?.();
  isLeaving = false;
  environment.restart();
}
