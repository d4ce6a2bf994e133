import { contribute } from '#ui/contribute';
import { BaseController } from '#ui/controllers/BaseController';
import { TestController } from './TestController';

// Players only load these declarations; the tools themselves are loaded when one opens.
contribute({ controllers: { Test: TestController }, screens: { Test: () => import('./panel/screens') } });
contribute({ controllers: { FightTest: TestController }, screens: { FightTest: () => import('./bench/screens') } });
contribute({ controllers: { Editor: BaseController }, screens: { Editor: () => import('./editor/screens') } });
contribute({ controllers: { Npc: BaseController }, screens: { Npc: () => import('./npc/screens') } });
