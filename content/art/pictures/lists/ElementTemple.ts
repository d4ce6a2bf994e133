/*
 * Pairs five temple models with their titles in golden letters, numbering both from 1.
 */
import { TEMPLES } from '../../props/temples';
import { thing, word } from '../kinds';
import { FLAT } from '../moods';
import type { Pictures } from '../Picture';

/**
 * The order must match TEMPLES, as both are read by the same index.
 */
const NAMES = ['人族圣殿', '异能圣殿', '机械圣殿', '神族圣殿', '魔族圣殿'];

const list: Pictures = {};
for (const [i, name] of NAMES.entries()) {
  list[`ElementTemple/map${i + 1}.png`] = thing([348, 262], [{ who: TEMPLES[i], turn: -14 }], {
    dots: 1,
    mood: FLAT,
    camera: { from: [0, 3.6, 8], look: [0, 0.9, 0], fov: 34 },
  });
  list[`ElementTemple/type${i + 1}.png`] = word([380, 76], name, { lined: true });
}
export default list;
