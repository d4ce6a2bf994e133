/*
 * Holds three windows about heroes: the comments on one, the advice on how to play one, and the
 * sharing of an owned one in chat. The first two leave loading and showing the comments to
 * HeroComments, which reports the count back through a callback. The advice window turns a table
 * row into entries of different kinds, and its list item picks its look from the entry. The share
 * view builds a chat message from the role and closes itself.
 */
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { LocalEventName } from '#core/events/LocalEventName';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { type HeroRow, heroTable } from '#core/tables/t_hero';
import { heroRaidersTable } from '#core/tables/t_hero_raiders';
import { StringUtil } from '#core/values/StringUtil';
import { root } from '#engine/interface/GRoot';
import { timer } from '#engine/stage/Timer';
import { GameProxy } from '#net/GameProxy';
import { TPlayerRole } from '#protocol/playerrows';
import { ChatChannel, ChatUtils } from '#rules/chat/ChatUtils';
import { HeroConfig } from '#rules/heroes/HeroConfig';
import { CareerName } from '#rules/heroes/names';
import { SkillInfo } from '#rules/heroes/SkillConfig';
import type {
  HeroCommentWindow as CommentFields,
  HeroStrategyItem as ItemFields,
  HeroShareView as ShareFields,
  HeroStrategyWindow as StrategyFields,
} from '#ui/fields/Hero';
import { ListRenderer } from '#ui/parts/ListRenderer';
import { BasePopupView } from '#ui/views/BasePopupView';
import { BaseWindow } from '#ui/views/BaseWindow';
import { HeroComments } from './heroComments';

export class HeroCommentWindow extends BaseWindow<CommentFields> {
  private comments!: HeroComments;

  constructor() {
    super(PackNameEnum.Hero, 'HeroCommentWindow');
  }
  override initOptUI(): void {
    this.comments = new HeroComments(this.view, this.view.btn_like, (count) => {
      this.view.txt_cmt.text = String(count);
    });
  }
  /**
   * Takes an owned hero or a plain table row; role is set for an owned one alone. A hero id
   * missing from the table leaves the window as it was.
   */
  override updateAll(shown: TPlayerRole | HeroRow): void {
    const hero = shown instanceof TPlayerRole ? HeroConfig.getById(shown.heroId) : shown;
    if (!hero) return;
    this.role = shown instanceof TPlayerRole ? shown : undefined;
    this.view.txt_name.text = hero.name;
    this.view.heroItem.setData(hero);
    this.comments.requestComment(hero.id);
  }
}

/** Where the table keeps an entry; its look goes by that. */
enum Column {
  Partner = 1,
  SecondPartner = 2,
  Skills = 4,
  Play = 6,
  MoreSkills = 8,
}
type Entry = { column: Column } & ({ partner: number; desc: string } | { skill: number } | { text: string });
/** One piece of advice: a hero who fits, or what to raise first. */
export class HeroStrategyItem extends ListRenderer<Entry, ItemFields> {
  override setData(entry: Entry): void {
    super.setData(entry);
    const { view } = this;
    view.c1.selectedIndex = entry.column;
    // The kind of an entry is told by which key it has, not by its column; a new kind needs a key
    // of its own and a branch here.
    if ('partner' in entry) {
      const hero = HeroConfig.getById(entry.partner);
      view.heroItem.setData(hero ?? null);
      view.heroName.text = hero?.name ?? '';
      view.heroDesc.text = entry.desc;
    } else if ('skill' in entry) {
      const skill = new SkillInfo(entry.skill);
      view.skillItem.skillInfo = skill;
      view.skillName.text = skill.tSkill?.name ?? '';
      view.skillDesc.text = skill.tSkill?.desc ?? '';
    } else view.desc.text = entry.text;
  }
}
/**
 * A hero without a skill list gives no entries.
 */
const skillsOf = (column: Column, skills: readonly number[] = []): Entry[] =>
  skills.map((skill) => ({ column, skill }));
/** After midnight the server gets so many milliseconds to begin the new day. */
const DAY_CHANGE = 30_000;

/** Advice on how to use a hero, and the players' comments. */
export class HeroStrategyWindow extends BaseWindow<StrategyFields> {
  private comments!: HeroComments;
  private heroId = 0;

  constructor() {
    super(PackNameEnum.Hero, 'HeroStrategyWindow');
  }
  override initOptUI(): void {
    const { view } = this;
    this.comments = new HeroComments(view, view.btnLike, (count, shown) => {
      view.txtRemark.text = String(count);
      view.tips.visible = !shown;
    });
  }
  override addListenerOnShow(): void {
    // The request waits 30 seconds after the date changes. It is set with the same owner and
    // method that onHide uses to clear it.
    this.addAutoLocalEvent(LocalEventName.DateUpdate, this, () => timer.once(DAY_CHANGE, this, this.request));
  }
  override updateAll(heroId: number): void {
    // Set before the request, because the answer about the rank is compared with it.
    this.heroId = heroId;
    const { view } = this;
    const row = heroRaidersTable.get(heroId);
    const hero = HeroConfig.getById(heroId);
    view.txtName.text = hero?.name ?? '';
    view.txtCareer.text = Lang.get(CareerName[hero?.career ?? 0] ?? '');
    view.txtSpecial.text = row?.special ?? '';
    view.txtPos.text = row?.position ?? '';
    view.heroItem.setData(hero ?? null);
    // A partner id of 0 or a missing row means no partner, and the filter drops the entry. The
    // second partner is listed before the first.
    const partners = [
      { column: Column.SecondPartner, partner: row?.partner2 ?? 0, desc: row?.partner2Desc ?? '' },
      { column: Column.Partner, partner: row?.partner1 ?? 0, desc: row?.desc ?? '' },
    ].filter(({ partner }) => partner);
    const play: Entry[] = row?.play ? [{ column: Column.Play, text: row.play }] : [];
    view.list1.data = [
      ...partners,
      ...skillsOf(Column.MoreSkills, row?.moreSkillsList),
      ...skillsOf(Column.Skills, row?.skillsList),
      ...play,
    ];
    this.request();
  }
  private request(): void {
    const { heroId } = this;
    this.comments.requestComment(heroId);
    GameProxy.hero.getHeroRank(heroId, (rank) => {
      // The answer may come after the window has turned to another hero; without this test the old
      // hero's rank would appear under the new name.
      if (heroId !== this.heroId) return;
      // A rank of 0 or none shows the text for no data. Rank 3 among 60 table rows reads 3/60,
      // with the 3 in colour.
      this.view.txtRank.text = rank
        ? StringUtil.color('<c2>{0}</c2>/{1}', rank, heroTable.all().length)
        : Lang.get('暂无数据');
    });
  }
  override onHide(): void {
    // Otherwise a waiting request would still go out for a window that is already closed.
    timer.clear(this, this.request);
    super.onHide();
  }
}

/** From the right edge, and from the top. */
const [BESIDE, BELOW] = [20, 360];

/** Shares one of the player's heroes in a chat channel. */
export class HeroShareView extends BasePopupView<ShareFields> {
  private role!: TPlayerRole;

  constructor() {
    super(PackNameEnum.Hero, 'HeroShareView');
    // updateAll places the view itself, so it must not be centred.
    this.isCenter = false;
    this.isAnimateShow = false;
    // a press beside it would also turn to the next of several new heroes; they stay bright
    this.modal = true;
    this.modalAlpha = 0;
  }
  override initOptUI(): void {
    const { btn_cross, btn_world, btn_guild } = this.view;
    btn_cross.onClick(this, () => this.share(ChatChannel.CrossServer));
    btn_world.onClick(this, () => this.share(ChatChannel.World));
    btn_guild.onClick(this, () => this.share(ChatChannel.Guild));
  }
  override addListenerOnShow(): void {
    this.addAutoLocalEvent(LocalEventName.PlayerHerosUpdated, this, () => {
      // The hero can leave the player's possession while the view is open, and then there is
      // nothing left to share.
      if (!Cache.player.getRole(this.role.roleId)) this.dismiss();
    });
  }
  override updateAll(role: TPlayerRole): void {
    this.role = role;
    // With a root 1280 wide and a view 300 wide, x is 1280 - 300 - 20 = 960.
    this.setXY(root.width - this.width - BESIDE, BELOW);
  }
  private share(channel: ChatChannel): void {
    const { roleId, heroId, star } = this.role;
    const str = HeroConfig.getById(heroId)?.name;
    // The fields are joined by commas in a fixed order: sign, role id, hero id, star. Role 7 of
    // hero 101 with 5 stars ends in ",7,101,5". Whoever reads the message depends on this order.
    const value = `${Cache.role.entityId?.sign},${roleId},${heroId},${star}`;
    // The name is both the plain text and the str of the single segment. A hero without a name
    // sends nothing, but the view closes all the same.
    if (str) ChatUtils.sendMsg(channel, str, JSON.stringify([{ str, type: 'HERO', value }]));
    this.dismiss();
  }
}
