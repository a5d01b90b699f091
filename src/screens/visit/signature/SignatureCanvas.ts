import { now } from '../../../common/clock'
import { t } from '../../../common/texts'
import { Pen, surface, type Point } from './Pen'

/** The screen stays upright while the signer holds the phone sideways: the signature's top is at its left edge. */
const { width, height } = surface
const lying = { width: height, height: width }

/** An earlier signature is shown in light grey. */
const darkest = 120
const grey = 200

/** For this long after opening, touches draw nothing: they may be the second tap of a double tap. */
const doubleTap = 350

interface SignatureCanvasOptions {
  /** The existing signature, if any. */
  signatureData: string
}

/** The surface on which somebody signs with a finger. */
export class SignatureCanvas {
  readonly #canvas = makeCanvas(surface)
  readonly #context = this.#canvas.getContext('2d')!
  readonly #pen = new Pen()
  readonly #openedAt = now()
  #isDrawn = false
  #frame = 0

  constructor({ signatureData }: SignatureCanvasOptions) {
    Object.assign(this.#context, {
      strokeStyle: '#000000',
      fillStyle: '#000000',
      lineWidth: 2,
      lineCap: 'round',
    })
    if (signatureData) this.#drawEarlier(signatureData)
    else this.#drawSignHereText()

    const pointer = (act: (at: Point) => void) => (event: PointerEvent) => {
      if (event.isPrimary) act(this.#placeOf(event))
    }
    const listeners = {
      pointerdown: (event: PointerEvent) => {
        if (now() - this.#openedAt > doubleTap) pointer((at) => this.#pen.press(at))(event)
      },
      pointermove: pointer((at) => this.#pen.move(at)),
      pointerup: pointer(() => this.#pen.lift()),
      pointercancel: pointer(() => this.#pen.lift()),
    }
    for (const [name, listener] of Object.entries(listeners))
      this.#canvas.addEventListener(name, listener as EventListener)
    this.#draw()
  }

  getElement() {
    return this.#canvas
  }

  /** The drawing as the signer sees it; empty when nothing was drawn. */
  getPngDataURL() {
    if (!this.#isDrawn) return ''
    const picture = makeCanvas(lying)
    const context = picture.getContext('2d')!
    context.translate(lying.width, 0)
    context.rotate(Math.PI / 2)
    context.drawImage(this.#canvas, 0, 0)
    return picture.toDataURL('image/png')
  }

  remove() {
    cancelAnimationFrame(this.#frame)
    this.#canvas.remove()
  }

  /** The offset turns with the surface. */
  #placeOf({ offsetX, offsetY }: PointerEvent): Point {
    const { clientWidth, clientHeight } = this.#canvas
    return { x: (offsetX * width) / clientWidth, y: (offsetY * height) / clientHeight }
  }

  #draw = () => {
    this.#frame = requestAnimationFrame(this.#draw)
    const stroke = this.#pen.next()
    if (!stroke) return
    const { from, to } = stroke
    if (!this.#isDrawn) this.#context.clearRect(0, 0, width, height)
    this.#isDrawn = true
    if (from.x === to.x && from.y === to.y) {
      this.#context.fillRect(to.x, to.y, 2, 2)
      return
    }
    this.#context.beginPath()
    this.#context.moveTo(from.x, from.y)
    this.#context.lineTo(to.x, to.y)
    this.#context.stroke()
  }

  #drawEarlier(signatureData: string) {
    const picture = new Image()
    picture.addEventListener('load', () => {
      if (this.#isDrawn) return
      this.#drawLying((context) => context.drawImage(picture, 0, 0, lying.width, lying.height))
      const pixels = this.#context.getImageData(0, 0, width, height)
      const { data } = pixels
      for (let at = 0; at < data.length; at += 4) {
        const mean = (data[at]! + data[at + 1]! + data[at + 2]!) / 3
        data.fill(mean < darkest ? grey : 255, at, at + 3)
      }
      this.#context.putImageData(pixels, 0, 0)
      this.#drawSignHereText()
    })
    picture.src = signatureData
  }

  #drawSignHereText() {
    const text = t('visits.signature.sign here')
    this.#drawLying((context) => {
      context.font = '35px Arial'
      context.fillText(text, 1300 / text.length, lying.height / 2)
    })
  }

  /** Draws something the right way up for the signer. */
  #drawLying(draw: (context: CanvasRenderingContext2D) => void) {
    this.#context.save()
    this.#context.translate(0, height)
    this.#context.rotate(-Math.PI / 2)
    draw(this.#context)
    this.#context.restore()
  }
}

function makeCanvas(size: typeof surface) {
  return Object.assign(document.createElement('canvas'), size)
}
