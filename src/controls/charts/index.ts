export { EChart, prepareCharts } from './EChart'
