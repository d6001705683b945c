/**
 * Describes the editor's toolbar buttons as data: EditorPage draws a button for each entry and
 * passes its command and value to document.execCommand. The name ties things together, as it is
 * the button's key, the mark for being pressed and the key of its translated label. An entry with
 * colours runs nothing at first; it opens a second toolbar, and the chosen tone then takes the
 * place of value.
 */
export interface EditorAction {
  name: string
  place: 'above' | 'below'
  /** What the browser calls it, and what it is to make of the chosen text. */
  command: string
  /**
   * For formatBlock this is also compared with the browser's answer in lower case, so it has to be
   * a tag name in lower case.
   */
  value?: string
  /** Letters with a look, or a drawing of lines on 20 by 20 points. */
  sign?: string
  look?: object
  lines?: string
  /** Does something and is over: it is never on. */
  once?: boolean
  /** Opens a choice of colours; these are their tones. */
  colours?: Record<string, string>
}

/**
 * Makes a button that turns the paragraph into the given tag. With h1, the first press sends h1;
 * once the browser reports h1 the button counts as pressed, and the next press sends p.
 */
const block = (name: string, value: string, sign: Partial<EditorAction>): EditorAction => ({
  name,
  command: 'formatBlock',
  value,
  place: 'below',
  ...sign,
})

/**
 * The order here is the order of the buttons within each toolbar. Names must not repeat. A new
 * text colour also needs a name that marker has, or black, since editorWords gathers the colour
 * names from there and a tone without one gets no label.
 */
export const editorActions: EditorAction[] = [
  { name: 'bold', command: 'bold', sign: 'B', place: 'above', look: { fontWeight: 800 } },
  { name: 'italic', command: 'italic', sign: 'I', place: 'above', look: { fontStyle: 'italic', fontFamily: 'serif' } },
  { name: 'underline', command: 'underline', sign: 'U', place: 'above', look: { textDecoration: 'underline' } },
  {
    name: 'bullets',
    command: 'insertUnorderedList',
    place: 'above',
    lines: 'M3 5h.01M3 10h.01M3 15h.01M7 5h10M7 10h10M7 15h10',
  },
  { name: 'undo', command: 'undo', place: 'below', once: true, lines: 'M7 4L3 8l4 4M3 8h9a5 4 0 0 1 0 8H8' },
  { name: 'redo', command: 'redo', place: 'below', once: true, lines: 'M13 4l4 4-4 4M17 8H8a5 4 0 0 0 0 8h4' },
  { name: 'strike', command: 'strikeThrough', sign: 'S', place: 'below', look: { textDecoration: 'line-through' } },
  {
    name: 'numbers',
    command: 'insertOrderedList',
    place: 'below',
    lines: 'M2 4l1.5-1v5M2 12.5c0-1.5 2.5-1.5 2.5 0L2 16h2.5M8 5h9M8 10h9M8 15h9',
  },
  block('quote', 'blockquote', { lines: 'M4 12V8c0-2 1-3 3-3M4 9h4v4H4zM11 12V8c0-2 1-3 3-3M11 9h4v4h-4z' }),
  { name: 'alignLeft', command: 'justifyLeft', place: 'below', lines: 'M3 4h14M3 8h8M3 12h14M3 16h8' },
  { name: 'alignCentre', command: 'justifyCenter', place: 'below', lines: 'M3 4h14M6 8h8M3 12h14M6 16h8' },
  { name: 'alignRight', command: 'justifyRight', place: 'below', lines: 'M3 4h14M9 8h8M3 12h14M9 16h8' },
  block('code', 'pre', { lines: 'M7 5l-5 5 5 5M13 5l5 5-5 5' }),
  { name: 'line', command: 'insertHorizontalRule', place: 'below', once: true, lines: 'M2 10h16' },
  {
    name: 'textColour',
    command: 'foreColor',
    sign: 'A',
    place: 'below',
    look: { color: '#C62828' },
    colours: { black: '#1F2933', red: '#C62828', yellow: '#B25E09', green: '#1B7F4D', blue: '#2563B8' },
  },
  {
    name: 'marker',
    command: 'hiliteColor',
    sign: 'A',
    place: 'below',
    look: { background: 'linear-gradient(#FFF176, #FFF176) center / 20px 22px no-repeat' },
    colours: { white: '#FFFFFF', red: '#FBD0D0', yellow: '#FFF176', green: '#C7EFD3', blue: '#CFE3FC' },
  },
  block('heading1', 'h1', { sign: 'H1' }),
  block('heading4', 'h4', { sign: 'H4' }),
]

/** All that the toolbars say, as keys of the dictionary. */
export const editorWords = [
  ...editorActions.map(({ name }) => name),
  ...Object.keys({ ...editorActions.find(({ name }) => name === 'marker')!.colours, black: '' }),
]
