/*
 * Loads and shows what players wrote about a hero, and sends likes, votes and new comments.
 * HeroComments is given the controls of a window and asks the server through GameProxy.hero; the
 * player's own record from the answer travels to the rows as the list's extData. Answers can
 * arrive after the player has moved on to another hero, so the callbacks of HeroComments compare
 * the heroId they were sent for with the current one.
 */
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { notices } from '#core/device/notices';
import { StringUtil } from '#core/values/StringUtil';
import type { GTextField } from '#engine/interface/GTextField';
import type { GTextInput } from '#engine/interface/GTextInput';
import { GameProxy } from '#net/GameProxy';
import { Network } from '#net/Network';
import type { THeroComment, TPlayerHeroComment } from '#protocol/playerrows';
import type { HeroCommentItem as ItemFields } from '#ui/fields/Hero';
import type { GButton } from '#ui/parts/GButton';
import type { GList } from '#ui/parts/GList';
import { ListRenderer } from '#ui/parts/ListRenderer';

const HOT = 3;
/** Comments judged since the page was loaded; earlier ones are in the player's record. */
const judged = new Set<number>();
/**
 * The record is JSON whose object m has comment ids as keys: {"m":{"12":1}} makes comment 12
 * judged, whatever the value is. An empty record is read as {}.
 */
const isJudged = (id: number, own: TPlayerHeroComment): boolean => {
  const { m = {} } = JSON.parse(own.comment || '{}') as { m?: Record<string, unknown> };
  return judged.has(id) || id in m;
};

export class HeroCommentItem extends ListRenderer<THeroComment, ItemFields> {
  private own!: TPlayerHeroComment;

  override initOptUI(): void {
    this.view.btn_like.onClick(this, () => this.judge(1));
    this.view.btn_cai.onClick(this, () => this.judge(0));
  }
  /**
   * The first rows, index 0 to 2, are marked as hot, which relies on the order in which the
   * comments were delivered.
   */
  override setData(comment: THeroComment, index = 0, _length?: number, own?: unknown): void {
    super.setData(comment);
    const { view } = this;
    this.own = own as TPlayerHeroComment;
    view.c_hot.selectedIndex = index < HOT ? 1 : 0;
    view.txt_name.text = comment.playerName;
    view.txt_likeNum.text = String(comment.cmtGood);
    view.txt_caiNum.text = String(comment.cmtBad);
    view.txt_comment.text = comment.content;
  }
  /**
   * Sends 1 for the like button and 0 for the other. Counts change after the server has answered,
   * not on the click.
   */
  private judge(flag: number): void {
    const comment = this.getData()!;
    if (isJudged(comment.id, this.own)) {
      notices.roll(Lang.get('已对该评论操作'));
      return;
    }
    GameProxy.hero.upvoteComment(comment.heroId, comment.id, flag, (_, { cmtGood, cmtBad }) => {
      // The record in own is not loaded again here, so this set is what stops a second vote.
      judged.add(comment.id);
      // Writes into the object that the list holds as data, so the redraw picks up the new counts.
      Object.assign(comment, { cmtGood, cmtBad });
      this.benloneList?.redraw();
      notices.roll(Lang.get('成功对该评论进行操作'));
    });
  }
}

interface Parts {
  txt_like: GTextField;
  list_comment: GList;
  inputTextField: GTextInput;
  btn_send: GButton;
}

/** The list of players' comments about a hero, used by several windows. */
export class HeroComments {
  private heroId = 0;
  /**
   * Undefined until the answer for the current hero is in; send does nothing during that time.
   */
  private own?: TPlayerHeroComment;

  constructor(
    private readonly parts: Parts,
    private readonly btnLike: GButton,
    private readonly counted: (comments: number, shown: number) => void,
  ) {
    btnLike.onClick(this, this.like);
    parts.btn_send.onClick(this, this.send);
  }
  /**
   * Changing the hero empties the list at once, while asking again for the same hero leaves the
   * old comments standing until the new ones arrive.
   */
  requestComment(heroId: number): void {
    if (heroId !== this.heroId) {
      this.own = undefined;
      this.parts.list_comment.data = null;
    }
    this.heroId = heroId;
    GameProxy.hero.getHeroComment(heroId, (own, hero, comments) => {
      if (heroId !== this.heroId) return;
      const { txt_like, list_comment } = this.parts;
      this.own = own;
      // A hero already marked as liked cannot be liked again, so the button goes.
      this.btnLike.visible = !own.mark;
      txt_like.text = String(hero.popular);
      this.counted(hero.cmtNum, comments.length);
      list_comment.extData = own;
      list_comment.data = comments;
    });
  }
  private like(): void {
    const { heroId } = this;
    if (!Cache.player.getRoleByHeroId(heroId)) {
      notices.roll(Lang.get('没有该英雄，不能设置为喜欢'));
      return;
    }
    GameProxy.hero.upvoteHero(heroId, (_, { popular }) => {
      notices.roll(Lang.get('设置成功'));
      // another hero may be shown by now
      if (heroId !== this.heroId) return;
      this.btnLike.visible = false;
      this.parts.txt_like.text = String(popular);
    });
  }
  /**
   * Checks in order: record loaded, no comment today, text not blank, wording accepted, hero
   * owned. The first failure ends it.
   */
  private send(): void {
    const { own, heroId } = this;
    const { inputTextField: input } = this.parts;
    const text = input.text.trim();
    if (!own) return;
    if (own.todayCmt) notices.roll(Lang.get('今日已评论过该英雄'));
    else if (!text) notices.roll(Lang.get('评论内容不能为空'));
    else if (!StringUtil.checkBlackWord(text, true, false)) return;
    else if (!Cache.player.getRoleByHeroId(heroId)) notices.roll(Lang.get('没有该英雄，不能评论'));
    else {
      // Cleared before the answer. A failure puts the text back, unless another hero is shown or
      // something new has been typed; a success loads the list again, and with it the record that
      // holds todayCmt.
      input.text = '';
      GameProxy.hero.commentHero(
        heroId,
        text,
        () => heroId === this.heroId && this.requestComment(heroId),
        (code, reason) => {
          if (heroId === this.heroId && !input.text) input.text = text;
          Network.showErrorMsg(code, reason);
        },
      );
    }
  }
}
