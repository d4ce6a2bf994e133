/*
 * Reads display settings from the text that a panel attached to the bar, as soon as a stage change
 * comes, and applies them to the title.
 */
import { Lang } from '#core/config/Lang';
import { Framework } from '#core/device/Framework';
import { GProgressBar, type TitleType } from '#engine/interface/GProgressBar';

/** The kinds of title by the numbers that panels give them. */
const TITLES: readonly TitleType[] = ['percent', 'ratio', 'value', 'max'];

/** A bar whose panel says how its text looks: "isNoShowTitle=true, titleType=2". */
export class ProgressBarCommon extends GProgressBar {
  override stageChanged(entered: boolean): void {
    super.stageChanged(entered);
    const { customData } = this;
    // Emptied so that a later stage change doesn't apply the settings again over what code has set
    // since.
    this.customData = '';
    if (customData && customData !== '{}') this.readSettings(customData);
  }
  private readSettings(text: string): void {
    const pairs = text
      .split(/[\n,]/)
      .filter((piece) => !piece.includes('//'))
      .map((piece) => piece.split('='))
      .filter((pair) => pair.length === 2);
    let settings: { isNoShowTitle?: boolean; titleType?: number };
    try {
      // Here titleType=2 becomes the number 2, which picks 'value' below; one piece that isn't
      // JSON drops all settings, not just its own.
      settings = Object.fromEntries(pairs.map(([key, value]) => [key!.trim(), JSON.parse(value!)]));
    } catch {
      Framework.logError(Lang.get('解释ProgressBar的userData出错'));
      return;
    }
    const title = this.getChild('title');
    if (title) title.visible = settings.isNoShowTitle !== true;
    if (settings.titleType !== undefined) this.titleType = TITLES[settings.titleType] ?? this.titleType;
    this.update(this.value);
  }
}
