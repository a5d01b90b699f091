export interface Point {
  x: number
  y: number
}

/** The surface on which is signed, in its own units. */
export const surface = { width: 225, height: 400 }

const isInside = ({ x, y }: Point) => x >= 0 && x <= surface.width && y >= 0 && y <= surface.height

/** Turns where the finger is into strokes, one for each frame of the screen. */
export class Pen {
  #isDown = false
  /** The present stroke has left something. */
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

  /** What is to be drawn now; a stroke that ends where it began is a dot. */
  next(): { from: Point; to: Point } | null {
    const [from, to] = [this.#last, this.#current]
    // Who leaves the surface has ended the stroke, and begins a new one by touching it again.
    this.#isDown &&= isInside(from) && isInside(to)
    const isResting = from.x === to.x && from.y === to.y
    // Within a stroke dots would only make it rough.
    const isDrawn = this.#isDrawn
    this.#isDrawn = this.#isDown
    if (!this.#isDown || (isResting && isDrawn)) return null
    this.#last = to
    return { from, to }
  }
}
