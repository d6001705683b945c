/** Cards side by side: menus, products, groups and people. */
export const cardGrids = () => ({})
