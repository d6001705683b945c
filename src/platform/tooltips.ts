/** Buttons without words say their name when a mouse rests on them; fingers do not rest. */
export const showTooltips = (): void => {}
