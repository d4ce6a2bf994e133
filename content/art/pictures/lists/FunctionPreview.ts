import { word } from '../kinds';
import type { Pictures } from '../Picture';

const TITLES = [
  '星际竞技场',
  '联盟',
  '无尽试炼',
  '试炼之塔',
  '战舰',
  '星际探索',
  '英雄天赋',
  '雷霆之境',
  '机甲套装',
  '机兵',
  '共鸣石碑',
  '星空天梯',
  '神界探索',
  '跨服竞技场',
];

export default {
  ...Object.fromEntries(
    TITLES.map((title, i) => [`FunctionPreview/itemTitle${i + 1}.png`, word([210, 44], title, { left: true })]),
  ),
} satisfies Pictures;
