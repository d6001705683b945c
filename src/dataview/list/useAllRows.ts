import { useEffect } from 'react'
import type { ListPaging } from './host'

/** More would neither be read nor drawn without a stutter. */
const mostDrawn = 1000

/** For lists where nobody scrolls to the next page: it is asked for as soon as one has come. */
export const useAllRows = (paging: ListPaging | undefined, count: number, most = mostDrawn) => {
  const asks = !!paging && !paging.isLoadingNext && !paging.endsEarly && count < most
  useEffect(() => {
    if (asks) paging.next()
  }, [asks, count, paging?.topic])
}
