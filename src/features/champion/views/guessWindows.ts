import { VideoRecordInfo } from '#battle/replays/VideoRecordInfo';
import { watch } from '#battle/replays/watch';
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { notices } from '#core/device/notices';
import { ModuleType } from '#core/screens/ModuleType';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { PanelType } from '#core/screens/PanelType';
import { GameProxy } from '#net/GameProxy';
import type { SGuess, SGuessRecord, SRivalPlayerInfo } from '#protocol/pvp';
import { gainOf, ratesOf } from '#rules/cups/odds';
import { ItemData } from '#rules/items/ItemData';
import type {
  ChampionGuessWindow as Fields,
  ChampionGuessRecordItem as ItemFields,
  ChampionGuessRecordWindow as RecordFields,
} from '#ui/fields/Champion';
import { ListRenderer } from '#ui/parts/ListRenderer';
import { ViewManager } from '#ui/ViewManager';
import { BaseWindow } from '#ui/views/BaseWindow';
import { StageStatus } from '../ChampionCache';

const USUAL = 10;
const [AVATAR, FRAME] = [1, 2];
const coinIcon = (): string => new ItemData(Cache.champion.guessCoin).getIconRes();

/** How many coins on whom, and what they may bring. */
export class ChampionGuessWindow extends BaseWindow<Fields> {
  private bet?: { sGuess: SGuess; playerInfo: SRivalPlayerInfo };

  constructor() {
    super(PackNameEnum.Champion, 'ChampionGuessWindow');
  }
  override initOptUI(): void {
    const { view } = this;
    view.moneyIcon.url = coinIcon();
    view.numberInput.setChangeFun(this, this.onValueChanged);
    view.btn_ok.onClick(this, this.confirm);
    view.btn_cancel.onClick(this, () => this.close());
  }
  override updateAll(data: { sGuess: SGuess; playerInfo: SRivalPlayerInfo }): void {
    const { numberInput } = this.view;
    this.bet = data;
    numberInput.min = 1;
    numberInput.max = Cache.champion.coin;
    numberInput.value = USUAL;
    this.onValueChanged();
  }
  private onValueChanged(): void {
    const { view, bet } = this;
    if (!bet) return;
    const { fInfo, sInfo, odds } = bet.sGuess;
    const { name, entityId } = bet.playerInfo.publicPlayer;
    const [left, right] = [fInfo, sInfo].map(({ publicPlayer }) => publicPlayer.entityId.sign) as [string, string];
    const rates = ratesOf(odds[left] ?? 0, odds[right] ?? 0);
    const amount = view.numberInput.value;
    view.txt_num.text = String(amount);
    view.txt_tip1.text = Lang.get('是否花费{0}竞猜币支持玩家{1}？', amount, name);
    view.txt_tip2.text = Lang.get('猜中可能赢得{0}竞猜币', gainOf(amount, rates[entityId.sign === left ? 0 : 1]));
  }
  private confirm(): void {
    if (!this.bet) return;
    if (Cache.champion.stageStatus !== StageStatus.Guess) {
      notices.roll(Lang.get('不在竞猜时间内'));
      return;
    }
    GameProxy.champion.guess(this.bet.playerInfo.publicPlayer.entityId, this.view.numberInput.value, () => {
      this.close();
      notices.roll(Lang.get('竞猜提交成功'));
    });
  }
}

/** A past bet with the fight that decided it. */
export class ChampionGuessRecordItem extends ListRenderer<SGuessRecord, ItemFields> {
  override initOptUI(): void {
    this.view.loader_money.url = coinIcon();
    this.view.btn_video.onClick(this, () => {
      const back = { second: PanelType.ChampionGuessRecordWindow };
      ViewManager.hideView(ModuleType.Champion, PanelType.ChampionGuessRecordWindow);
      watch(this.getData()!.videoId, Cache.champion.copyCfg.type, [
        ModuleType.Champion,
        PanelType.ChampionGuessPanel,
        back,
      ]);
    });
  }
  override setData(bet: SGuessRecord): void {
    super.setData(bet);
    if (!bet) return;
    const { view } = this;
    const { value, videoId, extend } = bet;
    view.txt_stage.text = Lang.get(Cache.champion.roundNames[extend] ?? '');
    view.txt_coins.text = value > 0 ? `+${value}` : String(value);
    view.c_score.selectedPage = value ? (value > 0 ? 'won' : 'lost') : 'open';
    GameProxy.video.getVideoData(videoId, Cache.champion.copyCfg.type, (base) => {
      // the row may show another bet by now
      if (this.getData() === bet) this.showFight(new VideoRecordInfo(base));
    });
  }
  private showFight({ baseInfo, forcePlayers }: VideoRecordInfo): void {
    const { view } = this;
    const { victor, dressShows } = baseInfo;
    view.c_success.selectedIndex = victor === 1 ? 1 : 0;
    view.txt_name_my.text = forcePlayers[1]?.name ?? '';
    view.txt_name_other.text = forcePlayers[2]?.name ?? '';
    [view.item_my, view.item_other].forEach((face, i) => {
      const worn = dressShows[i + 1]?.maps ?? {};
      face.setData({ headId: worn[AVATAR], headBoxId: worn[FRAME] });
    });
  }
}
export class ChampionGuessRecordWindow extends BaseWindow<RecordFields> {
  constructor() {
    super(PackNameEnum.Champion, 'ChampionGuessRecordWindow');
  }
  override updateAll(): void {
    GameProxy.champion.getGuessRecord((records) => {
      this.view.list_record.data = records;
      this.view.txt_tip.visible = !records.length;
    });
  }
}
