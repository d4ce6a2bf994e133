/*
 * Gives five page icons a named sign each, drawn at 46 by 46 and filed under the page's suffix.
 */
import { sign } from '../kinds';
import type { Pictures } from '../Picture';

const PAGES = {
  '': 'gold/present',
  Daily: 'ember/sun',
  Week: 'blue/mailbox',
  Month: 'violet/moon',
  CustomGift: 'green/card-pick',
};

export default Object.fromEntries(
  Object.entries(PAGES).map(([page, name]) => [
    `NewServerExclusive/icon_NewServerExclusive${page}View.png`,
    sign([46, 46], name),
  ]),
) satisfies Pictures;
