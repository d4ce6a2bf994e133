import { contribute } from '#ui/contribute';
import { host3d } from '#ui/hooks/host3d';
import { UI3DEffect } from './effects/UI3DEffect';
import { MapController } from './map/MapController';
import { Pool3D } from './models/Pool3D';

host3d.create = (owner) => new UI3DEffect(owner);
Pool3D.init();
contribute({ controllers: { Map: MapController } });
