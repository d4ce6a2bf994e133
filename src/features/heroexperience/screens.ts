/*
 * Registers the offer windows; HeroBuyWindow goes by the shorter key HeroBuy.
 */
import { contribute } from '#ui/contribute';
import { FreeSkinWindow, HeroBuyWindow, PowerAngelWindow } from './offerWindows';

contribute({ views: { PowerAngelWindow, FreeSkinWindow, HeroBuy: HeroBuyWindow } });
