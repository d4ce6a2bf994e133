/*
 * Holds the views around a bond's story: chat bubbles, hero avatars, a panel that plays the story
 * inside a list row, and a window that plays it by itself. Panel and window each create a
 * StoryPlayer during setup, give it the bond's story id, and pass on the order to stop. When
 * either is closed, news waiting in the cache opens the unlock window; a story that is merely
 * viewed again finds none.
 */
import { Cache } from '#core/cache/Cache';
import { LocalEventName } from '#core/events/LocalEventName';
import { ModuleType } from '#core/screens/ModuleType';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { PanelType } from '#core/screens/PanelType';
import type { HeroRow } from '#core/tables/t_hero';
import type {
  HeroRelationAvatarItem as AvatarFields,
  HeroRelationStoryWindow as Fields,
  HeroRelationMsgItem as MessageFields,
  HeroRelationStoryPanel as PanelFields,
} from '#ui/fields/HeroRelation';
import { BaseComponent } from '#ui/parts/BaseComponent';
import { ListRenderer } from '#ui/parts/ListRenderer';
import { ViewManager } from '#ui/ViewManager';
import { BaseWindow } from '#ui/views/BaseWindow';
import { heroesOf } from '../HeroRelationCache';
import { type Message, type StoryData, StoryPlayer } from './StoryPlayer';

/** Space around the text in a bubble, and around a bubble in its row. */
const PADDING = { x: 44, y: 30 };
const MARGIN = 28;

export class HeroRelationMsgItem extends ListRenderer<Message, MessageFields> {
  /**
   * The height at setup, kept as the minimum. It can't be read later, because each message changes
   * the row's height.
   */
  private lowest!: number;

  override initOptUI(): void {
    this.lowest = this.height;
  }
  override setData(message: Message): void {
    super.setData(message);
    const { c_type, playerAvatarItem, txt_content0, txt_content1, img_bubble, img_mainBubble } = this.view;
    c_type.selectedIndex = message.type;
    playerAvatarItem.heroId = message.heroId;
    const [text, bubble] = message.type ? [txt_content1, img_mainBubble] : [txt_content0, img_bubble];
    text.text = message.content;
    // Read before the bubble is resized. With x 300 and width 100 the right edge is 400; a new
    // width of 244 moves x to 156 and the text to 156 + 22 - 8 = 170. The edge stays at 400, so
    // the next message in this cell starts from the same place.
    const right = bubble.x + bubble.width;
    // A text of 200 by 60 gives a bubble of 244 by 90, and a row of at least 118.
    bubble.setSize(text.textWidth + PADDING.x, text.textHeight + PADDING.y);
    this.height = Math.max(this.lowest, bubble.height + MARGIN);
    if (!message.type) return;
    // the right edge stays beside the face while the bubble grows
    bubble.x = right - bubble.width;
    text.x = bubble.x + PADDING.x / 2 - 8;
  }
}
/** A hero of a bond, with the star that the bond needs. */
export class HeroRelationAvatarItem extends ListRenderer<HeroRow, AvatarFields> {
  override setData(hero: HeroRow, index = 0, length = 0, star?: unknown): void {
    super.setData(hero);
    const { heroItem, c_last } = this.view;
    heroItem.setData(hero);
    // The star passed in wins over the hero's own, which is used if none is given.
    heroItem.star = Number(star ?? hero.star);
    heroItem.isShowLevel = false;
    // With the default index and length, 0 is compared with -1, so a hero set alone isn't marked
    // as last.
    c_last.selectedIndex = Number(index === length - 1);
  }
}

/** Announces the new bond after its story. */
function announce(): void {
  const news = Cache.heroRelation.activeData;
  if (news) ViewManager.showView(ModuleType.HeroRelation, PanelType.HeroRelationUnLockWindow, news);
}

/** Plays the story inside a row of the list of bonds. */
export class HeroRelationStoryPanel extends BaseComponent<PanelFields> {
  /** Called when the panel closes; set by the row. */
  closed?: () => void;
  private player!: StoryPlayer;

  override initOptUI(): void {
    // A press inside the panel must not reach the row, which would fold the story up.
    this.on('click', this, (event: { stopped: boolean }) => (event.stopped = true));
    this.player = new StoryPlayer(this.view, () => {
      // The row folds up and stops the player first; then the bond is announced.
      this.closed?.();
      announce();
    });
    // developers also hear a story by its number
    this.addLocalEvent(LocalEventName.Test, this, (id) => this.player.updateByStoryId(id));
  }
  play({ cfg }: StoryData): void {
    this.player.updateByStoryId(cfg.storyId);
  }
  stop(): void {
    this.player.stop();
  }
}

export class HeroRelationStoryWindow extends BaseWindow<Fields> {
  private player!: StoryPlayer;

  constructor() {
    super(PackNameEnum.HeroRelation, 'HeroRelationStoryWindow');
  }
  override initOptUI(): void {
    // The button just closes the window. The announcement is left to onHide, so it also comes when
    // the window is hidden in another way.
    this.player = new StoryPlayer(this.view, () => this.close());
  }
  override addListenerOnShow(): void {
    this.addAutoLocalEvent(LocalEventName.Test, this, (id) => this.player.updateByStoryId(id));
  }
  override updateAll({ cfg }: StoryData): void {
    const { titleLabel, list_hero } = this.view;
    titleLabel.text = cfg.name;
    list_hero.extData = cfg.needStar;
    list_hero.data = heroesOf(cfg);
    this.player.updateByStoryId(cfg.storyId);
  }
  override onHide(): void {
    this.player.stop();
    super.onHide();
    announce();
  }
}
