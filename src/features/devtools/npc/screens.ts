/*
 * Registers a talk screen whose list is filled with fixed sample lines on each update. Every line
 * is drawn by the row class below, which passes speaker and text through Lang.
 */
import { Lang } from '#core/config/Lang';
import { ModuleType } from '#core/screens/ModuleType';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { contribute } from '#ui/contribute';
import type { Main, NpcTalkItem as RowFields } from '#ui/fields/Npc';
import { ListRenderer } from '#ui/parts/ListRenderer';
import { BaseModule } from '#ui/views/BaseModule';

interface Line {
  speaker: string;
  text: string;
}
/** Sample text: the tables hold no talks yet. */
const SAMPLE: readonly Line[] = [
  { speaker: '小灯', text: '指挥官，走廊的灯都亮着。' },
  { speaker: '陆远', text: '航线已经校准，随时可以出发。' },
  { speaker: '小灯', text: '那我去把舷窗擦一擦。' },
];
const OLDER = 0.8;

class NpcTalkItem extends ListRenderer<Line, RowFields> {
  override setData(line: Line, index = 0): void {
    super.setData(line);
    // Row 0 has full size and all later rows 0.8; a call without an index counts as row 0. The 1
    // is set explicitly because a reused row may still carry the smaller scale.
    this.scale = index ? OLDER : 1;
    this.view.txt_speaker.text = Lang.get(line.speaker);
    this.view.txt_text.text = Lang.get(line.text);
  }
}

/** A talk, shown line by line. Nothing in the game opens it yet. */
class NpcTalk extends BaseModule<Main> {
  constructor() {
    super(ModuleType.Npc, PackNameEnum.Npc);
  }
  override updateAll(): void {
    this.loadBg('npcBg.png');
    this.view.list_talk.data = SAMPLE;
  }
}

// The row class is registered under the same package key as the module, next to the screen whose
// list needs it.
contribute({ modules: { Npc: NpcTalk }, components: { Npc: [NpcTalkItem] } });
