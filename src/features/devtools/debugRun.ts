/** Only in debug runs: a log of all messages to and from the server, and keys that open the tools. */
import { FightLogic } from '#battle/FightLogic';
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { Paramas } from '#core/run/Paramas';
import { ModuleType } from '#core/screens/ModuleType';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { PanelType } from '#core/screens/PanelType';
import { EngineDispatcher, EngineEventName } from '#net/EngineDispatcher';
import { Network } from '#net/Network';
import { CHECKPOINT } from '#rules/campaign/CheckpointConfig';
import { CopyType } from '#rules/copies/CopyType';
import { G } from '#scene/G';
import { AssetsManager } from '#ui/packages/AssetsManager';
import { ViewManager } from '#ui/ViewManager';
import { Alert, AlertType } from '#ui/views/Alert';
import { DrawMapGrid } from './DrawMapGrid';
import { MapChapterEditor } from './editor/MapChapterEditor';
import { testLog } from './panel/TestCache';

/** Calls whose arguments aren't logged, because they would give access to the player's account. */
const SECRET = /^async_login/;

EngineDispatcher.on(EngineEventName.TestAddLog, testLog, (code: string, content: string) =>
  testLog.addMsgLog(code, SECRET.test(code) ? '' : content),
);
// the log only grows, and phones have no room for it
if (Paramas.isPC) Network.setDebug('igameapp');

const toggle = (module: ModuleType): void => Dispatcher.raise(LocalEventName.ModuleToggle, module);

function returnToTestFight(): void {
  const { copy } = Cache;
  if (copy.copyType === CopyType.Test) return;
  copy.cancelCopy();
  // a battle that was replaced leaves an empty field behind
  if (!copy.isInCopyByType(CopyType.Test, true) && ViewManager.isShow(ModuleType.Copy))
    Dispatcher.raise(LocalEventName.EnterHandUp, true);
}
/** Logs the camera as the scene editor would write it: there the x axis points the other way. */
function showCamera(): void {
  const { localPosition: at, localRotationEuler: angles } = G.gameCamera.sceneCamera.transform;
  const [x, y, z] = [-angles.x, 180 - angles.y, angles.z].map((angle) => angle.toFixed(2));
  const place = `,位置：x=${-Number(at.x.toFixed(2))},y=${at.y.toFixed(2)},z=${at.z.toFixed(2)}`;
  const text = `${Lang.get('对应Unity的相机角度：x=')}${x} ,y=${y} ,z=${z}${place}`;
  console.log(text);
  Alert.show(text, { btnTypes: [AlertType.YES] });
}

/** Actions by key; if several are held, the first one in this list counts. */
const KEYS: Record<string, () => void> = {
  KeyN: () => ViewManager.showView(ModuleType.Test),
  KeyM: () => Dispatcher.event(LocalEventName.MapChapterEditor),
  KeyE: () => toggle(ModuleType.Editor),
  KeyG: () => Dispatcher.raise(LocalEventName.Test),
  KeyP: () => ViewManager.showView(ModuleType.Editor, PanelType.ScriptTestView),
  KeyT: returnToTestFight,
  KeyF: () => void Cache.copy.isInCopyByType(CopyType.MainLine, true),
  Digit7: () => DrawMapGrid.toggle(),
  Digit6: () => void import('./bench/TestBattle').then(({ testBattle }) => testBattle.enter(CHECKPOINT)),
  Digit4: () => toggle(ModuleType.FightTest),
  Space: () => ViewManager.showView(ModuleType.Test, PanelType.TestWindow),
  KeyO: showCamera,
  KeyH: () => FightLogic.ins.pause(),
};
const held = new Set<string>();
/** WASD and the like also move the free camera. */
let isFlying = false;
Dispatcher.on(LocalEventName.TouchMoveCamera, held, (flies: boolean) => {
  isFlying = flies;
});
document.addEventListener('keydown', ({ code, target }) => {
  held.add(code);
  if (isFlying || target instanceof HTMLInputElement || target instanceof HTMLTextAreaElement) return;
  const key = Object.keys(KEYS).find((each) => held.has(each));
  if (key) KEYS[key]!();
});
document.addEventListener('keyup', ({ code }) => held.delete(code));
// keys released while another window has the focus send no keyup
addEventListener('blur', () => held.clear());

let pathEditor: MapChapterEditor | undefined;
function closePathEditor(): void {
  const open = pathEditor;
  pathEditor = undefined;
  open?.dispose();
}
Dispatcher.on(LocalEventName.MapChapterEditor, KEYS, () => {
  const map = PanelType.MapChapterScroll;
  if (pathEditor) closePathEditor();
  else if (ViewManager.isShow(map)) pathEditor = new MapChapterEditor(ViewManager.getView(map) as never);
});
Dispatcher.on(LocalEventName.ViewClosed, KEYS, (_module: ModuleType | null, panel: PanelType | null) => {
  if (panel === PanelType.MapChapterScroll) closePathEditor();
});

/** Lists the packages and textures in memory, and how often each is in use. */
Dispatcher.on(LocalEventName.Test, AssetsManager, () => {
  for (const [pkg, { count }] of AssetsManager['packages']['uses']) console.log(`${PackNameEnum[pkg]} x${count}`);
  for (const [url, { count }] of AssetsManager['images']['uses']) console.log(`${url} x${count}`);
});
