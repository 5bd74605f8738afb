/** The payload of an action that tells one value: `createAction('SET_BASKET', carries<Basket>())`. */
export const carries =
  <Payload>() =>
  (payload?: Payload | null): { payload: Payload | undefined } => ({
    payload: payload ?? undefined,
  });

/** Most actions only put their payload into one field of their slice. */
export const fieldsOf =
  <State extends object>() =>
  <Field extends keyof State>(field: Field) =>
  (state: State, { payload }: { payload: State[Field] }): State => ({ ...state, [field]: payload });
