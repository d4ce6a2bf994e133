import { host3d } from '#ui/host3d';
import { Pool3D } from './Pool3D';
import { UI3DEffect } from './UI3DEffect';

host3d.create = (owner) => new UI3DEffect(owner);
Pool3D.init();
