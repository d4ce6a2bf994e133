import { ByteBuffer } from '#net/ByteBuffer';
import { EngineDispatcher, EngineEventName } from '#net/EngineDispatcher';
import { Identity, Identity12 } from '#net/Identity';
import { MessageFactory } from '#net/MessageFactory';
import { ErrCode_Default, ErrCode_IOError, ErrCode_None, ErrCode_Timeout, Network } from '#net/Network';
import { Point, Point3 } from '#net/Point';
import { Pool } from '#net/Pool';
import { SerializeMessage, UnpackJson } from '#net/SerializeMessage';
import { JSONB } from './JSONB';
import { JSONBBuilder } from './JSONBBuilder';
import { JSONBParser } from './JSONBParser';

/** What the page's global `network` offers. */
export const network = {
  ByteBuffer,
  EngineDispatcher,
  EngineEventName,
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
