import assert from 'node:assert/strict';
import type { Browser } from 'playwright-core';
import { ModuleType } from '#core/screens/ModuleType';
import { PanelType } from '#core/screens/PanelType';
import { heroRelationTable } from '#core/tables/t_hero_relation';
import { heroRelationStoryTable } from '#core/tables/t_hero_relation_story';
import { Player } from './Player';
import { Sandbox } from './Sandbox';

const MESSAGE = 3;
const PROMPT = 4;
/** Across the page: inside a window, but beside its rows. */
const EDGE = 45;

/** Activates two bonds and reads their stories to the end, with the choice: one in the list, one in a window. */
export default async function bonds(browser: Browser, address: string): Promise<void> {
  const player = await Player.visit(browser, `${address}?account=reader&stage=60`);
  const active = async (): Promise<{ active: number[]; chosen: number[] }> =>
    (await new Sandbox(address).roles('reader'))[0]!.families.herorelation as never;
  await player.enter();
  await player.seesHome();

  /** Reads a story, from the press on 激活 to the message that the bond is active. */
  const read = async (name: string, answer: 1 | 2): Promise<void> => {
    const { storyId } = heroRelationTable.all().find((row) => row.name === name)!;
    const rows = heroRelationStoryTable.where({ storyId });
    const said = (branch: number): string =>
      rows.filter((row) => row.type === MESSAGE && row.branch === branch).at(-1)!.text;
    await player.closeGains(EDGE);
    await player.reads(rows[0]!.text);
    await player.press('btn_next');
    await player.reads(said(0));
    await player.reads(rows.find(({ type }) => type === PROMPT)!.text);
    await player.press(`checkBox_${answer}`);
    await player.reads(said(answer));
    await player.press('btn_next');
    await player.reads(rows.filter(({ branch }) => branch === answer).at(-1)!.text);
    await player.press('timerBtn');
    await player.reads('羁绊解锁');
    assert.ok((await active()).chosen.includes(rows.filter(({ type }) => type === PROMPT)[answer]!.optionId));
  };

  await player.open(ModuleType.Player, PanelType.PlayerHeroRelation);
  await player.pressFirst('btn_unlock');
  await read('两口锅', 2);
  await player.closeGains();

  const [member] = heroRelationTable.all().find((row) => row.name === '小小修理铺')!.heroIdsList;
  await player.open(ModuleType.HeroRelation, PanelType.HeroRelationWindow, member);
  await player.press('btn_unlock');
  await read('小小修理铺', 1);
  assert.equal((await active()).active.length, 2);
}
