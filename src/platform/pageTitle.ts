/** Phones show no title but the screen's own. */
export const nameWindow = (_owner: object, _title?: string): void => {}
