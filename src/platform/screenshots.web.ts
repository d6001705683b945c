/** A browser lets nobody forbid them. */
export const blockScreenshots = async (_blocked: boolean): Promise<void> => {}
