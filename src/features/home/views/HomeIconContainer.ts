/*
 * Lays out a growing and shrinking set of icon buttons in lines of eight, and animates them
 * together or one by one. Adding or removing an icon changes the sorted list first and then places
 * all buttons anew, so positions follow from the index alone. A press isn't handled here but
 * raised as an event that carries the icon. Sliding moves the box, while popping in scales the
 * buttons, so the two animations don't write the same properties.
 */
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { URLManager } from '#core/screens/URLManager';
import type { GComponent } from '#engine/interface/GComponent';
import type { GObject } from '#engine/interface/GObject';
import { stage } from '#engine/stage/Stage';
import { Tween } from '#engine/stage/Tween';
import { redDots } from '#ui/hooks/redDots';
import { FuiUtil } from '#ui/packages/FuiUtil';
import type { GButton } from '#ui/parts/GButton';
import type { HomeBaseIcon } from '#widgets/homeIcons';
import type { IconResId } from '#widgets/IconResId';
import { iconPictures, iconTitles } from '../iconTitles';

const SIZE = 80;
export const LINE = 88;
const IN_LINE = 8;

/**
 * A bar of icons for offers and events, in the order of their ids: it grows to the left from its corner, or downward.
 */
export class HomeIconContainer {
  private icons: HomeBaseIcon[] = [];
  /**
   * The resting place is read once, because box.x is somewhere else during a slide and after
   * folding.
   */
  private readonly shownX: number;
  private isFolded = false;

  constructor(
    private readonly box: GComponent,
    private readonly axis: 'row' | 'column',
  ) {
    this.shownX = box.x;
  }

  get isEmpty(): boolean {
    return !this.icons.length;
  }
  /** The height of all rows but the first. */
  get growth(): number {
    // Counts from length - 1, so that a full line doesn't open the next one: 8 icons give 0, 9
    // give 88, 17 give 176.
    return Math.floor(Math.max(0, this.icons.length - 1) / IN_LINE) * LINE;
  }
  /** How far its first line reaches. */
  get reach(): number {
    // Stops growing at a full line: 5 icons reach 400, 8 or more reach 640.
    return Math.min(this.icons.length, IN_LINE) * SIZE;
  }
  getIcon(id: IconResId): GObject | undefined {
    return this.icons.find(({ iconId }) => iconId === id)?.button;
  }
  addIcon(iconId: IconResId): void {
    const button = FuiUtil.createObject(PackNameEnum.HomeIcon, 'HomeIcon') as GButton | null;
    if (!button) return;
    button.name = String(iconId);
    button.icon = URLManager.getPkgResUrl(PackNameEnum.HomeIcon, String(iconId));
    button.setSize(SIZE, SIZE);
    const icon: HomeBaseIcon = { iconId, button };
    button.onClick(this, () => Dispatcher.raise(LocalEventName.HomeClickIcon, icon));
    this.box.addChild(button);
    redDots.attach(iconId, button);
    this.icons = [...this.icons, icon].sort((a, b) => a.iconId - b.iconId);
    this.resetIconPos();
  }
  removeIcon(id: IconResId): void {
    // The button must be disposed of first: getIcon looks it up in the list, from which the next
    // line drops it.
    this.getIcon(id)?.dispose();
    this.icons = this.icons.filter(({ iconId }) => iconId !== id);
    this.resetIconPos();
  }
  /** Updates the texts and pictures of all icons. */
  updateTitles(): void {
    for (const { iconId, button } of this.icons) {
      const title = iconTitles[iconId]?.() ?? '';
      const pages = button.getController('c_title');
      if (pages) pages.selectedIndex = title ? 1 : 0;
      if (title) button.title = title;
      const picture = iconPictures[iconId]?.();
      // Set only on a change, since this method is called again and again while the screen is
      // open.
      if (picture && button.icon !== picture) button.icon = picture;
    }
  }
  private resetIconPos(): void {
    this.icons.forEach(({ button }, i) => {
      const line = Math.floor(i / IN_LINE);
      const along = (i % IN_LINE) * SIZE;
      if (this.axis === 'row') button.setXY(-along, line * LINE);
      else button.setXY(line * LINE, along);
    });
  }

  /** Slides the whole bar off the screen, or back. */
  goTween(shown: boolean): void {
    const { box } = this;
    this.isFolded = !shown;
    Tween.clearAll(box);
    box.visible = true;
    // Icons of a row stand to the left of the box, so the box has to go beyond the edge by their
    // width: 3 icons add 240.
    const x = shown ? this.shownX : stage.width + this.icons.length * SIZE;
    // The box is hidden only when the slide has ended; before that it must be visible in both
    // directions.
    Tween.to<GObject>(box, { x }, 400, 'backInOut', () => {
      box.visible = shown;
    });
  }
  doAnimationShow(): void {
    // icons that came since the bar was folded would stand at the edge of the screen
    this.box.visible = !this.isFolded;
    this.icons.forEach(({ button }, i) => {
      Tween.clearAll(button);
      button.setPivot(0.5, 0.5);
      button.setScale(0, 0);
      // Each icon starts 30 milliseconds after the one before: the fifth waits 120 and is full
      // size after 420.
      Tween.to<GObject>(button, { scaleX: 1, scaleY: 1 }, 300, 'linear', undefined, i * 30);
    });
  }
}
