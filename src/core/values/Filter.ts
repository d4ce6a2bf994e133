const SPECIAL = /['",<>:.\\/\s;#&()[\]{}*]/g;
/** Contacts and advertising, whatever the list says. */
const ALWAYS = /歪|外|wai|wa i|w ai|wa_i|Y|y|陪玩|一起玩|首充|送元宝|福利|大大|微信|vx|weixin/g;
const PATIENCE = 30_000;

const escaped = (word: string): string => word.replace(/[\\^$.*+?()[\]{}|]/g, '\\$&');

/** Masks forbidden words in texts that players write. */
export class Filter {
  static readonly ins = new Filter();
  /**
   * The forbidden words by their first character, as it is written in the list. A group becomes one pattern when it is
   * first needed, which then finds its words in any case.
   */
  private _filterWords = new Map<string, string[] | RegExp>();
  private fetchList?: () => Promise<string | null>;
  private asked = 0;

  /** Loads the list of words. If that fails, the next text tries again. */
  async init(fetchList: () => Promise<string | null>): Promise<void> {
    this.fetchList = fetchList;
    this.asked = performance.now();
    const list = await fetchList();
    if (list) this.onfilterChatLoaded(list);
  }
  /** One word a line; only \r\n ends a line. */
  onfilterChatLoaded(list: string): void {
    this._filterWords = new Map();
    for (const word of list.split('\r\n')) this.addFilterWord(word);
  }
  addFilterWord(word: string): void {
    const [first] = word;
    const group = first && this._filterWords.get(first);
    if (!first || group instanceof RegExp) return;
    if (group) group.push(word);
    else this._filterWords.set(first, [word]);
  }

  /** Words of the list become as many replacements as they have signs, all else one. */
  filter(text: string | null | undefined, replacement = '', replaceSpecel = true): string {
    if (!text) return '';
    if (this.fetchList && !this._filterWords.size && performance.now() - this.asked > PATIENCE)
      void this.init(this.fetchList);
    const tidy = (replaceSpecel ? text.replace(SPECIAL, replacement) : text).replace(ALWAYS, replacement);
    let masked = tidy;
    for (const first of new Set(tidy))
      masked = masked.replace(this.patternOf(first), (word) => replacement.repeat(word.length));
    return masked;
  }
  private patternOf(first: string): RegExp | string {
    const group = this._filterWords.get(first);
    if (!group) return NOTHING;
    if (group instanceof RegExp) return group;
    const pattern = new RegExp(group.map(escaped).join('|'), 'gi');
    this._filterWords.set(first, pattern);
    return pattern;
  }
  /** Whether a name or notice may stand as it is. */
  isClean(text: string, replaceSpecel = true): boolean {
    return !this.filter(text, '*', replaceSpecel).includes('*');
  }
}
const NOTHING = /(?!)/;
