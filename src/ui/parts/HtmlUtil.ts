import { PackNameEnum } from '#core/screens/PackNameEnum';
import { ItemData } from '#rules/items/ItemData';

/** In this order, so that no step escapes what an earlier one has written. */
const ESCAPES: [RegExp, string][] = [
  [/&/g, '&amp;'],
  [/</g, '&lt;'],
  [/>/g, '&gt;'],
  [/\n/g, '<br/>'],
  [/\s/g, '&nbsp;'],
  [/"/g, '&quot;'],
  [/'/g, '&apos;'],
  // in texts of the game `\n` breaks a line
  [/\\/g, '&bsol;'],
];
const inAttribute = (value: string): string =>
  value.replace(/'/g, '&apos;').replace(/"/g, '&quot;').replace(/</g, '&lt;').replace(/>/g, '&gt;');

const LINK_COLOR = '#25703c';

/** Writes markup for rich texts. Texts of players must go through `toHtml` first. */
export class HtmlUtil {
  static toHtml(text: string): string {
    return ESCAPES.reduce((escaped, [sign, entity]) => escaped.replace(sign, entity), text);
  }
  static color(content: string | number, color: string): string {
    return `<font color='${inAttribute(color)}'>${content}</font>`;
  }
  /** Nothing for a text that is missing or empty. Numbers take `color`, or 0 would be left out. */
  static addColor(text: string | null | undefined, color: string): string {
    return text ? HtmlUtil.color(text, color) : '';
  }
  static addLink(text: string, target: string, color = LINK_COLOR, escapes = true): string {
    const shown = escapes ? HtmlUtil.toHtml(text) : text;
    return `<span style='color:${inAttribute(color)}' href='${inAttribute(target)}'>${shown}</span>`;
  }
  static addImg(source: string): string {
    return `<img src='${inAttribute(source)}'/>`;
  }
  static addItemImg(itemId: number): string {
    return HtmlUtil.addImg(new ItemData(itemId).getIconRes());
  }
  /** A moving picture. The field that shows it knows how big, by its `clipSize`. */
  static addMc(pkg: PackNameEnum, resource: string): string {
    return HtmlUtil.addImg(`ui://${PackNameEnum[pkg]}/${resource}`);
  }
  static navigateTo(address: string): void {
    window.open(address, '_blank', 'noopener');
  }
}
