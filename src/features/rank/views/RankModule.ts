/*
 * Shows a card for each ranking with its first player, and opens the ranking's window when the
 * card is pressed. Each update of the tab sends two requests, one for the server's lists and one
 * for the arena, and draws again after either answer, so their order doesn't matter. The number of
 * a ranking ties everything together: it picks the card's images, the wording of its value and the
 * window behind it.
 */
import { Lang } from '#core/config/Lang';
import { ModuleType } from '#core/screens/ModuleType';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { PanelType } from '#core/screens/PanelType';
import { URLManager } from '#core/screens/URLManager';
import { checkpointTable } from '#core/tables/t_checkpoint';
import { GameProxy } from '#net/GameProxy';
import type { SToplist, TToplist } from '#protocol/toplist';
import type { RankTypeItem as ItemFields, Main, LocalRankView as PanelFields } from '#ui/fields/Rank';
import { ListAnimation } from '#ui/parts/GList';
import { ListRenderer } from '#ui/parts/ListRenderer';
import { ViewManager } from '#ui/ViewManager';
import { BaseTabModule } from '#ui/views/BaseTabModule';
import { BaseTabView } from '#ui/views/BaseTabView';
import { rowOfArena } from '../arenaRows';

/** A ranking and its first player. */
interface Summary {
  type: number;
  record?: TToplist;
}
/**
 * These numbers are also what the windows pass to RankWindow, and they form part of the image
 * names: 8 leads to bgtype8.jpg and type8.png.
 */
enum List {
  Combat = 1,
  Arena = 4,
  Guild = 6,
  Campaign = 8,
  Tower = 39,
}
/**
 * The order here is the order of the cards, whatever order the server answers in.
 */
const SHOWN = [List.Combat, List.Campaign, List.Tower, List.Arena, List.Guild];
const OWN_SERVER = 0;

const WINDOWS: Record<number, PanelType> = {
  [List.Combat]: PanelType.FightRankView,
  [List.Arena]: PanelType.ArenaRankView,
  [List.Guild]: PanelType.GuildRankView,
  [List.Campaign]: PanelType.CheckPointView,
  [List.Tower]: PanelType.CrossShilianta,
};
const VALUES: Record<number, (row: TToplist) => string> = {
  [List.Combat]: ({ value }) => Lang.get('战力：') + value,
  [List.Arena]: ({ value }) => Lang.get('积分：') + value,
  // For a guild `value` is its level, so the combat strength has to come from value2.
  [List.Guild]: ({ value2 }) => Lang.get('联盟总战力：') + value2,
  [List.Campaign]({ value }) {
    const checkpoint = checkpointTable.get(value);
    return checkpoint ? Lang.get('关卡：') + checkpoint.name : '';
  },
  [List.Tower]: ({ value }) => Lang.get('层数：') + value,
};

export class RankTypeItem extends ListRenderer<Summary, ItemFields> {
  override initOptUI(): void {
    this.onClick(this, () => {
      // A card without data falls back to type 0, which has no window, so pressing it does
      // nothing.
      const window = WINDOWS[this.getData()?.type ?? 0];
      if (window) ViewManager.showView(ModuleType.Rank, window);
    });
  }
  override setData(summary: Summary): void {
    super.setData(summary);
    if (!summary) return;
    const { view } = this;
    const { type, record } = summary;
    view.loader_bg.url = URLManager.getImgUrl(`bgtype${type}.jpg`, PackNameEnum.Rank);
    view.loader_type.url = URLManager.getImgUrl(`type${type}.png`, PackNameEnum.Rank);
    // A record without an entityId counts as nobody, just like a missing one. The fields below are
    // written in both cases, so nothing of an earlier summary is left on the card.
    const first = record?.entityId ? record : undefined;
    view.png_noBody.visible = !first;
    view.firstPlaceMark.visible = view.avatar.visible = !!first;
    view.txt_name.text = first?.property1 ?? '';
    view.txt_value.text = first ? (VALUES[type]?.(first) ?? '') : '';
    if (!first) return;
    // In a guild's row property3 holds the number of members, so the head is in property4.
    const head = type === List.Guild ? first.property4 : first.property3;
    view.avatar.setData({ headId: Number(head), headBoxId: Number(first.extend) });
  }
}

/** A card for each ranking of the server. */
export class LocalRankView extends BaseTabView<PanelFields> {
  private lists: Record<number, SToplist> = {};
  /** The arena's ranking has a request of its own. */
  private arena?: TToplist;

  constructor() {
    super(PackNameEnum.Rank);
  }
  override initOptUI(): void {
    this.view.list_rankType.animateType = ListAnimation.FadeIn;
  }
  override updateAll(): void {
    GameProxy.rank.enterRank(OWN_SERVER, this, (lists) => {
      this.lists = lists;
      this.draw();
    });
    GameProxy.arena.getRanks(({ ranks: [first] }) => {
      // A missing first entry, or one with rank 0, clears what an earlier answer left.
      this.arena = first?.rank ? rowOfArena(first) : undefined;
      this.draw();
    });
  }
  private draw(): void {
    const { list_rankType: list } = this.view;
    // A list that arrived empty still gets a card, with an undefined record; a list that didn't
    // arrive gets none.
    const cards = SHOWN.filter((type) => type in this.lists).map(
      (type): Summary => ({ type, record: this.lists[type]!.records[0] }),
    );
    const arena = cards.find(({ type }) => type === List.Arena);
    // The arena's own answer wins over the record in the common lists. If those lack the arena,
    // its card goes to the end: lists 1, 6 and 8 give the cards 1, 8, 6 and then 4.
    if (arena) arena.record = this.arena ?? arena.record;
    else if (this.arena) cards.push({ type: List.Arena, record: this.arena });
    list.data = cards;
    list.doAnimateShow();
  }
}

export class RankModule extends BaseTabModule<Main> {
  protected override className: BaseTabModule['className'] = {
    [PanelType.LocalRankView]: ['LocalRankView', LocalRankView],
  };

  constructor() {
    super(ModuleType.Rank, PackNameEnum.Rank);
  }
  override getTabListDefaultItem(): string {
    return URLManager.getCommonRes('TabButtonItem3');
  }
  protected override goBack(): void {
    ViewManager.showView(ModuleType.Home);
  }
}
