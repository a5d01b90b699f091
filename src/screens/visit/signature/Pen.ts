export interface Point {
  x: number
  y: number
}

/** The size of the signing surface, in its own units. */
export const surface = { width: 225, height: 400 }

const isInside = ({ x, y }: Point) => x >= 0 && x <= surface.width && y >= 0 && y <= surface.height

/** Turns the positions of the finger into strokes, one for each frame of the screen. */
export class Pen {
  #isDown = false
  /** Whether the current stroke has drawn anything. */
  #isDrawn = false
  #last: Point = { x: 0, y: 0 }
  #current: Point = { x: 0, y: 0 }

  press(at: Point) {
    this.#last = this.#current = at
    this.#isDown = true
    this.#isDrawn = false
  }

  move(to: Point) {
    this.#current = to
  }

  lift() {
    this.#isDown = false
  }

  /** The line to draw now. If it ends where it began, it is a dot. */
  next(): { from: Point; to: Point } | null {
    const [from, to] = [this.#last, this.#current]
    // Leaving the surface ends the stroke. Touching it again begins a new one.
    this.#isDown &&= isInside(from) && isInside(to)
    const isResting = from.x === to.x && from.y === to.y
    // Dots within a stroke would only make it rough.
    const isDrawn = this.#isDrawn
    this.#isDrawn = this.#isDown
    if (!this.#isDown || (isResting && isDrawn)) return null
    this.#last = to
    return { from, to }
  }
}
