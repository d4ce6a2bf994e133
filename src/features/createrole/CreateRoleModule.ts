import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { PhpPoint, Point } from '#core/run/PhpPoint';
import { ModuleType } from '#core/screens/ModuleType';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { MathUitl } from '#core/values/MathUitl';
import { RandomName } from '#core/values/RandomName';
import { timer } from '#engine/stage/Timer';
import { whenAnswered } from '#net/calls';
import { GameProxy } from '#net/GameProxy';
import type { Main as Fields } from '#ui/fields/CreateRole';
import { rest } from '#ui/parts/lockWhile';
import { BaseModule } from '#ui/views/BaseModule';
import { LayerManager } from '#ui/views/LayerManager';

/** Percentage of players for whom a male character is preselected. */
const MEN = 65;
/** The screen comes by itself: for so many milliseconds taps are meant for the march below it. */
const UNSEEN = 700;

/** The player chooses a character and a name. After a while the game chooses for them. */
export class CreateRoleModule extends BaseModule<Fields> {
  private readonly maxLefttime = 20;
  private lefttime = 0;
  private isWantToModify = false;

  constructor() {
    super(ModuleType.CreateRole, PackNameEnum.CreateRole, 'Main', LayerManager.UI_Guide);
  }
  private get sex(): number {
    return this.view.c_sex.selectedIndex + 1;
  }

  override initOptUI(): void {
    const { input_name, inputTextField, btn_random, btn_ok, c_sex } = this.view;
    this.loadBg('bg.jpg');
    input_name.on('focusIn', this, this.onFocusIn);
    input_name.on('input', this, this.startTime);
    // a code that is sent half typed can't be entered later
    inputTextField.valueChangeHandler = () => this.startTime();
    btn_random.onClick(this, () => {
      this.isWantToModify = false;
      this.randomName();
    });
    btn_ok.onClick(this, this.doCreate);
    c_sex.on('changed', this, this.onSexChanged);
  }
  private onFocusIn(): void {
    this.isWantToModify = true;
    this.view.input_name.text = '';
  }
  private onSexChanged(): void {
    if (!this.isWantToModify) this.randomName();
  }
  override updateAll(): void {
    const { c_sex, c_show, btn_ok } = this.view;
    const { renameInfo } = Cache.player;
    rest(btn_ok, UNSEEN);
    c_sex.selectedIndex = MathUitl.random(1, 100) <= MEN ? 0 : 1;
    c_show.selectedIndex = renameInfo && !renameInfo.initName ? 0 : 1;
    this.randomName();
    this.startTime();
  }
  private randomName(): void {
    this.view.input_name.text = RandomName.getName(this.sex);
  }

  private startTime(): void {
    this.lefttime = this.maxLefttime;
    timer.loop(1000, this, this.updateTime);
    this.updateTime();
  }
  private updateTime(): void {
    this.view.txt_lefttime.text = Lang.get('{0}秒后自动创号', this.lefttime);
    if (--this.lefttime >= 0) return;
    timer.clear(this, this.updateTime);
    this.doCreate();
    // an empty field names nobody
    if (this.view.btn_ok.enabled) this.view.txt_lefttime.text = '';
  }

  private doCreate(): void {
    const name = this.view.input_name.text.trim();
    const { btn_ok, c_show, inputTextField } = this.view;
    // while one request is on its way, another would use up a change of name
    if (!btn_ok.enabled || !Cache.role.isValidName(name, true)) return;
    btn_ok.enabled = false;
    let isNamed = false;
    const named = (isDone: boolean): void => {
      isNamed = isDone;
      if (isDone) PhpPoint.send(Point.confirm_role_name);
      else {
        this.randomName();
        this.startTime();
      }
    };
    // the screen stays for a moment after the name was taken
    const answered = (): void => {
      btn_ok.enabled = !isNamed;
    };
    whenAnswered(() => GameProxy.player.rename(name, this.sex, named), answered);
    if (c_show.selectedIndex === 0) GameProxy.welfare.inputReferralCode(inputTextField.value);
  }

  override onHide(): void {
    timer.clear(this, this.updateTime);
    super.onHide();
  }
}
