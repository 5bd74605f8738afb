/*
 * Describes request text that may be missing or null.
 */
import { Type } from 'typebox';

export const MaybeText = Type.Optional(Type.Union([Type.String(), Type.Null()]));
