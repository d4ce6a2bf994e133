import { timer } from '#engine/stage/Timer';

const PANEL =
  'position:fixed;left:0;top:0;z-index:1;padding:2px 6px;background:#0009;color:#8f8;font:12px monospace;pointer-events:none';

/** Tells developers in a corner of the page how many frames a second has. */
export function showStatistics(): void {
  const panel = document.createElement('div');
  panel.style.cssText = PANEL;
  document.body.append(panel);
  let [frame, time] = [timer.frame, performance.now()];
  setInterval(() => {
    const now = performance.now();
    panel.textContent = `${Math.round(((timer.frame - frame) * 1000) / (now - time))} FPS`;
    [frame, time] = [timer.frame, now];
  }, 1000);
}
