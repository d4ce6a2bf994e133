import { GProgressBar } from '#engine/interface/GProgressBar';

/** Milestones at fixed places of the bar. */
interface Sections {
  values: readonly number[];
  /** In pixels from the left. */
  widths: readonly number[];
}

/** The bar of most screens: a text of its own, a full state, and milestones where the design wants them. */
export class ProgressBar extends GProgressBar {
  isMax = false;
  isMaxHideTitle = false;
  private format = '';
  private sections?: Sections;
  private raw = 0;
  private done?: () => void;

  setValue(current: number, total: number, duration = 50): void {
    this.max = total;
    this.raw = current;
    const mapped = this.mapped(current, total);
    if (this.isMax) {
      this.value = total;
      this.title = 'MAX';
    } else if (duration > 0) this.tweenValue(mapped, duration, this.done);
    else this.value = mapped;
    const title = this.getChild('title');
    if (title) title.visible = !(this.isMaxHideTitle && current === total);
  }
  onComplete(done: () => void, caller?: unknown): void {
    this.done = done.bind(caller);
  }
  setTitleFormat(format: string): void {
    this.format = format;
  }
  setSection(values: readonly number[], widths: readonly number[]): void {
    if (values.length === widths.length) this.sections = { values, widths };
  }

  override update(value: number): void {
    super.update(value);
    if (this.format) this.title = this.format.replace('{0}', String(Math.round(value)));
    else if (this.sections && this.titleType !== 'none') {
      // on its way the text counts along
      const raw = this.value && Math.ceil((value / this.value) * this.raw);
      this.title = this.titleOf(raw, this.max ? Math.min(1, raw / this.max) : 0);
    }
  }

  /** Between two milestones the bar grows in proportion. */
  private mapped(current: number, total: number): number {
    if (!this.sections) return current;
    const { values, widths } = this.sections;
    const value = Math.min(current, total);
    const next = values.findIndex((milestone) => value <= milestone);
    if (next < 0) return total;
    const [from, to] = [values[next - 1] ?? 0, values[next]!];
    const [left, right] = [widths[next - 1] ?? 0, widths[next]!];
    const place = to > from ? left + ((value - from) / (to - from)) * (right - left) : right;
    return Math.ceil((place / this.width) * total);
  }
}
