/// <reference types="vite/client" />
/**
 * Runs in the page of `npm run dev`: after a save it signs in by itself and opens what was open, with what the samples
 * of the families say.
 */
import { ModuleType } from '#core/screens/ModuleType';
import { PanelType } from '#core/screens/PanelType';
import type { SampleGame, Samples } from '#ui/samples';

type Place = [module: ModuleType | null, panel: PanelType | null];
interface Thing {
  name: string;
  touchable: boolean;
  children?: Thing[];
  event(type: string, press: object): void;
}

const KEPT = 'open before the save';
const LOOK = 200;
const families = import.meta.glob<{ default: Samples }>('/src/{widgets,battle,features/*}/samples.ts');
const before = JSON.parse(sessionStorage.getItem(KEPT) ?? '[]') as Place[];
let isBack = !before.length;

function openNow(): Place[] {
  const open = (ids: object): number[] =>
    Object.values(ids).filter((id) => typeof id === 'number' && globalThis.ViewManager?.isShow(id));
  return [
    // the connection may be lost for the same reason
    ...open({ ...ModuleType, ReConnect: null }).map(
      (module): Place => [module, ViewManager.getView(module).tabs?.curType ?? null],
    ),
    ...open(PanelType).map((panel): Place => [null, panel]),
  ];
}
/** Saves what is open: another save of a file may come at any time. */
function keep(): void {
  if (isBack) sessionStorage.setItem(KEPT, JSON.stringify(openNow()));
}
// a changed file reloads the page, and so does a restarted server
import.meta.hot?.on('vite:beforeFullReload', keep);
import.meta.hot?.on('vite:ws:disconnect', keep);

/** Presses the sign-in button; returns whether that worked. The button opens again while the game is still loading. */
function signIn(): boolean {
  const find = (thing?: Thing): Thing | undefined =>
    thing?.name === 'loginBtn' ? thing : thing?.children?.map(find).find(Boolean);
  const button = find((globalThis as unknown as { root?: Thing }).root);
  if (button?.touchable) button.event('click', {});
  return button?.touchable === false;
}
async function comeBack(): Promise<void> {
  const files = await Promise.all(Object.values(families).map((load) => load()));
  const samples = Object.assign({}, ...files.map((file) => file.default)) as Record<
    string,
    (game: SampleGame) => object
  >;
  for (const [module, panel] of before) {
    if (ViewManager.isShow(panel ?? module!)) continue;
    const sample = samples[module === null ? PanelType[panel!] : ModuleType[module]];
    ViewManager.showView(module, panel, sample?.(globalThis as unknown as SampleGame));
  }
  sessionStorage.removeItem(KEPT);
  isBack = true;
}
let isPressed = false;
const look = setInterval(() => {
  const isHome = globalThis.ViewManager?.isShow(ModuleType.Home);
  if (isBack || isHome) clearInterval(look);
  else if (!isPressed) isPressed = signIn();
  if (!isBack && isHome) void comeBack();
}, LOOK);
