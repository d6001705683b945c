import { Component, type ReactNode } from 'react'

interface Props {
  children: ReactNode
  /** What is drawn. Another one gets its own chance. */
  subject?: unknown
  /** Stands in their place until `again` is called. Without it they are drawn anew at once, from their first state. */
  instead?: (again: () => void) => ReactNode
}

/** What cannot be drawn, as a server describes it, takes no more of the app away than what is inside. */
export class Guard extends Component<Props, { failed: boolean }> {
  static getDerivedStateFromError = () => ({ failed: true })
  state = { failed: false }

  again = () => this.setState({ failed: false })

  componentDidUpdate({ subject }: Props) {
    if (this.state.failed && (!this.props.instead || subject !== this.props.subject)) this.again()
  }

  render() {
    if (!this.state.failed) return this.props.children
    return this.props.instead?.(this.again) ?? null
  }
}
