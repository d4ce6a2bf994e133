import { ByteBuffer } from './ByteBuffer';
import { Identity, Identity12 } from './Identity';
import { JSONB } from './JSONB';
import { JSONBBuilder } from './JSONBBuilder';
import { JSONBParser } from './JSONBParser';
import { MessageFactory } from './MessageFactory';
import { ErrCode_Default, ErrCode_IOError, ErrCode_None, ErrCode_Timeout, Network } from './Network';
import { Point, Point3 } from './Point';
import { Pool } from './Pool';
import { SerializeMessage, UnpackJson } from './SerializeMessage';

/** What the page's global `network` offers. */
export const network = {
  ByteBuffer,
  Identity,
  Identity12,
  JSONB,
  JSONBBuilder,
  JSONBParser,
  MessageFactory,
  Network,
  Point,
  Point3,
  Pool,
  SerializeMessage,
  UnpackJson,
  ErrCode_None,
  ErrCode_Default,
  ErrCode_Timeout,
  ErrCode_IOError,
};
