import { useEffect, useState } from 'react'
import { StyleSheet, useWindowDimensions, View } from 'react-native'
import { endTyping } from '@/controls/field'
import { ACTION_TYPE_ID } from '@/core/actionTypes'
import { appDialog, askFirst, CustomAlert } from '@/core/dialogs'
import { globValue } from '@/core/globValue'
import { translate } from '@/core/language'
import { useRoutesAbove } from '@/core/navigationRef'
import { whenOpened } from '@/core/opening'
import { isCurrentTicket, screenTicket } from '@/core/screenTicket'
import { loginUserInfo } from '@/core/sessionUser'
import { clearLocalStorage } from '@/core/storage'
import type { Dict, ScreenLoad } from '@/core/types'
import { afterWord, CloseButton, ErrorState, Layer, pageWidth, palette, radius, Spinner, Txt, touch } from '@/core/ui'
import { isUnsafeKey, ownMember } from '@/core/values'
import { getFunctionMetaDataId, noSuchMetadata, onSessionEnd } from '@/session'
import { holdsWork } from '../keptForm'
import { runProcess } from '../load'
import { closeLayer, layersOf } from '../rows/layers'
import { drawForm, type FormSession, formOf } from '../session'
import { FormScreen } from './FormScreen'

interface Popup {
  key: number
  id: string
  /** "abc@code|row.customerid@id": literals, and columns of the row that was pressed last. */
  param: string
  /** "0": only the server or a script closes it. */
  isClose: unknown
  /** Once it is loaded. */
  load?: ScreenLoad
  form?: FormSession
  /** How many pages lay below it when it opened. */
  depth?: number
  /** How far the screen below was scrolled. */
  below: { ticket: number; scrolled?: number }
}

const state = appDialog<Popup>(({ below }) => {
  if (isCurrentTicket(below.ticket)) globValue.listScrollPositionHome = below.scrolled
})
/** How long a screen that is about to open is given. */
const turn = 500
let stopWaiting = () => {}
let opened = 0

const show = (id: string, param = '', isClose: unknown = '') => {
  if (state.current()) return
  stopWaiting()
  let isWanted = true
  const timer = setTimeout(async () => {
    // It would cover a question that the user has not answered yet.
    await CustomAlert.seen()
    if (!isWanted) return
    stopWaiting = afterWord(() => {
      stopWaiting = whenOpened(() => {
        const below = { ticket: screenTicket(), scrolled: globValue.listScrollPositionHome }
        // It begins at its own top.
        globValue.listScrollPositionHome = 0
        state.open({ key: ++opened, id, param, isClose, below })
      })
    })
  }, turn)
  stopWaiting = () => {
    isWanted = false
    clearTimeout(timer)
  }
}

const close = () => {
  stopWaiting()
  if (!state.current()) return
  clearLocalStorage('timerRemaininValue')
  state.close()
}
// Rows that are being typed wait for their user.
onSessionEnd(close)

const hide = () => {
  const { form } = state.current() ?? {}
  // Its rows are edited on pages of their own.
  while (form && layersOf(form).length) closeLayer(form)
  // The screens below still know it.
  if (form) form.isGivenUp = true
  close()
}

/** What the server orders: a process by its id or its code. */
export const openPopup = async ({ processId, processParam, isClose }: Dict) => {
  const isId = !Number.isNaN(Number(processId))
  const session = loginUserInfo?.sessionid
  const id = isId ? String(processId) : await getFunctionMetaDataId(String(processId)).catch(() => noSuchMetadata)
  // It is for nobody else, who may have signed in meanwhile.
  const isMeant = loginUserInfo?.sessionid === session
  if (isMeant && id && id !== noSuchMetadata) show(id, processParam, isClose)
}

export const popupParameters = (param: string): Dict => {
  const row = globValue.selectDataViewItemValue ?? {}
  const pairs = String(param ?? '')
    .toLowerCase()
    .split('|')
    .flatMap((pair): [string, unknown][] => {
      const [source, target] = pair.split('@')
      if (!source || !target || isUnsafeKey(target)) return []
      if (!source.includes('.')) return [[target, source]]
      const value = ownMember(row, source.split('.')[1]) ?? undefined
      return value === undefined ? [] : [[target, String(value)]]
    })
  return Object.fromEntries(pairs)
}

/** Loads what the server has ordered, with the values that it has named. */
export const loadPopup = ({ id, param }: Pick<Popup, 'id' | 'param'>) => {
  const getDataParameters = popupParameters(param)
  const { PROCESS: actionmetatypeid } = ACTION_TYPE_ID
  const process = { actionmetadataid: id, metadataid: id, actionmetatypeid, getDataParameters }
  return runProcess(process, getDataParameters, 'login')
}

type Load = ScreenLoad | 'failed' | undefined

/** The form stays loaded as long as its window is open, whatever lies over that. */
const useLoad = (popup: Popup): [Load, read: () => Promise<void>] => {
  const [load, setLoad] = useState<Load>(popup.load)
  const read = async () => {
    setLoad(undefined)
    const loaded = await loadPopup(popup).catch(() => undefined)
    popup.load = loaded
    popup.form = loaded && formOf(loaded.config)
    // By the answer to its save the server may have opened another one.
    if (popup.form) popup.form.values.whenLeft = () => (state.current() === popup ? hide() : undefined)
    setLoad(loaded ?? 'failed')
  }
  useEffect(() => {
    // Android can make the app's root anew: the form is as it was.
    if (!popup.load) void read()
  }, [popup.id])
  return [load, read]
}

const Body = ({ load, onRetry }: { load: Load; onRetry: () => void }) => {
  if (load === 'failed') return <ErrorState onRetry={onRetry} />
  if (!load) return <Spinner style={styles.wait} />
  return (
    <>
      <Txt kind="heading" role="heading" style={styles.title}>
        {load.config.title}
      </Txt>
      <FormScreen config={load.config} value={load.data} expression={load.expression} />
    </>
  )
}

const Window = ({ popup }: { popup: Popup }) => {
  const { width, height } = useWindowDimensions()
  const [load, read] = useLoad(popup)
  // Rows are edited and codes read on pages of their own: meanwhile the form waits, and is open all the same.
  const isCovered = useRoutesAbove(true, popup)
  const covered = isCovered && typeof load === 'object' ? load.config : undefined
  useEffect(() => (covered ? drawForm(formOf(covered)) : undefined), [covered])
  if (isCovered) return null
  const canClose = String(popup.isClose) !== '0'
  const leave = () => {
    endTyping()
    const { form } = popup
    askFirst(form && holdsWork(form) ? 'leaveUnsaved' : undefined, hide)
  }
  return (
    <Layer label={translate('popupForm')} shade="rgba(16, 16, 16, 0.5)" onClose={canClose ? leave : undefined}>
      <View style={[styles.card, { width: Math.min(pageWidth, width - 32), height: height * 0.9 }]}>
        <View style={styles.head}>{canClose ? <CloseButton onPress={leave} /> : null}</View>
        <Body load={load} onRetry={read} />
      </View>
    </Layer>
  )
}

const Host = () => {
  const popup = state.useContent()
  return popup ? <Window key={popup.key} popup={popup} /> : null
}

/** The form that the server opens over whatever is on the screen. What lies below it is not touched. */
export const GlobPopupModal = Object.assign(Host, { show, hide, isShow: () => !!state.current() })

const styles = StyleSheet.create({
  card: { borderRadius: radius.l, backgroundColor: palette.card, overflow: 'hidden' },
  head: { minHeight: touch, alignItems: 'flex-end' },
  title: { marginTop: -touch, minHeight: touch, marginHorizontal: touch, textAlign: 'center', paddingTop: 10 },
  wait: { flex: 1 },
})
