/*
 * Sets up the model pool, then registers the map's controller.
 */
import { contribute } from '#ui/contribute';
import { MapController } from './map/MapController';
import { Pool3D } from './models/Pool3D';

Pool3D.init();
contribute({ controllers: { Map: MapController } });
