import { createAction, on, type ReducerTypes } from '@ngrx/store';

/** The payload of an action that tells one value: `createAction('SET_BASKET', carries<Basket>())`. */
export const carries =
  <Payload>() =>
  (payload?: Payload | null): { payload: Payload | undefined } => ({
    payload: payload ?? undefined,
  });

/** Most actions only put their payload into one field: `setMenu = sets('SET_MENU', 'selectedMenu')`. */
export const setsIn =
  <State extends object>() =>
  <Type extends string, Field extends keyof State>(type: Type, field: Field) =>
    Object.assign(createAction(type, carries<State[Field]>()), { field });

/** What a reducer does with all such actions in this list. */
export function fieldsSetBy<State extends object>(
  actions: object,
): ReducerTypes<State, Setter[]>[] {
  return Object.values(actions)
    .filter((action): action is Setter => 'field' in action)
    .map((setter) => on(setter, (state, { payload }) => ({ ...state, [setter.field]: payload })));
}

type Setter = ReturnType<ReturnType<typeof setsIn<Record<string, unknown>>>>;
