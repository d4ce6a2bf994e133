/*
 * Two players act in turn on one sandbox: anna founds and runs the guild, ben joins, spends a day
 * in it and is sent away. What one does often has to show on the other's page, so the steps wait
 * on the page's cache or on a text before the other side goes on. The order matters: ben can't
 * find the guild until it is founded, and anna can't appoint him until he is a member. Near the
 * end ben's page is compared with the sandbox's stored record, before and after a reload.
 */
import assert from 'node:assert/strict';
import type { Browser } from 'playwright-core';
import { ModuleType } from '#core/screens/ModuleType';
import { PanelType } from '#core/screens/PanelType';
import { GuildPosition } from '#rules/guild/GuildPosition';
import { Player } from './Player';
import { Sandbox } from './Sandbox';

/**
 * The parts of a stored role that this flow reads. The record is cast to this shape through
 * unknown, so the compiler doesn't notice if the stored shape changes.
 */
interface Kept {
  guilds: { guild: number };
  guild: { signed: number };
  guildskill: { levels: Record<number, number> };
  bag: { money: Record<number, number> };
}
const DIAMOND = 110010001;
const COURAGE = 110130001;
const WARRIOR = 1;
/** The mission for a whole week of sign-ins, which ends with a red packet. */
const SIGNED_ALL_WEEK = 9005;

/** A president and a member: founding, applying, accepting, appointing; a member's day; and leaving. */
export default async function guild(browser: Browser, address: string): Promise<void> {
  const sandbox = new Sandbox(address);
  const enter = async (name: string): Promise<Player> => {
    const player = await Player.visit(browser, `${address}?account=${name}&stage=19`);
    await player.enter();
    await player.seesHome();
    return player;
  };
  // Reads the sandbox's record, not the page's cache. It takes the account's first role, and an
  // account without roles makes it throw.
  const kept = async (name: string): Promise<Kept> => (await sandbox.roles(name))[0]!.families as unknown as Kept;
  // The press comes first because the keyboard types into whatever has the focus.
  const write = async (player: Player, input: string, text: string): Promise<void> => {
    await player.press(input);
    await player.page.keyboard.type(text);
  };
  const holds = (player: Player, position: GuildPosition): Promise<unknown> =>
    player.until((wanted) => theGame.Cache.guild.myGuildInfo?.position === wanted, position);
  const anna = await enter('anna');
  const ben = await enter('ben');

  await anna.open(ModuleType.Guild);
  await anna.press('btn_2');
  await write(anna, 'guildNameInput', '望海');
  // Overwrites the diamonds in the page's cache and returns the amount that stood there, so a
  // second call can put it back. The sandbox's record isn't written here.
  const spend = (count: number): Promise<number> =>
    anna.page.evaluate(
      ([diamond, count]) => {
        const sMoney = theGame.Cache.role.money.sMoney!;
        const before = sMoney[diamond]!;
        sMoney[diamond] = count;
        return before;
      },
      [DIAMOND, count] as const,
    );
  // With zero diamonds the first attempt to found the guild must end in the message about too few.
  // The old amount goes back before the second attempt, which would otherwise meet the same
  // message.
  const owned = await spend(0);
  await anna.press('createBtn');
  await anna.reads('所需要的钻石数量不足');
  await spend(owned);
  // The setting leaves applications to the president, so ben's request further down stays waiting
  // until anna agrees to it.
  await anna.press('verifyCombo');
  await anna.pressText('仅议会长验证');
  await anna.press('createBtn');
  // the page below the question has a button of this name, too
  await anna.reads('是否消耗');
  await anna.press('btn_2');
  // The guild has to exist before ben searches for it by name.
  await holds(anna, GuildPosition.President);

  await ben.open(ModuleType.Guild);
  await ben.press('btn_3');
  await write(ben, 'input', '望海');
  await ben.press('searchBtn');
  await ben.press('applyBtn');
  await ben.reads('等待通过');

  await anna.open(ModuleType.Guild, PanelType.GuildManager);
  await anna.press('checkApplyBtn');
  // simulated players have applied before; the latest application is at the bottom
  await anna.press('agreeBtn');
  // ben has done nothing since he applied, so his new position must reach his open page by itself.
  await holds(ben, GuildPosition.Member);
  await anna.closeWindow();
  await anna.press('check');
  await anna.press('operationBtn');
  await anna.press('btn_2');
  await holds(ben, GuildPosition.Senator);

  await ben.open(ModuleType.Guild, PanelType.GuildSign);
  // the most expensive way to sign in asks first
  await ben.pressUntil('btn_sign', 'btn_2');
  await ben.press('btn_2');
  await ben.reads('已签到');
  await ben.open(ModuleType.GuildSkill);
  await ben.press('btn_use');
  await ben.reads('升级成功');
  await ben.open(ModuleType.SecureAreaPack);
  await ben.press('btn_input');
  await ben.reaches('list_tab');
  await ben.pressText('道具', true);
  // two units are worth more than one costs
  for (const left of ['160', '150']) {
    // The text to press is the number shown: 160 in the first round, 150 in the second. If the
    // first round didn't lower it by 10, the second finds nothing to press.
    await ben.pressText(left, true);
    await ben.press('btn_ok');
    await ben.closeGains();
  }
  await ben.closeWindow();
  await ben.reaches('btn_input');
  await ben.pressText('物   品', true);
  await ben.pressText('库存');
  await ben.press('btn_ok');
  await ben.closeGains();

  // a week of sign-ins ends with a red packet
  await ben.open(ModuleType.Test);
  await ben.reaches('list_opt');
  // The wheel turns at the place of the pointer, so the pointer is moved first.
  await ben.page.mouse.move(150, 600);
  await ben.page.mouse.wheel(0, 2000);
  await ben.pressText('提交任务', true);
  await write(ben, 'input_value', String(SIGNED_ALL_WEEK));
  await ben.press('btn_ok');
  await ben.open(ModuleType.AllianceParty);
  await ben.pressText('我的红包', true);
  await ben.pressFirst('btn_redbag');
  await ben.press('btn_give');
  await anna.open(ModuleType.AllianceParty);
  await anna.press('btn_redbag');
  // the share lies over the packet or below it
  await anna.reads('已领1/10个');
  await anna.closeGains();

  const known = async (): Promise<unknown> => {
    const told = await ben.page.evaluate(
      ([career, courage]) => {
        const { guild, guildSkill, role } = theGame.Cache;
        const signed = guild.myGuildInfo!.signDate;
        // The order of these three values must match that of books below: sign date, skill level,
        // money.
        return [signed, guildSkill.levelOf(career!), role.money.getMoney(courage!)];
      },
      [WARRIOR, COURAGE],
    );
    return told;
  };
  const { guild: own, guildskill, bag } = await kept('ben');
  // Taken once from the sandbox and used for both comparisons, so the page must show the same
  // values before and after the reload.
  const books = [own.signed, guildskill.levels[WARRIOR], bag.money[COURAGE]];
  assert.deepEqual(await known(), books);
  await ben.page.reload();
  await ben.enter();
  await ben.seesHome();
  // known() reads myGuildInfo without a check for null, so the guild's data must have arrived
  // first.
  await holds(ben, GuildPosition.Senator);
  assert.deepEqual(await known(), books);

  await anna.closeWindow();
  await anna.open(ModuleType.Guild);
  await anna.open(ModuleType.Guild, PanelType.GuildManager);
  // The same two names made ben a senator after a press on check; without that press they end in
  // his leaving.
  await anna.press('operationBtn');
  await anna.press('btn_2');
  await ben.reads('你离开了望海');
  // A stored guild number of 0 means that the role belongs to none.
  assert.equal((await kept('ben')).guilds.guild, 0);
}
