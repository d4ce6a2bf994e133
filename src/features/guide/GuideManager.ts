import { Framework } from '#core/device/Framework';
import { ModuleType } from '#core/screens/ModuleType';
import { type GuideRow, guideTable } from '#core/tables/t_guide';
import type { GComponent } from '#engine/interface/GComponent';
import { GList } from '#engine/interface/GList';
import type { GObject } from '#engine/interface/GObject';
import { root } from '#engine/interface/GRoot';
import { stage } from '#engine/stage/Stage';
import { ViewManager } from '#ui/ViewManager';
import { Alert } from '#ui/views/Alert';
import { BaseGUIView } from '#ui/views/BaseGUIView';
import { LayerManager } from '#ui/views/LayerManager';

/** The bar is on the screen all the time, so steps on it don't show how far the player is. */
export const BAR = 'NavbarModule';
/** The child of a step whose view knows which one is meant. */
const CHOSEN = -1;
/** Layers whose views cover no step. */
const OPEN_LAYERS = ['Game_Mask', 'UI_Home', 'UI_Home2', 'UI_Navbar', 'UI_Message', 'UI_Guide'];
/** How many pixels of a card may lie outside its list. */
const SLACK = 12;
/** The open views by class name, which is how guides name them. */
const hosts = new Map<string, BaseGUIView>();
/** Steps at icons name their bar, which is a part of the home screen. */
const viewNameOf = ({ host }: GuideRow): string => (host === 'HomeIconContainer' ? 'HomeModule' : host);

const isInside = (object: GObject | null, holder: GObject): boolean => {
  for (let each = object; each; each = each.parent) if (each === holder) return true;
  return false;
};

/** The view of a step, while it is open. */
const hostOf = (step: GuideRow): BaseGUIView | undefined => {
  const host = hosts.get(viewNameOf(step));
  return host?.onStage && host.isShow ? host : undefined;
};

/** Finds the control that a step points at. */
export const GuideManager = {
  isHostOpen: (step: GuideRow): boolean => !!hostOf(step),
  /** Whether the view of a step, or one that counts as such, is in front. */
  checkViewOpen(step: GuideRow): boolean {
    const { hostViews } = step;
    const host = viewNameOf(step);
    const names = [host, ...hostViews.split('#')];
    const isNamed = (view: object): boolean => names.includes(view.constructor.name);
    if (!hostViews && LayerManager.UI_Tips.children.at(-1)?.constructor.name === host) return true;
    const top = BaseGUIView.popupList.at(-1);
    if (top) return isNamed(top);
    if (host === BAR) return true;
    const screen = (LayerManager.UI_Main.children as BaseGUIView[]).findLast(({ isShow }) => isShow);
    return screen ? isNamed(screen) : names.includes('HomeModule') && ViewManager.isShow(ModuleType.Home);
  },
  /** Whether a view that has just opened covers a step, so that the player has to close it first. */
  isPauseGuide(step: GuideRow, view: BaseGUIView): boolean {
    if (OPEN_LAYERS.includes(view.parent?.name ?? '')) return false;
    if (view.parent !== LayerManager.UI_Tips) return !GuideManager.checkViewOpen(step);
    const needsAnswer = view instanceof Alert && !view.isPopup;
    return !needsAnswer && !['ChatBroadcastView', step.host].includes(view.constructor.name);
  },
  registerGuide(view: BaseGUIView): void {
    for (const [name, { isDisposed }] of hosts) if (isDisposed) hosts.delete(name);
    const { name } = view.constructor;
    if (guideTable.where({ host: name }).length) hosts.set(name, view);
  },
  /** Undefined while its view isn't open; null when the step is no longer needed. */
  getTargetPoint(step: GuideRow): GObject | null | undefined {
    const host = hostOf(step);
    if (!host) return undefined;
    const own = host.guideTarget(step);
    if (own !== undefined && typeof own !== 'number') return own;
    const named = host.view.getChild<GComponent>(step.target);
    if (!named && own === undefined) Framework.logError('新手指引按钮注册异常！', step.target, step.host);
    if (step.child === CHOSEN && host.guideTarget === BaseGUIView.prototype.guideTarget) {
      const place = `guideId=${step.guideId},step=${step.step}`;
      Framework.logError(`配置了自动筛选，没有去添加筛选条件，请叫技术去条件筛选条件！${place}`);
      return undefined;
    }
    const index = own ?? step.child - 1;
    if (!named || index === -1) return named;
    const child = named instanceof GList ? named.itemAt(index) : named.getChildAt(index);
    return (step.subObject ? (child as GComponent | null)?.getChild(step.subObject) : child) ?? undefined;
  },
  /** Whether the control is on the page and a press would reach it; the tutorial's own shade doesn't count. */
  isFree(object: GObject, shade?: GObject | null): boolean {
    const { x, y } = object.localToGlobal(object.width / 2, object.height / 2);
    if (x < 0 || y < 0 || x >= stage.width || y >= stage.height) return false;
    if (shade) shade.touchable = false;
    const hit = root.hit(x, y);
    if (shade) shade.touchable = true;
    return isInside(hit, object);
  },
  /** Whether the control is completely visible in its list. */
  isWhole(object: GObject): boolean {
    const [begin, end] = [object.localToGlobal(), object.localToGlobal(object.width, object.height)];
    for (let each = object.parent; each; each = each.parent) {
      if (!(each instanceof GList)) continue;
      const [first, last] = [each.localToGlobal(), each.localToGlobal(each.width, each.height)];
      return begin.x >= first.x - SLACK && end.x <= last.x + SLACK;
    }
    return true;
  },
  /** Scrolls long lists to the control, or to its row if the list hasn't made it yet. */
  reveal(step: GuideRow, object?: GObject): void {
    if (!object) {
      const host = hostOf(step);
      const list = host?.view.getChild(step.target);
      const row = host?.guideTarget(step) ?? step.child - 1;
      if (list instanceof GList && typeof row === 'number' && row >= 0) list.scrollToView(row);
    }
    for (let each = object; each?.parent; each = each.parent)
      if (each.parent instanceof GList) each.parent.scrollToView(each.parent.itemIndexOf(each));
  },
};
