import { stage } from '../stage/Stage';
import { signsOf, type TextLayout } from '../stage/textLayout';
import { GTextField } from './GTextField';

/** The code of a key that an input method takes: Enter may only end the word that is being composed. */
const OF_INPUT_METHOD = 229;

/** Shows its text like any other; while it is edited a field of the page lies over it. */
export class GTextInput extends GTextField {
  private static edited?: GTextInput;
  override touchable = true;
  maxLength = 0;
  /** Signs that may be typed, as inside the brackets of a regular expression. */
  restrict = '';
  password = false;
  editable = true;
  /** The next sign replaces the whole text, as players expect of numbers. */
  isReplaced = false;
  private prompt = '';
  private promptInk = '#62749a';
  private field?: HTMLInputElement | HTMLTextAreaElement;

  constructor() {
    super();
    this.autoSize = 'none';
    this.on('click', this, this.focus);
  }

  get promptText(): string {
    return this.prompt;
  }
  set promptText(text: string) {
    this.prompt = text;
    if (this.layout) this.render();
  }

  get promptColor(): string {
    return this.promptInk;
  }
  set promptColor(color: string) {
    this.promptInk = color;
    if (this.layout) this.render();
  }

  protected override get shownText(): string {
    if (!this.raw) return this.prompt;
    return this.password ? '•'.repeat([...this.raw].length) : this.raw;
  }
  protected override get shownColor(): string {
    return this.raw ? super.shownColor : this.promptColor;
  }

  /** Lines for which there is no room are read while they are edited: only then they can be scrolled. */
  protected override layOut(): TextLayout {
    const layout = super.layOut();
    const { leading } = this;
    const step = layout.lineHeight + leading;
    const room = Math.max(1, Math.floor((this.height + leading) / step));
    if (!this.wrap || layout.lines.length <= room) return layout;
    return { ...layout, lines: layout.lines.slice(0, room), height: room * step - leading };
  }
  protected override onResize(): void {
    if (this.layout) this.render();
  }

  /** Takes over what the player typed, as far as the field allows it. */
  accept(typed: string): string {
    const allowed = this.restrict ? new RegExp(`[${this.restrict}]`, 'u') : undefined;
    const room = this.maxLength || Infinity;
    let taken = '';
    // an emoji counts as two, as everywhere, and isn't cut in half
    for (const sign of allowed ? typed : signsOf(typed))
      if ((allowed?.test(sign) ?? true) && taken.length + sign.length <= room) taken += sign;
    this.text = taken;
    this.event('input');
    return this.text;
  }

  focus(): void {
    if (!this.editable || typeof document === 'undefined' || this.field) return;
    const field = document.createElement(this.wrap ? 'textarea' : 'input');
    if (field instanceof HTMLInputElement) field.type = this.password ? 'password' : 'text';
    field.value = this.text;
    Object.assign(field.style, {
      position: 'absolute',
      boxSizing: 'border-box',
      textAlign: this.align ?? 'left',
      // the prompt disappears with the first character
      color: super.shownColor,
      background: 'none',
      border: '0',
      outline: '0',
      padding: '0',
      resize: 'none',
    });
    this.field = field;
    GTextInput.edited = this;
    this.display.alpha = 0;
    this.cover();
    document.body.appendChild(field);
    field.focus();
    stage.event('typing');
    this.event('focusIn');
    // a listener may have emptied the text
    field.value = this.text;
    if (this.isReplaced) field.select();
    // text that an input method is still composing counts, too, but must not be cut
    let composing = false;
    const take = (): void => {
      // some browsers tell of the last text when the field has gone
      if (this.field !== field) return;
      const accepted = this.accept(field.value);
      if (accepted !== field.value && !composing) {
        const isRaised = Number(field.value) < Number(accepted);
        field.value = accepted;
        // nobody has typed that number; one that was only cut goes on
        if (this.isReplaced && isRaised) field.select();
      }
      this.cover();
    };
    field.addEventListener('compositionstart', () => {
      composing = true;
    });
    field.addEventListener('compositionend', () => {
      composing = false;
      take();
    });
    field.addEventListener('input', take);
    field.addEventListener('blur', () => this.closeField());
    field.addEventListener('keydown', (event) => {
      const { key, keyCode } = event as KeyboardEvent;
      if (key === 'Enter' && keyCode !== OF_INPUT_METHOD && !this.wrap) field.blur();
    });
  }

  /** Lays the field over the text, with its lines where those of the text are. */
  private cover(): void {
    const { field, layout } = this;
    if (!field || !layout) return;
    const { x, y } = this.localToGlobal();
    const { scale } = stage;
    const [lineHeight, lines] = [layout.lineHeight, this.raw ? layout.lines.length : 1];
    const free = this.valign === 'top' ? 0 : Math.max(0, this.height - lines * lineHeight);
    Object.assign(field.style, {
      left: `${stage.left + x * scale}px`,
      top: `${stage.top + y * scale}px`,
      width: `${this.width * scale}px`,
      height: `${this.height * scale}px`,
      font: `${this.fontSize * scale}px/${lineHeight * scale}px ${this.font}`,
    });
    if (this.wrap) field.style.paddingTop = `${(this.valign === 'middle' ? free / 2 : free) * scale}px`;
  }
  /** The field that lies over the page while somebody types. */
  static get field(): HTMLElement | undefined {
    return GTextInput.edited?.field;
  }
  /** Follows the game when it moves or changes its size. */
  static follow(): void {
    GTextInput.edited?.cover();
  }

  override stageChanged(entered: boolean): void {
    super.stageChanged(entered);
    if (!entered) this.closeField();
  }

  /** Ends typing, since a window that opens now would lie below the input field. */
  static endTyping(): void {
    const { edited } = GTextInput;
    // an input method hands over its last word; a page in the background isn't told, so the field is closed as well
    edited?.field?.blur();
    edited?.closeField();
  }
  private closeField(): void {
    const field = this.field;
    if (!field) return;
    this.field = undefined;
    GTextInput.edited = undefined;
    field.remove();
    stage.event('typing');
    if (this.isDisposed) return;
    this.display.alpha = 1;
    this.event('focusOut');
  }
}
