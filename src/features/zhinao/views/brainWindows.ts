/*
 * Holds the windows that open from the brain screen, and the list items that two of them show.
 * Both lists work alike: the window puts one shared value into the list's extData, and each item
 * receives it as the last argument of setData, be it the present advance or the ids chosen so far.
 * The selection window keeps its choice to itself until it is confirmed; then it writes
 * Cache.zhinao.selectedList and fires the event on which the advance panel redraws.
 */
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { notices } from '#core/device/notices';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { ModuleType } from '#core/screens/ModuleType';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { PanelType } from '#core/screens/PanelType';
import type { DigitalBrainRow } from '#core/tables/t_digital_brain';
import { Color } from '#core/values/Color';
import type { TPlayerRole } from '#protocol/playerrows';
import { AttrUtil } from '#rules/heroes/AttrUtil';
import { brainStages } from '#rules/heroes/brains';
import { readRewards } from '#rules/items/rewardText';
import type {
  ZhiNaoSelectedWindow as HeroesFields,
  ZhiNaoSelectedItem as HeroFields,
  ZhiNaoAdvanceTipItem as StageFields,
  ZhiNaoAdvanceTipWindow as StagesFields,
  ZhiNaoJianJieWindow as StoryFields,
} from '#ui/fields/ZhiNao';
import { HtmlUtil } from '#ui/parts/HtmlUtil';
import { ListRenderer } from '#ui/parts/ListRenderer';
import { BaseWindow } from '#ui/views/BaseWindow';
import { helpOf } from '#ui/views/help';

/** Text colours of the present, the past and the coming advances. */
const LOOKS = { now: Color.Color_12, past: Color.Color_13, ahead: '#8d93b4' };

export class ZhiNaoAdvanceTipItem extends ListRenderer<DigitalBrainRow, StageFields> {
  /**
   * The advance comes from the list's extData. At advance 2, row 1 is past, row 2 is marked as the
   * present one, and row 3 lies ahead.
   */
  override setData(row: DigitalBrainRow, _index?: number, _length?: number, advance = 0): void {
    super.setData(row);
    const { txt_stage, list_attributes, currentMark } = this.view;
    const isNow = row.level === advance;
    txt_stage.text = HtmlUtil.color(row.level + Lang.get('阶'), LOOKS.now);
    list_attributes.extData = { color: isNow ? LOOKS.now : row.level < advance ? LOOKS.past : LOOKS.ahead };
    list_attributes.data = AttrUtil.parseByAttributes(row.attributes);
    currentMark.visible = isNow;
  }
}
/** The effects of each advance of a brain. */
export class ZhiNaoAdvanceTipWindow extends BaseWindow<StagesFields> {
  constructor() {
    super(PackNameEnum.ZhiNao, 'ZhiNaoAdvanceTipWindow');
  }
  override updateAll(race: number): void {
    // Set before the rows, so that the present advance is there when the items are drawn.
    this.view.list_stages.extData = Cache.zhinao.getZhiNaoInfoByType(race).advance;
    this.view.list_stages.data = brainStages(race);
  }
}

/** Explains the brains. */
export class ZhiNaoJianJieWindow extends BaseWindow<StoryFields> {
  constructor() {
    super(PackNameEnum.ZhiNao, 'ZhiNaoJianJieWindow');
  }
  override initOptUI(): void {
    this.loadBg('jianjieBg.png', 'loader_bg', PackNameEnum.ZhiNao);
    // Without a help entry for this window the text stays empty.
    this.view.txt_help.text = helpOf(ModuleType.ZhiNao, PanelType.ZhiNaoJianJieWindow)?.text ?? '';
  }
}

export class ZhiNaoSelectedItem extends ListRenderer<TPlayerRole, HeroFields> {
  /**
   * The chosen ids come from the list's extData, so an item holds no state of its own and is right
   * again after each redraw.
   */
  override setData(role: TPlayerRole, _index?: number, _length?: number, chosen: readonly number[] = []): void {
    super.setData(role);
    this.view.hero.setData(role);
    this.view.c_select.selectedPage = chosen.includes(role.roleId) ? 'selected' : 'clear';
  }
}
/** Chooses the heroes that an advance consumes. */
export class ZhiNaoSelectedWindow extends BaseWindow<HeroesFields> {
  /**
   * Replaced as a whole, never changed in place: on opening it is the very array held in the
   * cache, and a push would alter the confirmed choice before the player confirms.
   */
  private chosen: number[] = [];
  private heroes: TPlayerRole[] = [];
  /**
   * How many heroes the advance takes; both the limit for choosing and the number shown as
   * required.
   */
  private most = 0;

  constructor() {
    super(PackNameEnum.ZhiNao, 'ZhiNaoSelectedWindow');
  }
  override initOptUI(): void {
    const { list_eligibleHeroes: list, btn_oneKeySelection, btn_confirm } = this.view;
    list.on('clickItem', this, (item: ZhiNaoSelectedItem) => this.toggle(item.getData()!.roleId));
    btn_oneKeySelection.onClick(this, () => {
      // Relies on the heroes being listed strongest first, and replaces whatever was chosen by
      // hand.
      if (!this.heroes.length) notices.roll(Lang.get('暂无可选英雄'));
      else this.choose(this.heroes.slice(0, this.most).map(({ roleId }) => roleId));
    });
    btn_confirm.onClick(this, () => {
      this.close();
      // The choice must be stored before the event goes out, because the advance panel reads it
      // from the cache at once. Closing the window in another way leaves the earlier choice as it
      // was.
      Cache.zhinao.selectedList = this.chosen;
      Dispatcher.event(LocalEventName.ZhiNaoSelectedWindowHide);
    });
  }
  override updateAll({ type, extend }: { type: number; extend: string }): void {
    // '4#2' gives star 4 and a count of 2; text that holds no entry gives zero for both.
    const [{ id: star, count } = { id: 0, count: 0 }] = readRewards(extend);
    this.most = count;
    this.heroes = Cache.zhinao.materials(type, star);
    this.view.list_eligibleHeroes.setVirtualData(this.heroes);
    // Opening the window again starts from the choice confirmed last.
    this.choose(Cache.zhinao.selectedList);
  }
  /**
   * With two wanted and heroes 3 and 2 chosen, a click on 3 leaves only 2, while a click on 1
   * changes nothing and says that two are enough.
   */
  private toggle(roleId: number): void {
    const { chosen, most } = this;
    if (chosen.includes(roleId)) this.choose(chosen.filter((each) => each !== roleId));
    else if (chosen.length < most) this.choose([...chosen, roleId]);
    else notices.roll(Lang.get('只需要选择{0}位英雄', most));
  }
  private choose(chosen: number[]): void {
    const { list_eligibleHeroes: list, txt_selectedRequired } = this.view;
    this.chosen = chosen;
    // The rows stay the same and only their marks change, so the new ids go into extData first and
    // redraw then passes them to the items.
    list.extData = chosen;
    list.redraw();
    const count = HtmlUtil.color(chosen.length, chosen.length >= this.most ? Color.Color_12 : Color.Color_16);
    txt_selectedRequired.text = `${Lang.get('已选择：')}${count}${HtmlUtil.color(`/${this.most}`, Color.Color_12)}`;
  }
}
