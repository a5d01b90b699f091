import { Component, createRef, type ReactNode } from 'react'

interface SteadyListProps {
  className?: string
  children: ReactNode
}

/** Where the first row in sight was before a change. */
type Place = { row: Element; top: number } | null

/**
 * A list whose rows stay where the user is reading them when others appear above. Most browsers do this by themselves,
 * but not Safari.
 */
export class SteadyList extends Component<SteadyListProps> {
  readonly #list = createRef<HTMLUListElement>()

  override getSnapshotBeforeUpdate(): Place {
    const list = this.#list.current!
    if (CSS.supports('overflow-anchor', 'auto') || list.getBoundingClientRect().top > 0) return null
    const row = Array.from(list.children).find((one) => one.getBoundingClientRect().bottom > 0)
    return row ? { row, top: row.getBoundingClientRect().top } : null
  }

  override componentDidUpdate(_props: SteadyListProps, _state: unknown, before: Place) {
    if (!before?.row.isConnected) return
    window.scrollBy({ top: before.row.getBoundingClientRect().top - before.top, behavior: 'instant' })
  }

  override render() {
    return (
      <ul ref={this.#list} className={this.props.className}>
        {this.props.children}
      </ul>
    )
  }
}
