import { Cache } from '#core/cache/Cache';
import { ModuleType } from '#core/screens/ModuleType';
import { stage } from '#engine/stage/Stage';
import { timer } from '#engine/stage/Timer';
import { guide } from '#ui/hooks/guide';
import { ViewManager } from '#ui/ViewManager';
import { Alert, AlertType } from '#ui/views/Alert';
import { BaseGUIView } from '#ui/views/BaseGUIView';
import { LayerManager } from '#ui/views/LayerManager';
import { MOMENTS } from '#ui/views/manners';
import { ViewDelayManager } from '#ui/views/ViewDelayManager';
import { FIELD, isComing, wayTo } from '#ui/way';
import { isCovered } from './isCovered';

const EVERY = 500;
const CALM = [ModuleType.Home, ModuleType.Handup];

declare global {
  /** Set by tests: nothing opens by itself, since that depends on day and hour. */
  var isUndisturbed: boolean | undefined;
}

interface News {
  show(): void;
  /** Whether nothing holds it back here. */
  isDue(): boolean;
  /** Gains come a little later than they may. */
  isGain: boolean;
}
/** What is still to be told, by its caller. */
export const waiting = new Map<unknown, News>();
let seen: number | undefined;
/** The line-up closes a little before its battle is on its way. */
let wasMoment = false;

/** Whether a new level, or what else belongs to the last battle, is still to be told: before offers and gains. */
const isLevelDue = (): boolean => Cache.role.levelUps > 0 || ViewDelayManager.instance.isWaiting;
/** Until when gains are gathered that are told next. */
let gathering = -1;
/** Whether something is about to be told. It would cover a lesson that begins now, or not be shown at all. */
export const isNewsDue = (): boolean =>
  timer.now <= gathering || isLevelDue() || [...waiting.values()].some(({ isDue }) => isDue());

/**
 * Whether the player is watching something that nothing may cover. Gains are still shown over a window opened on top of
 * it.
 */
function isMoment(): boolean {
  // the first screen closes what came before it
  if (ViewManager.ground === undefined) return true;
  // a result that is still on its way would close the gains
  if (MOMENTS.map(ViewManager.getView).some((view) => view instanceof BaseGUIView && view.isLoading)) return true;
  const top = BaseGUIView.popupList.at(-1);
  // a draw, or a battle whose screen is still to open and would close them
  const isAhead = !Cache.story.isPlayStory || Cache.copy.copyId > 0;
  if (isAhead && !ViewManager.isShow(ModuleType.Copy)) return true;
  if (wayTo(FIELD) || LayerManager.Loading.children.length) return true;
  return top ? MOMENTS.includes(top.key ?? 0) : MOMENTS.some(ViewManager.isShow);
}

/** Shows news, offers and invitations one after another, when nothing else is open. Each caller waits once. */
export function whenFree(caller: unknown, show: () => void, place?: ModuleType): void {
  const isDue = (): boolean => {
    const { ground } = ViewManager;
    if (isLevelDue() || isComing() || guide.isPointing()) return false;
    // questions and the offer after a defeat lie above the pop-ups
    if (globalThis.isUndisturbed || !Cache.story.isFree || stage.isShaded || ground === undefined) return false;
    const isThere = place !== undefined && ViewManager.isShow(place);
    return (isThere || CALM.includes(ground)) && !isCovered(place);
  };
  wait(caller, { show, isDue, isGain: false });
}
/**
 * Shows gains and achievements at once, wherever the player is. They only wait for the end of a fight with its line-up
 * and result, a plot, or the entrance of a hero. Each caller waits once.
 */
export function afterMoment(caller: unknown, show: () => void, isReady = (): boolean => true): void {
  if (!waiting.has(caller) && !isMoment() && isReady()) show();
  else wait(caller, { show, isDue: () => !isMoment() && !isLevelDue() && isReady(), isGain: true });
}
/** Shows a message after such a moment, too, and after an open question or another message, which it would replace. */
export function tellInTurn(text: string, titleName?: string): void {
  const show = (): void => void Alert.show(text, { btnTypes: [AlertType.YES], titleName });
  afterMoment(show, show, () => !Alert.instance?.isShow);
}
/** Like `afterMoment`, some milliseconds later: what comes until it is shown is told with it. */
export function afterGathering(time: number, caller: unknown, show: () => void): void {
  if (waiting.has(caller) || timer.waiting(caller, afterMoment)) return;
  gathering = timer.now + time;
  timer.once(time, caller, afterMoment, [caller, show]);
}

function wait(caller: unknown, news: News): void {
  waiting.set(caller, news);
  seen = undefined;
  timer.loop(EVERY, waiting, next);
}
function next(): void {
  // after signing in the march may open at once, where there is something else to say; and after a fight several screens
  // may open in a row, each closing the one before
  const isSettled = seen === ViewManager.ground;
  const due = isSettled && [...waiting].find(([, { isDue, isGain }]) => !(isGain && wasMoment) && isDue());
  seen = ViewManager.ground;
  wasMoment = isMoment();
  if (!waiting.size) timer.clear(waiting, next);
  if (!due) return;
  waiting.delete(due[0]);
  due[1].show();
}
