export * from './cache'
export * from './clear'
export * from './deviceStore'
