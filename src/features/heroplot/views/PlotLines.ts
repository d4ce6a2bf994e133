/*
 * Fades in the lines of a text one by one. play fills the list and calls next, which starts a
 * tween whose completion calls next again, until no child is left.
 */
import { Color } from '#core/values/Color';
import type { GObject } from '#engine/interface/GObject';
import { Tween } from '#engine/stage/Tween';
import type { HeroPlotTxtItem as Fields } from '#ui/fields/HeroPlot';
import type { GList } from '#ui/parts/GList';
import { ListRenderer } from '#ui/parts/ListRenderer';

/**
 * Starts out transparent, which is what lets PlotLines fade it in.
 */
export class HeroPlotTxtItem extends ListRenderer<string, Fields> {
  override setData(line: string, _index?: number, _length?: number, isLetter?: unknown): void {
    super.setData(line);
    this.view.txt_desc.align = isLetter ? 'left' : 'center';
    this.view.txt_desc.text = line;
    this.view.txt_desc.color = Color.White;
    this.alpha = 0;
  }
}

/** Shows the lines of a plot one after another; a press shows the next one earlier. */
export class PlotLines {
  private shown = 0;
  private time = 0;

  constructor(
    private readonly list: GList,
    /** Called with the number of lines shown, and whether these were all. */
    private readonly told: (shown: number, isOver: boolean) => void,
  ) {}

  play(text: string, time: number): void {
    // Stops the old lines before they are replaced, or a running fade could advance the new text.
    this.stop();
    this.shown = 0;
    this.time = time;
    this.list.data = text.split('<br>');
    this.next();
  }
  /**
   * Affects only fades that start later: 1000 becomes 500, then 250.
   */
  hurry(): void {
    this.time /= 2;
  }
  /**
   * Clearing the running tween also breaks the chain, as only its completion calls next.
   */
  stop(): void {
    for (const line of this.list.children) Tween.clearAll(line);
  }
  private next(): void {
    const line = this.list.getChildAt(this.shown);
    // Two lines give (0, false), (1, false) and (2, true).
    this.told(this.shown, !line);
    if (!line) return;
    Tween.to<GObject>(line, { alpha: 1 }, this.time, 'cubicIn', () => {
      this.shown++;
      this.next();
    });
  }
}
