import { linkedSignal, Resource, Signal } from '@angular/core';

/**
 * Returns the value that a resource loaded last, even if a reload fails. `owner` is the user whose
 * data it is, so that the next user never sees it.
 */
export function lastLoaded<Value>(
  resource: Resource<Value>,
  owner: () => string | undefined = () => undefined,
): Signal<Value | undefined> {
  return linkedSignal<{ value?: Value; owner?: string }, Value | undefined>({
    source: () => ({ value: resource.hasValue() ? resource.value() : undefined, owner: owner() }),
    computation: ({ value, owner }, last) =>
      value ?? (last?.source.owner === owner ? last?.value : undefined),
  });
}
