import { Type } from 'typebox';

/** A text that callers may leave out or send as null. */
export const MaybeText = Type.Optional(Type.Union([Type.String(), Type.Null()]));
