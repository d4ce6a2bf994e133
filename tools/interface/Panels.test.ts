/*
 * Checks the real panels by building them with the engine that the game uses, and the compiler's
 * messages with small sources. The panels are read once on loading and put on the `PackageShelf`,
 * from which `UIPackage.createObject` then makes the components. Most checks gather what breaks a
 * rule as names and expect an empty list, so a failure shows all offenders at once. Some look at
 * the `.ui` sources or the picture files instead, by paths relative to the working directory.
 */
import { existsSync, readdirSync, readFileSync } from 'node:fs';
import { expect, test } from 'vitest';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { GButton } from '#engine/interface/GButton';
import type { GComponent } from '#engine/interface/GComponent';
import { GLoader } from '#engine/interface/GLoader';
import { GTextField } from '#engine/interface/GTextField';
import '#engine/interface/library';
import { PackageShelf } from '#engine/interface/PackageShelf';
import { UIPackage } from '#engine/interface/UIPackage';
import { PackageManager, SHARED } from '#ui/packages/PackageManager';
import { Rows } from '../tables/Rows';
import { readTables } from '../tables/schema';
import { Panels, readPanels } from './Panels';

/**
 * Runs before any test is registered, so an error in reading the panels fails the whole file and
 * not a single test.
 */
const panels = readPanels();
const { packages } = panels;
const descriptions = packages.map(({ name, items }) => ({ id: name, name, res: 1, atlases: [], items }));
// Has to be done for all packages before a component is created, as components may use those of
// `Shared` and other packages.
for (const description of descriptions) PackageShelf.add(description);

test.each(descriptions)('every component of $name can be built and shows each of its pages', ({ name, items }) => {
  for (const [key, item] of Object.entries(items)) {
    if (item.t !== 'comp') continue;
    const component = UIPackage.createObject(name, key) as GComponent;
    for (const controller of component.controllers) {
      // Selecting a page applies what depends on it, so an error in a single page shows up here.
      for (const page of controller.pageNames.keys()) controller.selectedIndex = page;
    }
    for (const [movement, steps] of Object.entries(item.tr ?? {})) {
      for (const { target } of steps) {
        // `this` means the component itself. Any other target has to be a child by that name, or
        // the movement would have nothing to move.
        if (target !== 'this') expect(component.getChild(target), `${key} ~ ${movement}: ${target}`).toBeTruthy();
      }
    }
    component.dispose();
  }
});

test('arrows that lead back take presses on as much room as closing crosses', () => {
  const small = descriptions.flatMap(({ name, items }) =>
    Object.entries(items).flatMap(([key, item]) => {
      if (item.t !== 'comp') return [];
      const component = UIPackage.createObject(name, key) as GComponent;
      const leaves = component.children.filter((each) => /^btn_(close|back|return|exit)/.test(each.name));
      // One long side is enough: 80x40 passes, while 50x50 is reported.
      const found = leaves.filter(({ width, height }) => Math.max(width, height) < 60);
      component.dispose();
      return found.map((each) => `${name}/${key}/${each.name} ${each.width}x${each.height}`);
    }),
  );
  expect(small).toEqual([]);
});

test('the rules of a screen can be read there', () => {
  // Rows that name a `panel` are left out; the others are matched to a source by their module, and
  // modules without a `.ui` file are skipped.
  const explained = new Rows(readTables()).of('t_module_help').filter(({ panel }) => !panel);
  const silent = explained
    .map(({ module }) => `content/interface/${module}.ui`)
    .filter((file) => existsSync(file))
    .filter((file) => {
      // A component starts at a word in the first column, and its parts are indented. Splitting
      // before such a word keeps each head together with its lines.
      const components = readFileSync(file, 'utf8').split(/\n(?=\w)/);
      // A help button in a side window doesn't count, as it isn't on the screen itself. `Main`
      // does count, even if it is a window.
      return !components.some((each) => /btn_(desc|help)\b/.test(each) && !/^(?!Main )\w+ window /.test(each));
    });
  expect(silent).toEqual([]);
});

test('pictures that lie on a button leave it its presses', () => {
  const greedy = descriptions.flatMap(({ name, items }) =>
    Object.entries(items).flatMap(([key, item]) => {
      if (item.t !== 'comp') return [];
      const component = UIPackage.createObject(name, key) as GComponent;
      const found = component.children.filter((each, i) => {
        const [x, y] = [each.x + each.width / 2, each.y + each.height / 2];
        // Asks at the middle of the picture who gets the press. A picture that lets presses
        // through, or lies under something else, isn't the answer and does no harm.
        const isHeardFirst = each instanceof GLoader && component.hit(x, y) === each;
        return (
          isHeardFirst && component.children.slice(0, i).some((below) => below instanceof GButton && below.hit(x, y))
        );
      });
      component.dispose();
      return found.map((each) => `${name}/${key}/${each.name}`);
    }),
  );
  expect(greedy).toEqual([]);
});

test('no words lie beside their window, on whichever of its pages', () => {
  const astray = descriptions.flatMap(({ name, items }) =>
    Object.entries(items).flatMap(([key, item]) => {
      // The compiler gives each window a part named `frame`, which tells windows from other
      // components here.
      if (item.t !== 'comp' || !item.kids?.some((part) => part.n === 'frame')) return [];
      const component = UIPackage.createObject(name, key) as GComponent;
      const words = component.children.filter((each) => each instanceof GTextField);
      const found = words.filter((each) => {
        // If the pivot is the anchor, x isn't the left edge: x 200 with a pivot of 1 and a width
        // of 30 begins at 170. Without this, texts held at the right would be reported wrongly.
        const left = each.x - (each.pivotAsAnchor ? each.pivotX * each.width : 0);
        return left < 0 || left + each.width > component.width;
      });
      component.dispose();
      return found.map(({ text }) => `${name}/${key}: ${text}`);
    }),
  );
  expect(astray).toEqual([]);
});

test('packages that can be there before `Shared` show none of its pictures', () => {
  const early = packages.filter(({ name }) => {
    // A package can come early if it isn't in the list at all or doesn't name `Shared` among its
    // dependences.
    const pkg = PackNameEnum[name as keyof typeof PackNameEnum];
    // those of the sign-in screen aren't listed
    return pkg === undefined || !PackageManager.getDependences(pkg).includes(SHARED);
  });
  // The addresses are settled first, so the search sees where each picture finally comes from.
  const wrong = early.filter(({ name, items }) => panels.settle(name, JSON.stringify(items)).includes('ui://Shared/'));
  expect(wrong.map(({ name }) => name)).toEqual([]);
});

test('every picture file that a panel names is there', () => {
  const art = 'content/art/files';
  const copies = JSON.parse(readFileSync(`${art}/copies.json`, 'utf8'));
  // Searches the descriptions as text, which finds addresses at any depth, in states and inner
  // properties too. The set leaves one of each.
  const named = new Set(JSON.stringify(descriptions).match(/assets\/[\w/.-]+/g));
  const missing = [...named]
    .map((address) => address.slice('assets/'.length))
    .filter((file) => !existsSync(`${art}/${file}`) && !copies[file]);
  expect(missing).toEqual([]);
});

test.each([
  ['a name twice', 'Row comp 10x10\n\nRow comp 10x10', 'Shop.ui:3: Row stands there twice'],
  ['an unknown picture', 'Row comp 10x10\n  img #nothing', 'Shop.ui:2 (Row): no skin nothing'],
  ['an unknown component', 'Row comp 10x10\n\n  cell:Missing', 'Shop.ui:3 (Row): no component Missing'],
  ['an unknown page', 'Row comp 10x10\n  img #cell ?c_state=on', 'Shop.ui:2 (Row): no controller c_state'],
  ['a misspelt word', 'Row comp 10x10\n  row cneter gap=4', 'Shop.ui:2 (Row): row knows no word cneter'],
  ['a word of other parts', 'Row comp 10x10\n\n  img #cell pad=4', 'Shop.ui:3 (Row): img knows no word pad'],
  ['a misspelt button', 'Row comp 10x10\n  btn_ok .bleu', 'Shop.ui:2 (Row): no button style .bleu'],
  ['a page of a row', 'Row comp 10x10\n  row\n    | c_state=on x=4', 'Shop.ui:3 (Row): row knows no word x'],
  ['a nameless kind', 'Row comp 10x10\n  thing', 'Shop.ui:2: kind unknown'],
])('%s is reported with file and line', (_, source, message) => {
  // Making the `Panels` is enough to get the error. `toThrow` with a string looks for it within
  // the message, so more text around it would pass.
  expect(() => new Panels(new Map([['Shop', source]]))).toThrow(message);
});

/** Controllers that only hold a choice: code reads or sets them, and no part depends on them. */
const CHOICES = new Set(
  `AllianceParty/HolderView.c_less AllianceParty/JoinView.c_less Champion/ChampionPlayerItem.c_vs
  Champion/ChampionRewardItem.c_my Common/AttrItem4.c_show Common/HeroItem1.c_add Common/HeroItem3.c_add
  Common/TabButtonItem3.c_icon Common/TabButtonItem4.c_icon Common/ToolTipGodEquipItem.c_use
  Common/ToolTipRobot.c_isPack CreateRole/Main.c_sex CrossArena/Main.c_show CrossArena/CrossArenaBoxItem.c_status
  CrossArena/CrossArenaRankItem.c_has Editor/Main.c Evocation/EvocationNewHeroShowView.c_phyle
  Evocation/HeroShowItem.c_star FastFight/FastFight.buy FightRecord/FightRecordView.c_show
  Forge/ForgeRunePanelUI.c_touch Guild/GuildActivationGiftView.c_reward Guild/GuildActivationViewUI.flowCtrl
  Guild/GuildSignViewUI.c_levelUp Hero/HeroStarSelectWindow.c_pos Hero/HeroStrategyWindow.c1
  HeroPlot/HeroPlotChapterView.c_show HeroRelation/HeroRelationAvatarItem.c_last
  HeroRelation/HeroRelationStoryPanel.c_select HeroRelation/HeroRelationStoryWindow.c_select
  HeroRelation/HeroRelationUnLockItem.c_last NewServerExclusive/NewServerExclusiveDailyView.c_tab
  NewServerExclusive/NewServerExclusiveWeekItem.c_week Pack/PackDecomposeWindow.c_phyle
  PeakChampion/PeakChampionFightRecordItem.c_score PeakChampion/PeakChampionFinalView.c_stage
  PlayerOtherZone/Main.c_isFans PlayerZone/PlayerZoneRenameWindow.c_sex ProphetPalace/ProphetRewardCell.c1_hero
  Setting/SettingFeedbackPanel.c_type ShenJieExplore/ShenJieExploreFingerWindow.c_pos
  ShenJieExplore/ShenJieExploreFingerWindow.c_result Temple/TempleOccupantWindow.c_times
  Thunder/ThunderFormationGrid.c_boss TradingCenter/Main.c_state Trail/Main.c_isOneReward
  Trail/TrailRewardWindow.c_reward TranscendencyGame/TranscendencyGameFormationGrid.c_dir
  TreasuresSeeking/TreasuresSeekView.c_trans WeekChampion/WeekChampionPlayerItem.c_vs
  WeekChampion/WeekChampionRewardItem.c_my ZhiNao/ZhiNaoAdvancePanel.c_pos`.split(/\s+/),
);
test('a part of each panel depends on its controllers', () => {
  const idle = readdirSync('content/interface')
    .filter((file) => file.endsWith('.ui'))
    .flatMap((file) => {
      const components = readFileSync(`content/interface/${file}`, 'utf8').split(/\n(?=\w)/);
      return components.flatMap((component) => {
        // Comments and empty lines before the head are cut off, so that the first word is the
        // component's name.
        const [name = ''] = component.replace(/^(\/\/.*\n|\n)*/, '').split(' ');
        const controllers = [...component.matchAll(/^ +ctrl (\w+)/gm)].map(([, controller]) => controller!);
        // A controller is in use if its name follows `?` or `|`, with or without `!`, as in
        // `?c_star=2,3` or `| c_star=3`. Its own `ctrl` line has neither sign and doesn't count.
        const without = controllers.filter((each) => !new RegExp(`[?|]!? *${each}\\b`).test(component));
        // Cutting off `.ui` gives the form in which `CHOICES` lists them,
        // `file/component.controller`.
        return without.map((controller) => `${file.slice(0, -3)}/${name}.${controller}`);
      });
    });
  // A new controller that only code uses has to be added to `CHOICES`, or it is reported here.
  expect(idle.filter((each) => !CHOICES.has(each))).toEqual([]);
});
