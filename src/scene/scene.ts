import { contribute } from '#ui/contribute';
import { host3d } from '#ui/host3d';
import { MapController } from './map/MapController';
import { Pool3D } from './Pool3D';
import { UI3DEffect } from './UI3DEffect';

host3d.create = (owner) => new UI3DEffect(owner);
Pool3D.init();
contribute({ controllers: { Map: MapController } });
