/** The protocol's records and calls. */
import '#protocol/NetProxy';
