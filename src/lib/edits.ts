type Fields = Record<string, unknown>;

/** Whether two plain values are equal in content. */
export const same = (a: unknown, b: unknown) => JSON.stringify(a) === JSON.stringify(b);
const isIn = (items: unknown[], item: unknown) => items.some((other) => same(other, item));

/**
 * For a form that saves a whole record, which may have changed elsewhere since it was `loaded`. The returned function
 * takes from the form only what the member has changed in it, and the newest value of everything else. A list that has
 * changed in both is merged item by item. Fields that belong `together`, such as a date and its time, count as one.
 */
export function createEdits<T extends object>(loaded: T, together: (keyof T & string)[][] = []) {
  /**
   * What the member has changed, kept from one save to the next: the service may have made a change without a response,
   * and only a value that is sent changes it back.
   */
  const changed = new Set<string>();

  function isChanged(name: string, before: unknown, typed: unknown) {
    if (!same(before, typed)) changed.add(name);
    return changed.has(name);
  }

  function mergeItems(name: string, before: unknown[], typed: unknown[], newest: unknown[]) {
    const items = [...newest, ...typed.filter((item) => !isIn(newest, item))].filter((item) => {
      const isEdited = isChanged(`${name} ${JSON.stringify(item)}`, isIn(before, item), isIn(typed, item));
      return isIn(isEdited ? typed : newest, item);
    });
    return same(before, newest) ? typed : items;
  }

  return (typed: T, newest: T) => {
    const [before, form, now] = [loaded, typed, newest] as [Fields, Fields, Fields];
    const single = Object.keys({ ...now, ...form }).filter((key) => !together.flat().some((other) => other === key));
    const merged = { ...now };
    for (const key of single) {
      const [had, has, hasNow] = [before[key], form[key], now[key]];
      if (Array.isArray(had) && Array.isArray(has) && Array.isArray(hasNow))
        merged[key] = mergeItems(key, had, has, hasNow);
      else if (isChanged(key, had, has)) merged[key] = has;
    }
    for (const keys of together) {
      const valuesOf = (fields: Fields) => keys.map((key) => fields[key]);
      if (isChanged(keys.join(), valuesOf(before), valuesOf(form))) for (const key of keys) merged[key] = form[key];
    }
    return merged as T;
  };
}
