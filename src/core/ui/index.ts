export { AboveKeyboard } from './AboveKeyboard'
export { Button } from './Button'
export { Eye } from './Eye'
export { FollowedScroll, useScrolled } from './FollowedScroll'
export { Form } from './Form'
export { aimedBy, fingerDown, movedBy } from './finger'
export { loadFonts } from './fonts'
export { Gradient } from './Gradient'
export { Guard } from './Guard'
export { Box, Ground, InBox, OnItsOwn, useInk } from './ground'
export { Header } from './Header'
export { Html } from './Html'
export { Icon } from './Icon'
export { boxSign, InputBox, withoutCorrections } from './InputBox'
export { inPieces } from './inPieces'
export { KeptScroll } from './KeptScroll'
export { useKeyboardRoom } from './keyboardRoom'
export { Layer } from './Layer'
export { lazyPart } from './lazyPart'
export * from './look'
export { isInSheet, OpenerContext } from './opener'
export { areCounted, PageDots } from './PageDots'
export { Press, PressAround, pressedBySpace } from './Press'
export { usePageTitle } from './pageTitle'
export { pictures } from './pictures'
export { Refresh } from './Refresh'
export { CloseButton, Sheet, WorkSheet } from './Sheet'
export { Spinner, useLate } from './Spinner'
export { sharedStyle } from './sharedStyle'
export { isSideways, sidewaysIsOurs, useTurning } from './sideways'
export { soon } from './soon'
export { EmptyState, ErrorState, FailureBar, LoadingState } from './states'
export { TextField } from './TextField'
export { Txt } from './Txt'
export {
  afterDraft,
  afterWord,
  endTyping,
  hasKeyboard,
  isInTextBox,
  isTyping,
  noteKey,
  startTyping,
  type Tried,
  tryTyped,
  useAfterDraft,
  useTyping,
  withTypingEnded,
  wordEnded,
} from './typing'
export { useFailed } from './useFailed'
export { useInSight } from './useInSight'
export { keptValue, useKept } from './useKept'
export { pullIsOurs, usePull } from './usePull'
export { useReturn } from './useReturn'
export { useRoom, useSides } from './useRoom'
export { windowContext } from './windowContext'
