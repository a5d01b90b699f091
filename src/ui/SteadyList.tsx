import { Component, createRef, type ReactNode } from 'react'

interface SteadyListProps {
  className?: string
  children: ReactNode
}

/** Where the rows in sight were before a change. */
type Places = { row: Element; top: number }[]

/**
 * A list whose rows stay where the user is reading them when others appear or disappear. Most browsers do this by
 * themselves, but not Safari.
 */
export class SteadyList extends Component<SteadyListProps> {
  readonly #list = createRef<HTMLUListElement>()

  override getSnapshotBeforeUpdate(): Places {
    const list = this.#list.current!
    if (CSS.supports('overflow-anchor', 'auto') || list.getBoundingClientRect().top > 0) return []
    return Array.from(list.children).flatMap((row) => {
      const { top, bottom } = row.getBoundingClientRect()
      return bottom > 0 && top < innerHeight ? { row, top } : []
    })
  }

  override componentDidUpdate(_props: SteadyListProps, _state: unknown, before: Places) {
    const kept = before.find(({ row }) => row.isConnected)
    if (!kept) return
    window.scrollBy({ top: kept.row.getBoundingClientRect().top - kept.top, behavior: 'instant' })
  }

  override render() {
    return (
      <ul ref={this.#list} className={this.props.className}>
        {this.props.children}
      </ul>
    )
  }
}
