/*
 * Raises one hero step by step through the page's own buttons and then checks the outcome from
 * three sides. The page's cache is read before the first step and after the last, the sandbox's
 * record is compared with the later reading, and a reload must bring that reading back unchanged.
 * The steps build on each other: the star needs a second copy of the hero, and the talent needs
 * the star. The hero's roleId, picked at the start, ties all the readings together.
 */
import assert from 'node:assert/strict';
import type { Browser } from 'playwright-core';
import { ModuleType } from '#core/screens/ModuleType';
import { PanelType } from '#core/screens/PanelType';
import { Player } from './Player';
import { Sandbox } from './Sandbox';

/**
 * Pieces by slot. Just the id is compared, so other fields of a stored piece don't matter.
 */
type Pieces = Record<number, { id: number }>;
interface Hero {
  roleId: number;
  level: number;
  stage: number;
  star: number;
  worn?: Pieces;
  mech?: Pieces;
  talents?: Record<number, number>;
}
/**
 * Also the star the hero must reach: the search below takes heroes one star short of it, so 6 - 1
 * = 5.
 */
const FIRST_TALENT = 6;
/**
 * An item type, equal to FIRST_TALENT by number but not by meaning. Change them separately.
 */
const GOD_EQUIPMENT = 6;

/** A new hero of five stars is developed in every tab of its page, gets a like, and is the same after a reload. */
export default async function heroes(browser: Browser, address: string): Promise<void> {
  const player = await Player.visit(browser, `${address}?account=trainer&stage=73`);
  const { page } = player;
  const sandbox = new Sandbox(address);
  await player.enter();
  await player.seesHome();
  // Looks for a hero at level 1 with five stars that has a second copy, because the rise to the
  // sixth star uses one up. With heroIds 11, 12, 12 the first 12 is taken. Without a pair the
  // result is 0, and the assertion below stops the run.
  const roleId = await page.evaluate((star) => {
    const { roles } = theGame.Cache.player;
    const fresh = roles.filter((role) => role.star === star - 1 && role.level === 1);
    const twin = fresh.find((role) => fresh.some((each) => each !== role && each.heroId === role.heroId));
    return twin?.roleId ?? 0;
  }, FIRST_TALENT);
  assert.ok(roleId, 'nobody can be raised');
  const kept = async (): Promise<Hero> => {
    const { heroes } = (await sandbox.roles('trainer'))[0]!.families.heroes as { heroes: Hero[] };
    return heroes.find((hero) => hero.roleId === roleId)!;
  };
  /** The hero's record in the page's cache. */
  const known = (): Promise<Hero & { combat: number }> =>
    page.evaluate((roleId) => {
      const { player, pack, skill } = theGame.Cache;
      const { level, stage, star, combat } = player.getRole(roleId)!;
      // Both bags become plain objects from slot to id, the shape that the sandbox's record is
      // reduced to at the end. A missing bag gives an empty object.
      const [worn, mech] = [pack.getPackRoleCache(roleId), pack.getPackMechCache(roleId)].map((bag) =>
        Object.fromEntries([...(bag?.getEquips() ?? [])].map(([slot, { id }]) => [slot, { id }])),
      );
      // The talent's position is inside a JSON string. An entry with extra {"pos":1} and skillId
      // 70 becomes 1: 70, which is how the sandbox stores it.
      const talents = skill
        .getRoleSkills(roleId, 1)
        .map(({ extra, skillId }) => [(JSON.parse(extra) as { pos: number }).pos, skillId]);
      return { roleId, level, stage, star, combat, worn, mech, talents: Object.fromEntries(talents) };
    }, roleId);
  const open = (): Promise<void> =>
    page.evaluate(
      ([module, panel, roleId]) => {
        // The role is looked up inside the page because the view is given the page's own object;
        // the test can pass in just the number.
        const role = theGame.Cache.player.getRole(roleId)!;
        ViewManager.showView(module, panel, { role });
      },
      [ModuleType.Hero, PanelType.HeroUpgrade, roleId] as const,
    );
  const weak = await known();
  await open();

  // ten levels at a time, up to the limit of the stage
  for (const level of ['11/30', '21/30', '30/30']) {
    // From level 1 the first two presses add ten each, 11 and 21, and the third adds nine because
    // 30 is the limit. Waiting for each text keeps a press from coming before the last one has
    // taken effect.
    await player.press('btn_upLevelOnekey');
    await player.reads(level);
  }
  await player.pressUntil('btn_upStage', 'btn_confirmStageUp');
  await player.press('btn_confirmStageUp');
  await player.reads('30/40');
  await player.press('btn_close');
  // the new stage opens a skill
  await player.sees('txt_skillDesc');
  await player.press('btn_close');
  await player.loses('txt_skillDesc');

  await player.pressText('英雄装备', true);
  await player.press('btn_dress');
  // An absent bag gives undefined and an empty one gives 0; both keep the wait going until a piece
  // is worn.
  await player.until((roleId) => theGame.Cache.pack.getPackRoleCache(roleId)?.getEquips().size, roleId);

  await player.pressText('升星', true);
  // one more copy, then heroes of the same race; items take the place of missing ones
  const heroId = await page.evaluate((roleId) => theGame.Cache.player.getRole(roleId)!.heroId, roleId);
  for (const kind of [heroId, 0]) {
    await player.pressRow('list_hero', kind);
    await player.press('btn_oneKey');
    await player.press('btn_ok');
    // The selection must be gone before the next row is pressed, as both rounds use the same
    // button names.
    await player.loses('btn_oneKey');
  }
  await player.press('btn_upStar');
  await player.reads('升星成功');
  await player.press('btn_close');

  // the sixth star opens the first talent
  await player.pressText('天赋', true);
  await player.press('item1');
  await player.press('btn_study');
  await player.loses('btn_study');
  await player.reads('点击升级');

  // and god equipment
  const slot = await page.evaluate((type) => {
    // The subtype of the first such piece names the slot to press below.
    const [piece] = theGame.Cache.pack.itemPack.getItemsByType(type);
    return piece?.subtype ?? 0;
  }, GOD_EQUIPMENT);
  await player.pressText('机甲', true);
  await player.press(`item_${slot}`);
  await player.pressFirst('btn_dress');
  await player.reaches('btn_undress');
  await player.press('btn_close');

  await player.press('btn_comment');
  await player.press('btnLike');
  await player.reads('设置成功');
  await player.press('btn_close');

  const strong = await known();
  // The record may lack these three groups, so they default to empty objects and the comparisons
  // below still work. The plain numbers stay in own.
  const { worn = {}, mech = {}, talents = {}, ...own } = await kept();
  assert.deepEqual([own.level, own.stage, own.star], [30, 1, FIRST_TALENT]);
  assert.deepEqual([Object.keys(talents).length, Object.keys(mech).length], [1, 1]);
  assert.ok(strong.combat > weak.combat);
  const idsOf = (pieces: Pieces): Pieces =>
    Object.fromEntries(Object.entries(pieces).map(([slot, { id }]) => [slot, { id }]));
  // Page and sandbox must agree on pieces and talents. The stored pieces are cut down to their ids
  // first, since strong holds nothing else of them.
  assert.deepEqual([strong.worn, strong.mech, strong.talents], [idsOf(worn), idsOf(mech), talents]);

  await page.reload();
  await player.enter();
  await player.seesHome();
  // This compares the whole reading, including the combat value, which the sandbox's record wasn't
  // asked for.
  assert.deepEqual(await known(), strong);
  await open();
  await player.reads('30/40');
  await page.close();
}
