import { GRichTextField } from '#ui/parts/GRichTextField';
import { readMarkup } from '#ui/parts/richMarkup';

/** Brackets around words that are no element. */
const AROUND_WORDS = /<(?!\/?(?:a|b|br|div|em|font|i|img|p|span|strong|u)[\s/>])([^<>]*)>/gi;

/**
 * The back end may escape its markup; brackets that are to be read have a backslash. Without it those around mere words
 * are dropped, but not the words.
 */
const unescaped = (text: string): string =>
  text
    .replace(/\\([<>])|&([lg])t;/g, (_, shown?: string, escaped?: string) =>
      shown ? `&${shown === '<' ? 'l' : 'g'}t;` : escaped === 'l' ? '<' : '>',
    )
    .replace(AROUND_WORDS, '$1');

const BREAK = /<br\s*\/?>|\\r\\n|\\n|\r?\n/g;
const TAG = /(<(?!\/?img\b)[^<>]*>)/i;

/** A colour or a link ends with its element or where the next one begins, but not with the line. */
function inLines(markup: string): string {
  let open = '';
  let hasWords = false;
  const parts = markup.replace(BREAK, '\n').split(TAG);
  return parts
    .map((part, i) => {
      if (i % 2 === 0) {
        hasWords ||= !!part;
        return open ? part.replace(/.+/g, (words) => `<span>${open}${words}</span>`) : part;
      }
      if (part.includes('=')) {
        open = (hasWords ? '' : open) + part;
        hasWords = false;
      } else if (open.includes(`${part.slice(0, -1).replace('/', '')} `)) open = '';
      return '';
    })
    .join('');
}

/** The rich text of the screens before the game. It raises "RichTextResetSize" whenever it has been laid out. */
export class GRichText extends GRichTextField {
  private _tempText = '';

  /** Written as markup, read without it. */
  override get text(): string {
    return readMarkup(this.shownText)
      .map((run) => (run.kind === 'text' ? run.text : ''))
      .join('');
  }
  override set text(markup: string) {
    super.text = markup;
  }
  protected override get shownText(): string {
    return inLines(unescaped(super.shownText));
  }
  /** Pictures are as high as the letters. */
  protected override sideOf(): number {
    return this.fontSize;
  }
  override render(): void {
    super.render();
    this.event('RichTextResetSize');
  }

  /** Puts a text together, which `update` shows. */
  addStr(text: string, color?: string): void {
    this._tempText += color ? `<span color='${color}'>${text}</span>` : text;
  }
  addStrs(before: string, coloured: string, color: string, after = ''): void {
    this.addStr(before);
    this.addStr(coloured, color);
    this.addStr(after);
  }
  addNewLine(): void {
    this._tempText += '<br/>';
  }
  update(): void {
    this.text = this._tempText;
    this._tempText = '';
  }
}
