import { createElement, type Ref, useImperativeHandle, useLayoutEffect, useState } from 'react'
import { Platform } from 'react-native'
import { wait } from './wait'

interface Props {
  ref: Ref<object>
  text?: string
  mostRecentEventCount: number
  selectTextOnFocus?: boolean
  /** What Enter does. */
  submitBehavior?: 'newline' | 'submit' | 'blurAndSubmit'
  testID?: string
  accessibilityLabel?: string
  [event: string]: unknown
}

const isIPhone = Platform.OS === 'ios'
const boxes = new Set<TextBox>()
let focused: TextBox | undefined
/** What the app has not heard of yet, and what it has said since. */
const events: (() => unknown)[] = []
const commands: (() => void)[] = []
const states: (() => void)[] = []
const runAll = (list: (() => unknown)[]) => {
  for (const run of list.splice(0)) run()
}

/** All that came while the app was busy reaches it in one go: nothing is drawn between two keys. */
export const appHears = async () => {
  while (events.length) {
    await wait(0)
    runAll(events)
    await wait(0)
    // Android runs the commands first, whatever was said before them.
    for (const list of isIPhone ? [states, commands] : [commands, states]) runAll(list)
  }
}

/** A text box as the phone has it: what is typed stands there at once, and an answer counts only when no key came after it. */
class TextBox {
  text = ''
  start = 0
  end = 0
  count = 0
  props = {} as Props

  tell = (name: string) => {
    const nativeEvent = { text: this.text, eventCount: this.count }
    events.push(() => (this.props[name] as ((event: object) => void) | undefined)?.({ nativeEvent }))
  }
  isCurrent = (count: number) => (isIPhone ? count === this.count : count >= this.count)
  select = (start: number, end = start) => {
    ;[this.start, this.end] = [start, end].map((at) => Math.min(at, this.text.length))
  }
  /** The caret stays as far from the end as it was. Where a command of the app brings the text, Android moves it in proportion. */
  replace = (text: string, inProportion = false) => {
    if (text === this.text) return
    const was = this.text.length
    const [start, end] = [this.start, this.end].map((at) =>
      inProportion && at < was ? Math.floor((at * text.length) / was) : Math.max(0, text.length - was + at),
    )
    this.text = text
    this.select(start, end)
  }

  focus = () => {
    if (focused === this) return
    focused?.blur()
    focused = this
    if (this.props.selectTextOnFocus) this.select(0, this.text.length)
    this.tell('onFocus')
  }
  blur = () => {
    if (focused === this) focused = undefined
    this.tell('onBlur')
  }
  put = (text: string) => {
    const before = this.text.slice(0, this.start) + text
    this.text = before + this.text.slice(this.end)
    this.select(before.length)
    this.count += 1
    this.tell('onChange')
  }
  enter = () => {
    const { submitBehavior } = this.props
    if (submitBehavior === 'newline') return this.put('\n')
    this.tell('onSubmitEditing')
    if (submitBehavior === 'blurAndSubmit') this.blur()
  }
  erase = () => {
    if (this.start === this.end) this.select(Math.max(0, this.start - 1), this.end)
    this.put('')
  }
}

/** The box with this test id or name. */
export const textBox = (name: string) => {
  const found = [...boxes].find(({ props }) =>
    [props.testID, props.accessibilityLabel, props['aria-label']].includes(name),
  )
  if (!found) throw new Error(`No text box is called "${name}"`)
  return found
}

/**
 * Types into the box that has the focus, of so many keys at a time before the app hears of them. `\r` is the keyboard's Enter,
 * `\b` takes back a sign.
 */
export const typeKeys = async (keys: string, atATime = 1) => {
  for (let at = 0; at < keys.length; at += atATime) {
    for (const key of keys.slice(at, at + atATime)) {
      if (key === '\r') focused?.enter()
      else if (key === '\b') focused?.erase()
      else focused?.put(key)
    }
    await appHears()
  }
}

const NativeTextBox = ({ ref, ...props }: Props) => {
  const { text = '', mostRecentEventCount: count } = props
  const [box] = useState(() => Object.assign(new TextBox(), { text }))
  useLayoutEffect(() => {
    box.props = props as Props
  })
  useLayoutEffect(() => {
    boxes.add(box)
    return () => void boxes.delete(box)
  }, [])
  useLayoutEffect(() => void states.push(() => box.isCurrent(count) && box.replace(text)), [text])
  useImperativeHandle(ref, () => box)
  return createElement('TextInput', { ...props, value: text })
}

/** Stands in for the modules that have the native part of React Native's `TextInput`. */
export const nativePart = {
  __esModule: true,
  default: NativeTextBox,
  Commands: {
    focus: (box: TextBox) => void commands.push(box.focus),
    blur: (box: TextBox) => void commands.push(box.blur),
    setTextAndSelection: (box: TextBox, count: number, text: string | null, start: number, end: number) =>
      void commands.push(() => {
        if (!box.isCurrent(count)) return
        if (text !== null) box.replace(text, !isIPhone)
        if (start >= 0) box.select(start, end)
      }),
  },
}
