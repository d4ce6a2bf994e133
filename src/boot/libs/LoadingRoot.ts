/*
 * Constructs the loader for its effects; the instance isn't kept here.
 */
import { LoadingRoot } from '#loader/LoadingRoot';

new LoadingRoot();
