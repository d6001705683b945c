export { EChart } from './EChart'
