import type { Page } from 'playwright-core';
import { ModuleType } from '#core/screens/ModuleType';
import { PanelType } from '#core/screens/PanelType';
import type { Conditions } from '../../sandbox/conditions';
import { Player } from '../Player';
import { Sandbox } from '../Sandbox';
import { withGame } from '../withGame';
import type { Trial } from './trial';

/** How a visit is disturbed, and what the player must read then; nothing where the game goes on. */
interface Fault {
  /** What surrounds the page, as `?place=` names it. */
  place?: string;
  prepare?(page: Page): Promise<unknown>;
  /** Once the sign-in screen is there; otherwise the player goes into the game. */
  atSignIn?(page: Page): Promise<unknown>;
  /** What the servers do from then on, until he reads of it; then the game goes on by itself. */
  signingIn?: Partial<Conditions>;
  /** The same once he is at home, and what he presses there. */
  playing?: Partial<Conditions>;
  presses?(player: Player): Promise<unknown>;
  tells?: RegExp;
}
const USUAL = /很抱歉出错了/;
const missing = (files: RegExp) => (page: Page) => page.route(files, (route) => route.fulfill({ status: 404 }));
const garbled = (files: RegExp) => (page: Page) =>
  page.route(files, (route) => route.fulfill({ body: '<!doctype html>' }));

const silent = (files: RegExp) => (page: Page) => page.route(files, () => {});
/** The publisher's runtime never calls back. */
const forgets = (call: string) => (page: Page) =>
  page.route(/publisher\.js/, async (route) => {
    const answer = await route.fetch();
    await route.fulfill({ response: answer, body: `${await answer.text()};VelInterRuntime.${call} = () => {};` });
  });
/** The container does nothing when it is asked for this. */
const ignores = (call: string) => (page: Page) =>
  page.addInitScript((call) => {
    let container: object;
    Object.defineProperty(window, 'miniGame', {
      get: () => container,
      set: (made: object) => {
        container = { ...made, [call]: () => {} };
      },
    });
  }, call);
async function search(player: Player): Promise<void> {
  await player.open(ModuleType.Friend, PanelType.AddFriend);
  await player.press('playerNameInput');
  await player.page.keyboard.type('nobody');
  await player.press('searchBtn');
}
async function buy(player: Player): Promise<void> {
  await player.open(ModuleType.Recharge);
  await player.pressText('￥6', true);
  await player.press('btn_2');
}

const FAULTS: Record<string, Fault> = {
  'no WebGL': {
    prepare: (page) =>
      page.addInitScript(() => {
        HTMLCanvasElement.prototype.getContext = () => null;
      }),
    tells: /WebGL/,
  },
  'the graphics card stays away': {
    atSignIn: (page) =>
      page.evaluate(() => {
        document.querySelector('canvas')!.getContext('webgl2')!.getExtension('WEBGL_lose_context')!.loseContext();
      }),
    tells: /画面/,
  },
  'no sign-in panels': { prepare: missing(/Login\.bin/), tells: USUAL },
  'a page instead of the theme': { prepare: garbled(/theme\.json/), tells: USUAL },
  'a page instead of the tables': { prepare: garbled(/preloadData/), tells: USUAL },
  'a page instead of the versions': { prepare: garbled(/filesVersion/) },
  'no home screen': { prepare: missing(/Home\.bin/), tells: /重新进入/ },
  'a page instead of the home screen': { prepare: garbled(/Home\.bin/), tells: /重新进入/ },
  'no sounds and letters': { prepare: missing(/\.(mp3|woff2)/) },
  // it goes on without them, but in the game's hurried time the offer comes first
  'silent versions': { prepare: silent(/version\.json/), tells: /点击屏幕重新加载/ },
  'a silent back end': { prepare: silent(/kolt_center\/(?!.*serverList)/) },
  'a page instead of the back end': { prepare: garbled(/kolt_center\/(?!.*serverList)/) },
  'a page instead of the server list': { prepare: garbled(/serverList/), tells: /点击屏幕重新加载/ },
  'a silent server list': { prepare: silent(/serverList/), tells: /点击屏幕重新加载/ },
  "a silent publisher's script": { prepare: silent(/publisher\.js/), tells: /点击屏幕重新加载/ },
  'a publisher who never begins': { prepare: forgets('quarn_init'), tells: /点击屏幕重新加载/ },
  'a publisher who never signs in': { prepare: forgets('h5_login'), tells: /点击这里重新加载/ },
  'a container that loads no scripts': {
    place: 'miniGame',
    prepare: ignores('loadSubPackage'),
    tells: /点击屏幕重新加载/,
  },
  'a sign-in server that hangs': { signingIn: { hangs: true }, tells: /登录失败/ },
  'a sign-in server that is away': { signingIn: { down: true }, tells: /登录失败/ },
  // the loading screen offers a new start at about the same time
  'a game server that lets nobody in': {
    signingIn: { keepAnswer: ['async_loginGame'] },
    tells: /网路不稳定|点击屏幕重新加载/,
  },
  'a game server that hangs': { playing: { hangs: true }, presses: search, tells: /网路不稳定/ },
  'a press that is never answered': { playing: { keepAnswer: ['ByName'] }, presses: search, tells: /网路不稳定/ },
  'an order that is never answered': { playing: { keepAnswer: ['Recharge'] }, presses: buy, tells: /网路不稳定/ },
  'an order that nobody signs': { prepare: silent(/qn_payinfo/), presses: buy, tells: /充值失败/ },
};
const PATIENCE = 60_000;
const WELL: Partial<Conditions> = { hangs: false, down: false, keepAnswer: [] };
/** Words that tell of a fault, and offers to begin anew. */
const WORDS = /重新进入|重新加载|登录失败|网路不稳定|充值失败/;

/** Waits for such words, and answers the text that holds them. */
const reads = (player: Player): Promise<string | null> =>
  player.until(
    (words) => theGame.parts().find(({ text }) => text && new RegExp(words).test(text))?.text ?? null,
    WORDS.source,
    Infinity,
    'read of a fault',
  );

/** Nothing ends without a word: the player reads what is wrong, or the game goes on. */
export const faults: Trial = (lose) =>
  withGame(async (browser, address) => {
    const sandbox = new Sandbox(new URL('/', address).href);
    const first = await Player.visit(browser, address);
    await first.signUp();
    await first.page.close();
    for (const [name, fault] of Object.entries(FAULTS)) {
      const { place, prepare, atSignIn, signingIn, playing, presses, tells } = fault;
      // newcomers can't buy anything yet
      const home = presses ? `${address}&account=grown&stage=60`.replace('account=player&', '') : address;
      const visited = place ? `${home}&place=${place}` : home;
      const player = await Player.visit(browser, visited, async (page) => void (await prepare?.(page)));
      const { page } = player;
      const box = page.locator('#reloadView');
      const told = Promise.race([
        box.waitFor({ timeout: PATIENCE }).then(() => box.innerText()),
        reads(player).then((text) => text ?? ''),
      ]).catch(() => '');
      const goesOn = (async () => {
        await player.reaches('loginBtn');
        if (atSignIn) return atSignIn(page).then(() => told);
        if (signingIn) await sandbox.pretend(signingIn);
        await player.enter();
        if (signingIn) return told;
        await player.seesHome();
        if (playing) await sandbox.pretend(playing);
        await presses?.(player);
        return presses ? told : '';
      })().catch(() => told);
      const found = await Promise.race([told, goesOn]);
      if (tells ? !tells.test(found) : found) lose(`${name}: the player reads "${found}"`);
      if (signingIn || playing) {
        await sandbox.pretend(WELL);
        await player.seesHome().catch(() => lose(`${name}: the game doesn't go on`));
      }
      await page.close();
    }
    return Object.keys(FAULTS).length;
  });
