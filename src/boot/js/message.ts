/** The protocol's records and calls. */
import '#protocol/all';
