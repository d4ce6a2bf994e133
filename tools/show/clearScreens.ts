import { ModuleType } from '#core/screens/ModuleType';
import { ViewIndex } from '#core/screens/ViewIndex';
import type { ViewManager as Views } from '#ui/ViewManager';
import type { BaseGUIView } from '#ui/views/BaseGUIView';

interface Layer {
  children?: BaseGUIView[];
}

/** What the page needs for it, since it knows no names of screens. */
export const HOME = [ViewIndex.One, ViewIndex.Three, ModuleType.Home] as const;

/**
 * Closes everything but the home screen: some screens can only be closed by their own buttons. Runs in the page, for the
 * first time on the home screen.
 */
export function clearScreens([one, three, home]: typeof HOME): void {
  const views = ViewManager as unknown as typeof Views;
  const seen = globalThis as unknown as { atFirst?: Set<BaseGUIView>; root: { children: Layer[] } };
  const shown = (): BaseGUIView[] =>
    seen.root.children.flatMap(({ children = [] }) => children.filter(({ isShow }) => isShow));
  seen.atFirst ??= new Set(shown().filter(({ modal }) => !modal));
  // comes a little later than the home screen
  const { chatEntrance } = theGame.Cache.chat;
  if (chatEntrance) seen.atFirst.add(chatEntrance);
  views.closeAll(one, three);
  for (const view of shown()) {
    if (seen.atFirst.has(view)) continue;
    view.hide();
    const key = view.uuid ?? view.moduleType;
    if (key !== undefined) views.removeFromShow(key);
  }
  views.showView(home);
}
