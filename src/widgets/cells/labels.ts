/*
 * Small parts for text and signs: a heading, a scrolling text, an input line and a buff's picture.
 * Only the input line reports back, handing its trimmed text to a handler.
 */
import type { GTextInput } from '#engine/interface/GTextInput';
import type { BuffItem as BuffFields } from '#ui/fields/Common';
import { BaseComponent } from '#ui/parts/BaseComponent';
import { ListRenderer } from '#ui/parts/ListRenderer';

/** A heading. */
export class TitleLabel extends BaseComponent {
  setData(text: string, color = '#000000'): void {
    // An empty text leaves the old heading and its colour.
    if (!text) return;
    this.title = text;
    this.titleColor = color;
  }
}

/** A long text that can be scrolled. */
export class ScollText extends BaseComponent {
  override initOptUI(): void {
    this.scrollable = 'y';
  }
}

/** A field of one line. */
export class InputTextField extends BaseComponent {
  /** Called after every change. */
  valueChangeHandler?: (value: string) => void;

  override initOptUI(): void {
    // The handler is looked up at each input, so it may be set or exchanged later.
    this.input.on('input', this, () => this.valueChangeHandler?.(this.value));
  }
  private get input(): GTextInput {
    return this.getChild<GTextInput>('title')!;
  }
  get value(): string {
    return this.input.text.trim();
  }
  set value(text: string) {
    this.input.text = text;
  }
  set promptText(text: string) {
    this.input.promptText = text;
  }
}

/** The sign of a buff. */
export class BuffItem extends ListRenderer<string, BuffFields> {
  override setData(url: string): void {
    super.setData(url);
    // Without a url the former picture stays.
    if (url) this.view.buffIcon.url = url;
  }
}
