import { createAction, on, type ReducerTypes } from '@ngrx/store';

/** Defines the payload of an action: `createAction('SET_BASKET', withPayload<Basket>())`. */
export const withPayload =
  <Payload>() =>
  (payload?: Payload | null): { payload: Payload | undefined } => ({
    payload: payload ?? undefined,
  });

/**
 * Creates actions that set one field:
 *
 *     const createSetter = createSetterFor<AppState>();
 *     const setMenu = createSetter('SET_MENU', 'selectedMenu');
 */
export const createSetterFor =
  <State extends object>() =>
  <Type extends string, Field extends keyof State>(type: Type, field: Field) =>
    Object.assign(createAction(type, withPayload<State[Field]>()), { field });

/** Returns the reducer cases for all setters in this list. */
export function setterReducers<State extends object>(
  actions: object,
): ReducerTypes<State, Setter[]>[] {
  return Object.values(actions)
    .filter((action): action is Setter => 'field' in action)
    .map((setter) => on(setter, (state, { payload }) => ({ ...state, [setter.field]: payload })));
}

type Setter = ReturnType<ReturnType<typeof createSetterFor<Record<string, unknown>>>>;
