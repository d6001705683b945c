import { globValue } from '@/core/globValue'
import { installHosts } from '@/core/hosts'
import { addressed } from './sample'

/** Outside the app a sample leads nowhere, and the files that a record was given are these. */
export const standAlone = () => {
  installHosts({ navigator: { open: () => {}, openMenu: () => {}, back: () => {}, screenBelow: () => undefined } })
  globValue.uploadedfiles = ['news/2', 'goods/box-2'].map((name) => ({ id: name, physicalpath: addressed(name) }))
}
