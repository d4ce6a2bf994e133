/*
 * Shows one seat with its holder, title and rank condition, and lets the player choose how far the
 * guardian evolves before he challenges it. An update stores the seat and fills the fixed parts;
 * the guardian is drawn separately, since it changes with the choice and its attributes arrive
 * later from the server. A challenge passes several checks, and possibly a question, before the
 * battle is entered and the window closes. The seats, the rest time and the player's own title
 * come from the temple cache, his rank from the arena cache.
 */
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { readGroups } from '#core/config/lists';
import { notices } from '#core/device/notices';
import { ModuleType } from '#core/screens/ModuleType';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { PanelType } from '#core/screens/PanelType';
import { ViewIndex } from '#core/screens/ViewIndex';
import type { DressShowRow } from '#core/tables/t_dress_show';
import { monsterTable } from '#core/tables/t_monster';
import { Color } from '#core/values/Color';
import { EntityUtils } from '#core/values/EntityUtils';
import { GameProxy } from '#net/GameProxy';
import type { SStarWarPos } from '#protocol/copyresult';
import { CopyConfig } from '#rules/copies/CopyConfig';
import { CopyType } from '#rules/copies/CopyType';
import { BASICS } from '#rules/heroes/AttrInfo';
import { AttrUtil } from '#rules/heroes/AttrUtil';
import { SkillConfig } from '#rules/heroes/SkillConfig';
import { EVOLUTIONS, getByCount } from '#rules/starwar';
import type { TempleOccupantWindow as Fields } from '#ui/fields/Temple';
import { countDown } from '#ui/parts/countDown';
import { HtmlUtil } from '#ui/parts/HtmlUtil';
import { ViewManager } from '#ui/ViewManager';
import { ask } from '#ui/views/ask';
import { Animate } from '#ui/views/BaseGUIView';
import { BaseWindow } from '#ui/views/BaseWindow';
import { opensCard } from '#widgets/cells/opensCard';
import { titleUrl } from './TempleModule';

/** A seat: its holder, its bonus, and the guardian who has to be beaten. */
export class TempleOccupantWindow extends BaseWindow<Fields> {
  /**
   * Besides being the data shown, this object serves as a mark: a late answer is dropped if the
   * seat is no longer the same object.
   */
  private seat?: SStarWarPos;

  constructor() {
    super(PackNameEnum.Temple, 'TempleOccupantWindow');
    this.animateType = Animate.FromLeft;
  }
  override initOptUI(): void {
    const { view } = this;
    this.loadBg('fight.jpg');
    view.c_times.on('changed', this, this.showGuardian);
    // Passed as a function because the seat isn't known yet here and changes with each update.
    opensCard(view.avatar, () => this.seat?.ownerId);
    view.btn_record.onClick(this, () => ViewManager.showView(ModuleType.Temple, PanelType.TempleRecordWindow));
    view.btn_arena.onClick(this, () => {
      ViewManager.showView(ModuleType.Arena, PanelType.ArenaEntence1Panel, { viewIndex: ViewIndex.Two });
      this.close();
    });
    view.btn_ok.onClick(this, this.challenge);
  }
  override updateAll(seat?: SStarWarPos): void {
    this.seat = seat;
    // Goes back to the first choice before the guardian is drawn below, since showGuardian reads
    // the evolution from this controller.
    this.view.c_times.selectedIndex = 0;
    const row = seat && getByCount(seat.pos, seat.advanceCount);
    // Without a seat or a row for its evolution count the remaining parts stay as they are.
    if (!seat || !row) return;
    const { view } = this;
    view.c_occupy.selectedPage = Cache.temple.isOccupy(seat) ? 'occupied' : 'empty';
    view.txt_occupantName.text = seat.ownerName;
    view.avatar.headId = seat.ownerIcon;
    view.avatar.level = seat.ownerLevel;
    view.txt_evolutionCount.text = Lang.get('已进化{0}次', HtmlUtil.addColor(String(seat.advanceCount), Color.Green));
    view.loader_titleIcon.url = titleUrl(seat);
    view.list_titleAttributes.data = AttrUtil.getAttrInfos(
      Cache.temple.getTitleCfg(seat.pos, seat.advanceCount)?.attributes,
    );
    this.showCondition(row.rank);
    this.showGuardian();
  }

  private get isOwn(): boolean {
    return EntityUtils.isMySelf(this.seat?.ownerId);
  }
  private mayChallenge(needed: number): boolean {
    const { rank } = Cache.arena;
    // A rank of 0 means that the player isn't ranked. If 10 is needed, ranks 1 to 10 pass, while 0
    // and 11 fail.
    return rank > 0 && rank <= needed;
  }
  private showCondition(needed: number): void {
    const { view } = this;
    const { rank } = Cache.arena;
    const own = HtmlUtil.addColor(rank > 0 ? String(rank) : Lang.get('未上榜'), Color.Green);
    const place = Lang.get('当前竞技场处于前{0}名', needed);
    view.txt_challengeConditionMy.text = `${Lang.get('挑战条件：')}${place}（${Lang.get('我的排名')}：${own}）`;
    // the rest may end while the window is open
    countDown(view.btn_ok, Cache.temple.restsUntil * 1000, (left) => {
      // The player's own seat comes first, whatever his rank or rest. Otherwise both a sufficient
      // rank and a finished rest are needed.
      view.c_button.selectedPage = this.isOwn ? 'own' : this.mayChallenge(needed) && !left ? 'challenge' : 'none';
    });
  }
  private get evolutions(): number {
    // The selected index is only a position in EVOLUTIONS; a position outside the list counts as
    // one evolution.
    return EVOLUTIONS[this.view.c_times.selectedIndex] ?? 1;
  }
  /** Shows the guardian with the chosen evolution. */
  private showGuardian(): void {
    const { seat, view, evolutions } = this;
    // The choice is added to the present count: a guardian at 3 with 2 chosen is looked up at 5.
    // If there is no such row, the guardian shown before stays.
    const next = seat && getByCount(seat.pos, seat.advanceCount + evolutions);
    if (!next) return;
    // Only the first monster of the copy is shown. The defaults also cover a missing configuration
    // or an empty list.
    const [{ id: monsterId = 0, star = 1, level = 1 } = {}] = CopyConfig.getMonsterCfg(next.id)?.monstersList ?? [];
    view.heroModel.heroId = monsterTable.get(monsterId)?.heroId ?? 0;
    // These skills belong to the seat's present evolution, while the monster above comes from the
    // chosen one.
    const powers = getByCount(seat.pos, seat.advanceCount)?.skillsList ?? [];
    const told = (attributes: Record<number, number>, skills: number[]): void => {
      // another seat or evolution may have been chosen meanwhile
      if (this.seat !== seat || this.evolutions !== evolutions) return;
      // Skills without a table row are dropped here, which the two filters below rely on when they
      // read tSkill without a check.
      const all = SkillConfig.getSkillInfosByIds([...skills, ...powers]).filter(({ tSkill }) => tSkill);
      view.list_guardianSkills.data = all.filter(({ tSkill }) => !tSkill!.passive);
      view.list_guardianSkills2.data = all.filter(({ tSkill }) => tSkill!.passive);
      // The basic attributes are listed even if the answer lacks one, which then counts as 0.
      view.list_guardianAttributes.data = AttrUtil.parseByAttrDict(
        Object.fromEntries(BASICS.map((code) => [code, attributes[code] ?? 0])),
      );
    };
    GameProxy.player.getMonsterInfo(monsterId, star, level, told);
  }

  /**
   * The conditions are tested again here instead of relying on the page of the button. Their order
   * decides which notice is shown if several fail: own seat, then rest, then rank.
   */
  private challenge(): void {
    const { seat } = this;
    const row = seat && getByCount(seat.pos, seat.advanceCount);
    if (!row) return;
    if (this.isOwn) notices.roll(Lang.get('当前已占用该神位'));
    else if (Cache.temple.isInCD) notices.roll(Cache.temple.cdLefttime + Lang.get('后可挑战'));
    else if (!this.mayChallenge(row.rank)) notices.roll(Lang.get('竞技场排名未达到{0}名', row.rank));
    else {
      const { temple } = Cache;
      // The title to be won is the one after the chosen evolutions, not the one that the seat
      // shows now.
      const [own, next] = [temple.ownTitle, temple.getTitleCfg(seat.pos, seat.advanceCount + this.evolutions)];
      const worth = (title?: DressShowRow): number => AttrUtil.getFight(readGroups(title?.attributes));
      const question = '获胜后会离开现在的神座，称号【{0}】换成较弱的【{1}】。确定挑战吗？';
      // Titles are compared by the combat power of their attributes, and only a real loss is asked
      // about: going from 500 to 400 asks, from 500 to 500 doesn't. Without a title of his own the
      // player has nothing to lose and fights at once.
      if (own && next && worth(own) > worth(next)) ask(Lang.get(question, own.name, next.name), () => this.fight(seat));
      else this.fight(seat);
    }
  }
  private fight(seat: SStarWarPos): void {
    const copy = CopyConfig.getCfgByCopyType(CopyType.Temple)!;
    // The evolutions are read only now, so after a question the choice at the time of confirming
    // counts. The map is that of the guardian before this evolution.
    Cache.copy.enterCopy(copy.id, Cache.temple.getMapId(seat), { pos: seat.pos, count: this.evolutions });
    this.close();
  }
}
