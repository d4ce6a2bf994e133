/*
 * Fills the result windows of TianJie sections, cup races and Valhalla floors. Each builds on a
 * shared result window and takes the outcome and the details of its battle from resultInfo. The
 * cup window also drives two player items, one for the player and one for the rival. Valhalla is
 * the one that sends something back: the player's choice after a defeat, which may lead straight
 * into the same floor again.
 */
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import type { CopyTianJieRow } from '#core/tables/t_copy_tian_jie';
import { GameProxy } from '#net/GameProxy';
import type { SCompleteValhalla } from '#protocol/copyresult';
import type { SMyRace } from '#protocol/pvp';
import { CopyConfig } from '#rules/copies/CopyConfig';
import { CopyType } from '#rules/copies/CopyType';
import { AGAIN, floorOf, VALHALLA } from '#rules/copies/valhalla';
import { cupWith, leftIn, roundName } from '#rules/cups/cups';
import { DressType } from '#rules/player/DressType';
import { ownLook } from '#rules/player/ownLook';
import type {
  FightResultChampionWindow as ChampionFields,
  FightResultChampionPlayerItem as PlayerFields,
  FightResultTianJieSuccessWindow as TianJieFields,
  FightResultSpiritGodTempleWindow as ValhallaFields,
} from '#ui/fields/FightResult';
import { BaseComponent } from '#ui/parts/BaseComponent';
import type { ResultData } from './FightResultInfo';
import { FightResultWindow } from './FightResultWindow';
import { FightResultSuccessWindow } from './resultWindows';

/** A section of TianJie, with the stars that were asked for. */
export class FightResultTianJieWindow extends FightResultSuccessWindow<TianJieFields> {
  constructor() {
    super('FightResultTianJieSuccessWindow');
  }
  override updateSpecial(): void {
    // The section may be missing; the list then gets undefined both as its context and as its
    // data.
    const section = this.resultInfo.extData as CopyTianJieRow | undefined;
    const { list_target } = this.view;
    list_target.extData = section;
    list_target.data = section?.starTasksList;
  }
}

/** A player of a cup's race. */
export class FightResultChampionPlayerItem extends BaseComponent<PlayerFields> {
  updateAll({ icon, name }: { icon: number; name: string }): void {
    this.view.playerAvatarItem2.headOrHeroId = icon;
    this.view.txt_name.text = name;
  }
  set isMy(isOwn: boolean) {
    this.view.c_my.selectedIndex = isOwn ? 1 : 0;
  }
}

/** A race of a cup, won or lost. */
export class FightResultChampionWindow extends FightResultWindow<ChampionFields> {
  constructor() {
    super(PackNameEnum.FightResult, 'FightResultChampionWindow');
  }
  /**
   * The order matters: the first item is the player's own, the second the rival's. initOptUI and
   * updateAll both rely on it.
   */
  private get players(): FightResultChampionPlayerItem[] {
    return [this.view.item_my, this.view.item_other];
  }
  override initOptUI(): void {
    super.initOptUI();
    this.players[0]!.isMy = true;
  }
  override updateAll(data: ResultData): void {
    super.updateAll(data);
    const { isSuccess, copyType } = this.resultInfo;
    const race = this.resultInfo.extData as SMyRace | undefined;
    this.view.c_success.selectedIndex = isSuccess ? 1 : 0;
    // Without a race only the won or lost page has been set here; names, round and place keep what
    // they had.
    if (!race) return;
    const { name, dressShows } = race.info.publicPlayer;
    const [own, rival] = this.players;
    own!.updateAll({ icon: ownLook()[DressType.Avatar] ?? 0, name: Cache.role.playerInfo?.name ?? '' });
    rival!.updateAll({ icon: dressShows[DressType.Avatar] ?? 0, name });
    const cup = cupWith(copyType);
    // For a copy type that belongs to no cup this is 0, which leaves the number blank and hides
    // the place below.
    const rivals = cup ? leftIn(cup, race.round) : 0;
    const isChampion = rivals === 2;
    // the server's own cup names the round that was won, the others the one that the winner has reached
    const isOwnCup = copyType === CopyType.Champion;
    // With 8 still in the race, the server's own cup shows 8 and the other cups show 4. In a
    // final, where 2 are left, the others come to 1, which means the champion.
    const left = isOwnCup ? rivals : rivals / 2;
    this.view.txt_outcome.text = Lang.get(isChampion ? '夺 冠' : '晋 级');
    if (cup) this.view.txt_round.text = roundName(cup, race.round);
    this.view.txt_step.text = Lang.get(isOwnCup ? '决战' : isChampion ? '夺得' : '成功跻身');
    // Blank after a defeat or when no number is known. A 1 is written as the champion's title
    // instead of a figure, and the place label beside it is hidden for the same reason.
    this.view.txt_num.text = !isSuccess || !left ? '' : left === 1 ? Lang.get('冠军') : String(left);
    this.view.txt_place.visible = left > 1;
  }
}

/** A floor of Valhalla. After a defeat the player accepts the result or tries again. */
export class FightResultSpiritGodTempleWindow extends FightResultWindow<ValhallaFields> {
  constructor() {
    super(PackNameEnum.FightResult, 'FightResultSpiritGodTempleWindow');
  }
  /**
   * The floor comes from the completion message of the battle, which has to be Valhalla's own type
   * for the cast to hold.
   */
  private get floor(): number {
    return (this.resultInfo.sCompleteCopy as SCompleteValhalla).layer;
  }
  override initOptUI(): void {
    super.initOptUI();
    this.view.btn_sureDamage.onClick(this, () => this.answer(false));
    this.view.btn_reChallenge.onClick(this, () => this.answer(true));
  }
  override updateSpecial(): void {
    const { isSuccess } = this.resultInfo;
    const { c_isSucc, c_singleBtn } = this.view;
    // After a victory the window may close by itself. After a defeat it must not, because the
    // player still has to pick one of the two answers.
    this.isAutoClose = isSuccess;
    this.isPopup = isSuccess;
    c_isSucc.selectedPage = isSuccess ? 'yes' : 'no';
    // With no attempts left the page with a single button is chosen, so trying again isn't
    // offered.
    c_singleBtn.selectedPage = Cache.spiritGodTemple.reChallengeNum > 0 ? 'no' : 'yes';
  }
  private answer(fightsAgain: boolean): void {
    const { floor } = this;
    // Passed along with both answers, but it enters a battle only if the player wanted another
    // try. The floor was read beforehand, so a late reply doesn't depend on what the window holds
    // by then.
    const again = (): void => {
      const map = CopyConfig.getMapId(floorOf(floor)?.copyMonsterId ?? 0) ?? 0;
      if (fightsAgain)
        Cache.copy.enterCopyByGroup(VALHALLA, map, { floor, challengerType: AGAIN }, { isSaveTip: false });
    };
    // Accepting the defeat is reported as well, not only another try. The window closes without
    // waiting for the reply.
    GameProxy.spiritGodTemple.reChallenge(floor, fightsAgain, again);
    this.close();
  }
}
