/*
 * Registers the controller of the naming screen under the key CreateRole.
 */
import { contribute } from '#ui/contribute';
import { CreateRoleController } from './CreateRoleController';

contribute({ controllers: { CreateRole: CreateRoleController } });
