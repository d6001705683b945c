'use dom'

import type { DOMProps } from 'expo/dom'
import { type ComponentProps, type CSSProperties, type ReactNode, useEffect, useRef, useState } from 'react'
import { headingLevels } from '@/core/values/html'
import { cleanHtml, sheetsOf, writtenHtml } from './cleanHtml'
import { type EditorAction, editorActions } from './editorActions'

interface Props {
  /** The text as it is when the editor opens, or as others have put it there since; `times` counts them. */
  html: string
  times: number
  /** Where pictures lie that the text only names. */
  pictures: string
  label: string
  placeholder: string
  /** What the buttons are called, by their names. */
  words: Record<string, string>
  accent: string
  font: string
  onChange: (html: string) => Promise<void>
  /** The text as it is by now. */
  latest: () => Promise<string>
  onFocus: () => Promise<void>
  onBlur: () => Promise<void>
  dom?: DOMProps
}

const look = `
/* Whatever place a text's styles give a part of it, it stays within the box. */
.editor { contain: paint; flex: 1; min-height: 0; overflow: auto; padding: 12px 16px; outline: none; line-height: 1.5; color: #1F2933; overflow-wrap: anywhere }
.editor:empty::before, .editor[data-empty]::before { content: attr(data-placeholder); color: #616E7C; position: absolute; pointer-events: none }
.editor p { margin: 0 0 8px } .editor img { max-width: 100%; height: auto } .editor blockquote { margin: 8px 0; padding-left: 12px; border-left: 3px solid #C0CAD4 }
.editor pre { background: #F3F5F8; padding: 8px; border-radius: 6px; white-space: pre-wrap } .editor ul, .editor ol { padding-left: 24px }
.tools { display: flex; flex-wrap: wrap; padding: 2px 8px; background: #fff }
.tools button { all: unset; box-sizing: border-box; min-width: 44px; height: 44px; text-align: center; border-radius: 8px; cursor: pointer; color: #52606D; font-size: 15px; font-weight: 600 }
.tools button:focus-visible { box-shadow: inset 0 0 0 2px var(--accent) }
.tools svg { display: block; margin: auto; fill: none; stroke: currentColor; stroke-width: 1.8; stroke-linecap: round; stroke-linejoin: round }
.tools i { display: inline-block; vertical-align: middle; width: 24px; height: 24px; border-radius: 12px; border: 1px solid #C0CAD4 }
.tools button[aria-pressed=true] { color: var(--accent); background: #E9EDF2 }
`

const isOn = ({ command, value }: EditorAction) => {
  try {
    if (command !== 'formatBlock') return document.queryCommandState(command)
    return document.queryCommandValue(command).toLowerCase() === value
  } catch {
    return false
  }
}

/** A formatted text to write in: a page of its own on phones, a part of the app's page in a browser. */
const EditorPage = (props: Props) => {
  const { html, times, pictures, label, placeholder, words, accent, font, onChange, latest, onFocus, onBlur } = props
  const box = useRef<HTMLDivElement>(null)
  const sheets = useRef('')
  const [pressed, setPressed] = useState<string[]>([])
  const [colouring, setColouring] = useState<EditorAction>()

  const isBlank = () => !box.current!.textContent?.trim() && !box.current!.querySelector('img, hr, li, table, iframe')

  /** What the page says of the text. The record gets none of it. */
  const mark = () => {
    box.current!.toggleAttribute('data-empty', isBlank())
    const headings = [...box.current!.querySelectorAll('h1, h2, h3, h4, h5, h6')]
    const levels = headingLevels(headings.map(({ nodeName }) => nodeName))
    for (const [index, heading] of headings.entries()) heading.setAttribute('aria-level', String(levels[index]))
  }

  const report = () => {
    mark()
    void onChange(isBlank() ? '' : sheets.current + writtenHtml(box.current!.innerHTML, pictures))
  }

  const follow = () => {
    if (!box.current?.contains(document.getSelection()?.anchorNode ?? null)) return
    setPressed(
      editorActions.filter((action) => !action.once && !action.colours && isOn(action)).map(({ name }) => name),
    )
  }

  // Written once each time: what is typed afterwards belongs to the page. A user who is in it already goes on at its end.
  const show = (text: string) => {
    sheets.current = sheetsOf(text)
    box.current!.innerHTML = cleanHtml(text)
    mark()
    if (document.activeElement !== box.current) return
    document.getSelection()?.selectAllChildren(box.current!)
    document.getSelection()?.collapseToEnd()
  }
  useEffect(() => {
    show(html)
    // A phone that needs the room takes the page away while the app rests, and opens it anew as it was at first.
    void latest().then((text) => {
      if (text !== html && box.current) show(text)
    })
  }, [html, times])
  useEffect(() => {
    document.execCommand('defaultParagraphSeparator', false, 'p')
    document.addEventListener('selectionchange', follow)
    return () => document.removeEventListener('selectionchange', follow)
  }, [])

  const run = ({ name, command, value, colours }: EditorAction, chosen = value) => {
    box.current!.focus()
    document.execCommand('styleWithCSS', false, String(!!colours))
    // A heading that is pressed again becomes a paragraph.
    const isBlockOff = command === 'formatBlock' && pressed.includes(name)
    document.execCommand(command, false, isBlockOff ? 'p' : chosen)
    setColouring(undefined)
    follow()
    report()
  }

  const tool = (name: string, content: ReactNode, onClick: () => void, more?: ComponentProps<'button'>) => (
    <button
      key={name}
      type="button"
      aria-label={words[name]}
      title={words[name]}
      // The chosen text stays chosen.
      onMouseDown={(event) => event.preventDefault()}
      onClick={onClick}
      {...more}
    >
      {content}
    </button>
  )

  const bar = (place: EditorAction['place']) => (
    <div role="toolbar" aria-label={label} className="tools">
      {editorActions
        .filter((action) => action.place === place)
        .map((action) => {
          const { name, sign, look, lines, once, colours } = action
          const drawn = lines ? (
            <svg width="20" height="20" aria-hidden>
              <path d={lines} />
            </svg>
          ) : (
            sign
          )
          if (colours) {
            const isOpen = colouring === action
            const open = () => setColouring(isOpen ? undefined : action)
            return tool(name, drawn, open, { style: look, 'aria-expanded': isOpen })
          }
          return tool(name, drawn, () => run(action), {
            style: look,
            'aria-pressed': once ? undefined : pressed.includes(name),
          })
        })}
    </div>
  )

  return (
    <div
      style={
        {
          position: 'absolute',
          inset: 0,
          display: 'flex',
          flexDirection: 'column',
          background: '#fff',
          font: `16px ${font}, sans-serif`,
          '--accent': accent,
        } as CSSProperties
      }
    >
      <style>{look}</style>
      {bar('above')}
      {/* biome-ignore lint/a11y/useSemanticElements: a text area holds no markup */}
      <div
        ref={box}
        className="editor"
        role="textbox"
        tabIndex={0}
        aria-multiline
        aria-label={label}
        data-placeholder={placeholder}
        contentEditable
        suppressContentEditableWarning
        style={{ borderTop: '1px solid #E3E3E3', borderBottom: '1px solid #E3E3E3' }}
        onFocus={() => void onFocus()}
        onBlur={() => void onBlur()}
        onInput={report}
        onPaste={(event) => {
          event.preventDefault()
          document.execCommand('insertText', false, event.clipboardData.getData('text/plain'))
        }}
        onDrop={(event) => event.preventDefault()}
      />
      {colouring ? (
        <div role="toolbar" aria-label={words[colouring.name]} className="tools">
          {Object.entries(colouring.colours!).map(([name, tone]) =>
            tool(name, <i style={{ background: tone }} />, () => run(colouring, tone)),
          )}
        </div>
      ) : null}
      {bar('below')}
    </div>
  )
}
export default EditorPage
