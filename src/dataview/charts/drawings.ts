// All charts that need the drawing library: they come together, when the first of them shows.
export * from './axes'
export * from './rings'
