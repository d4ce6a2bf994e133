import { contribute } from '#ui/contribute';
import { HeroBuyWindow, PowerAngelWindow } from './offerWindows';

contribute({ views: { PowerAngelWindow, HeroBuy: HeroBuyWindow } });
