import { type Static, Type } from 'typebox';
import { handoffModes } from '../restaurants/restaurant.ts';

/** What a guest may still change when they tell the kitchen to start. */
export const Firing = Type.Object({
  handoffmode: Type.Optional(Type.Enum([...handoffModes])),
  customfieldvalues: Type.Optional(
    Type.Array(Type.Object({ id: Type.Integer(), value: Type.String() })),
  ),
});
export type Firing = Static<typeof Firing>;
