/*
 * Lets a player pick a moving expression for a chat input. The window fills its list whenever it
 * is updated, and a press on an entry raises an event with the text and then closes the window. It
 * doesn't touch the input itself, so whoever opens it has to listen for that event.
 */
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { ModuleType } from '#core/screens/ModuleType';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { PanelType } from '#core/screens/PanelType';
import { ChatConfig } from '#rules/chat/ChatConfig';
import type { ChatExtView as Fields } from '#ui/fields/Common';
import { ListRenderer } from '#ui/parts/ListRenderer';
import { type UIMovieClip, UIMovieManager } from '#ui/parts/UIMovieClip';
import { ViewManager } from '#ui/ViewManager';
import { BaseWindow } from '#ui/views/BaseWindow';

declare module '#ui/ViewManager' {
  interface Opens {
    [PanelType.ChatExtView]: { x: number; y: number };
  }
}
declare module '#core/events/Dispatcher' {
  interface Events {
    [LocalEventName.ChatSelectExp]: [text: string];
  }
}

/** One expression, moving. */
export class ChatExtItem extends ListRenderer<string> {
  private movie?: UIMovieClip;

  override setData(name: string): void {
    super.setData(name);
    // A cell holds one clip at a time. The old one is stopped before its reference is dropped,
    // also when the new name is empty and no clip follows.
    this.movie?.stop(true);
    this.movie = undefined;
    if (!name) return;
    this.movie = UIMovieManager.get(PackNameEnum.MCExpression, 1, 4, 1, 1, name);
    this.addChild(this.movie);
  }
  override dispose(): void {
    this.movie?.stop(true);
    super.dispose();
  }
}

/** Expressions beside the input of another window, which takes the chosen one's text. */
export class ChatExtView extends BaseWindow<Fields> {
  constructor() {
    super(PackNameEnum.Common, 'ChatExtView');
    this.isCenter = this.isAnimateShow = false;
    // the input beside it stays bright
    this.modalAlpha = 0;
  }
  override initOptUI(): void {
    const { list_exp } = this.view!;
    list_exp.on('clickItem', this, () => {
      // The name goes out with a leading "#", so an entry "abc" is sent as "#abc".
      Dispatcher.raise(LocalEventName.ChatSelectExp, `#${list_exp.selectedData as string}`);
      ViewManager.hideView(ModuleType.Common, PanelType.ChatExtView);
    });
  }
  override updateAll(place?: { x: number; y: number }): void {
    this.view!.list_exp.data = ChatConfig.getExp();
    // Without a place the window stays where it was.
    if (place) this.setXY(place.x, place.y);
  }
}
