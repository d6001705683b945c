import { globValue } from '@/core/globValue'
import { navigator } from '@/core/hosts'
import { isCurrentTicket, screenTicket } from '@/core/screenTicket'
import type { Dict, FieldMeta, ScreenConfig } from '@/core/types'
import { asList } from '@/core/values'

/**
 * The form that a run belongs to. A script that waits can outlive its screen: from then on it works with the values that
 * wait for the user to come back, or with its own last ones, and never with those of the next screen.
 */
export class ScriptForm {
  readonly config: ScreenConfig
  private readonly ticket?: number
  private data: unknown
  private expression?: Dict

  constructor(config: ScreenConfig) {
    this.config = config
    if (this.isShownIn(globValue)) this.ticket = screenTicket()
  }

  /** Copies of a configuration share its fields. */
  private isShownIn({ mainConfig }: Dict) {
    return mainConfig === this.config || (!!this.config.attrLink && mainConfig?.attrLink === this.config.attrLink)
  }

  get isOnScreen() {
    return (this.ticket !== undefined && isCurrentTicket(this.ticket)) || this.isShownIn(globValue)
  }

  /** The shared values as they were or are while this form is shown. Ask each time: publishing replaces records. */
  get values(): Dict {
    if (this.isOnScreen) {
      this.data = globValue.data
      this.expression = globValue.expression
      return globValue
    }
    if (this.waiting) return this.waiting
    this.left ??= { mainConfig: this.config, data: this.data, expression: this.expression }
    return this.left
  }
  private left?: Dict

  /** The values of this form where it lies below others. */
  private get waiting(): Dict | undefined {
    let steps = 1
    let below = navigator.screenBelow(steps)
    while (below && !this.isShownIn(below)) below = navigator.screenBelow(++steps)
    return below
  }

  /** The user has left it for good. */
  get isLeft() {
    return !this.isOnScreen && !this.waiting
  }

  get state(): Dict {
    const { values } = this
    values.expression ??= {}
    return values.expression
  }

  /** The field with this path; letter case and row numbers do not matter. */
  field(path: string): FieldMeta | undefined {
    this.fields ??= byPath(this.config.attrLink)
    return this.fields.get(plainPath(path))
  }
  private fields?: Map<string, FieldMeta>

  lookupField(path: string): FieldMeta | undefined {
    return this.lookupFields.get(plainPath(path))
  }

  get hasLookups() {
    return this.lookupFields.size > 0
  }

  private get lookupFields() {
    this.ofLookups ??= byPath(this.config.comboFields)
    return this.ofLookups
  }
  private ofLookups?: Map<string, FieldMeta>
}

const plainPath = (path: unknown) =>
  String(path ?? '')
    .toLowerCase()
    .replace(/\[[^\]]*\]/g, '')

const byPath = (fields: unknown) =>
  new Map(asList<FieldMeta>(fields as FieldMeta[]).map((field) => [plainPath(field?.paramrealpath), field]))
