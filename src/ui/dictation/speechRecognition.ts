import { startTimer } from '../../common/clock'
import { trackErrorMsg } from '../../common/errorReports'
import { vent } from '../../common/events'
import { language } from '../../common/texts'
import { vl } from '../../common/vl'
import { speechFacility } from '../../platform/speech'

/** The phone tells late that its own screen has gone: until then it would lock. */
const lockDelay = 2000

const recognitionLanguage = () => (language().startsWith('fi') ? 'fi_FI' : 'en_US')

/** The one microphone of the phone, for all fields into which something can be dictated. */
class SpeechRecognition {
  #isListening = false
  #ended: Promise<unknown> = Promise.resolve()

  /** What listens on this phone; null where nothing does, and in the office. */
  get facility() {
    return vl.phoneApp ? speechFacility() : null
  }

  /** Whether the microphone may be used. If not, the phone asks its user, who then taps again. */
  async hasPermission() {
    const mayListen = await reported(this.facility!.hasPermission())
    if (!mayListen) await reported(this.facility!.requestPermission())
    return mayListen
  }

  /** What is being said into another field comes to its end first. */
  async whenFree() {
    await this.finishRecognition()
    await this.#ended
  }

  /** Listens once. Answers what it may have been, best first. */
  async startRecognition(): Promise<string[]> {
    this.#isListening = true
    const answer = this.facility!.listen(recognitionLanguage(), 1)
    vent.fire('login:overrideLockScreen')
    const end = () => {
      this.#isListening = false
      startTimer(() => vent.fire('login:removeOverrideLockScreen'), lockDelay)
    }
    this.#ended = answer.then(end, end)
    return reported(answer)
  }

  /** Who listens still gets what was said until now. */
  async finishRecognition() {
    // When it can't be stopped, it ends by itself.
    if (this.#isListening) await reported(this.facility!.stop()).catch(() => undefined)
  }
}

async function reported<T>(answer: Promise<T>) {
  try {
    return await answer
  } catch (error) {
    trackErrorMsg('Speech recognition start recognition error', { error: String(error) })
    throw error
  }
}

export const speechRecognition = new SpeechRecognition()

/** The text with what was dictated after it, as a sentence on a line of its own. */
export function addPhrase(text: string, phrase: string) {
  if (!phrase) return text
  const sentence = phrase.charAt(0).toUpperCase() + phrase.slice(1) + (phrase.endsWith('.') ? '' : '.')
  return text + (text.trim() ? '\n' : '') + sentence
}
