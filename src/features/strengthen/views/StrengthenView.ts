/*
 * Shows the heroes of the main line's formation and compares the chosen one with the best of its
 * kind. Choosing a hero stores it in Cache.strengthen and requests its scores; the reply fills the
 * cache, moves the total bar and then fills the list of single scores. The rows of that list take
 * their numbers from the cache, not from their own data, so the cache has to be filled first.
 */
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { URLManager } from '#core/screens/URLManager';
import type { HeroRow } from '#core/tables/t_hero';
import { type HeroScoreItemRow, heroScoreItemTable } from '#core/tables/t_hero_score_item';
import { GameProxy } from '#net/GameProxy';
import { NetEventName } from '#net/NetEventName';
import type { SHeroScore } from '#protocol/cards';
import { TPlayerRole } from '#protocol/playerrows';
import { CopyType } from '#rules/copies/CopyType';
import { HeroConfig } from '#rules/heroes/HeroConfig';
import { HeroUtil } from '#rules/heroes/HeroUtil';
import type {
  StrengthenView as Fields,
  SquadItem as HeroFields,
  StrengthenTypeItem as TypeFields,
} from '#ui/fields/Strengthen';
import { ListAnimation } from '#ui/parts/GList';
import { ListRenderer } from '#ui/parts/ListRenderer';
import { BaseTabView } from '#ui/views/BaseTabView';
import { StrengthenUtil } from '../StrengthenUtil';

/**
 * Given to tweenValue for the total bar and the single bars alike, so that they move for the same
 * time.
 */
const MOVE = 800;

/** A hero: one of the player's with its level, or any hero there is. */
export class SquadItem extends ListRenderer<TPlayerRole | HeroRow, HeroFields> {
  override setData(data: TPlayerRole | HeroRow): void {
    super.setData(data);
    if (!data) return;
    const { txt_level, txt_star, loader_icon, loader_phyle } = this.view;
    // The class tells the two kinds of data apart: a player's role leads to its hero row through
    // heroId, while a table row is used as it is and shows no level. Both carry their own star.
    const role = data instanceof TPlayerRole ? data : undefined;
    const row = role ? HeroConfig.getById(role.heroId)! : (data as HeroRow);
    txt_level.text = role ? String(role.level) : '';
    txt_star.text = String(data.star);
    loader_icon.url = HeroUtil.getIconUrlByHeroId(row.id);
    loader_phyle.url = HeroUtil.getPhyleIconUrl(row.phyle, true);
  }
}

/** One score of a hero, compared with that of the strongest hero of the same kind. */
export class StrengthenTypeItem extends ListRenderer<HeroScoreItemRow, TypeFields> {
  override initOptUI(): void {
    this.view.btn_ok.onClick(this, () => {
      // Read at the press, not when the row is filled, so the button acts for the hero chosen at
      // that moment. The row's type picks the screen: 101 leads to the hero upgrade tab.
      const { curSelectRole } = Cache.strengthen;
      if (curSelectRole) StrengthenUtil.goStrengthen(this.getData()!.type, curSelectRole);
    });
  }
  override setData(row: HeroScoreItemRow): void {
    super.setData(row);
    const { curHeroMyScore, curHeroHighScore } = Cache.strengthen;
    const { loader_type, txt_tittle, txt_desc, bar_grade } = this.view;
    loader_type.url = URLManager.getImgUrl(`type${row.type}.png`, PackNameEnum.Strengthen);
    txt_tittle.text = row.title;
    txt_desc.text = row.desc;
    // The type is also the key into both score lists. Missing scores count as 0. With 300 of its
    // own against a best of 500, the bar gets a maximum of 500 and runs from 0 to 300.
    const [own = 0, best = 0] = [curHeroMyScore, curHeroHighScore].map((score) => score?.scoreList[row.type] || 0);
    bar_grade.max = best;
    bar_grade.value = 0;
    bar_grade.tweenValue(own, MOVE);
  }
}

/** The heroes of the campaign's line-up, with the scores of each. */
export class StrengthenView extends BaseTabView<Fields> {
  override initOptUI(): void {
    const { list_mySquad, list_type } = this.view;
    list_type.animateType = ListAnimation.FadeIn;
    list_mySquad.on('clickItem', this, () => this.choose(list_mySquad.selectedData as TPlayerRole));
  }
  override addListenerOnShow(): void {
    // The formation can change while the tab is shown. The hero chosen so far is passed on, so the
    // selection survives if that hero is still in the line-up.
    this.addAutoNetEvent(NetEventName.FormationUpdate, this, () => this.showSquad(Cache.strengthen.curSelectRole));
  }
  override updateAll(): void {
    this.showSquad();
    this.keepStill(this.view.list_type);
  }
  /** Chooses the same hero again, else the first. */
  private showSquad(chosen?: TPlayerRole): void {
    const { list_mySquad, list_type, txt_curHero } = this.view;
    const roles = Cache.formation.getRoles(CopyType.MainLine);
    // findIndex gives -1 when nothing was chosen or the hero has left the line-up, and Math.max
    // turns that into 0, the first hero. A hero now at index 2 stays selected there. With an empty
    // line-up, roles[0] is undefined and the method ends after clearing the list and the name.
    const again = Math.max(
      0,
      roles.findIndex(({ roleId }) => roleId === chosen?.roleId),
    );
    list_mySquad.data = roles;
    list_type.data = [];
    txt_curHero.text = '';
    if (!roles[again]) return;
    list_mySquad.setSelectedIndex(again);
    this.choose(roles[again]);
  }
  private choose(role: TPlayerRole): void {
    const cache = Cache.strengthen;
    cache.curSelectRole = role;
    this.view.txt_curHero.text = Lang.get('当前英雄：{0}', HeroConfig.getById(role.heroId)?.name);
    GameProxy.strengthen.getHeroScore(role.roleId, this, (own, best) => {
      // Drops a reply that comes too late: if hero A is chosen and then B, the answer for A finds
      // B in the cache and is ignored. The check compares the objects themselves, not their
      // roleId.
      if (role !== cache.curSelectRole) return;
      cache.curHeroMyScore = own;
      cache.curHeroHighScore = best;
      this.compare(own, best);
    });
  }
  private compare(own: SHeroScore, best: SHeroScore): void {
    const { bar_grade, list_type } = this.view;
    bar_grade.max = best.totalScore;
    bar_grade.tweenValue(own.totalScore, MOVE);
    // Setting the data makes the rows read both scores from the cache, so choose stores them
    // before it calls this method.
    list_type.data = heroScoreItemTable.all();
    list_type.doAnimateShow();
  }
}
