import { trackErrorMsg } from '../../common/errorReports'
import { language } from '../../common/texts'
import { vl } from '../../common/vl'
import { withoutLock } from '../../common/withoutLock'
import { speechFacility } from '../../platform/speech'

const recognitionLanguage = () => (language().startsWith('fi') ? 'fi_FI' : 'en_US')

/** The phone's one microphone, shared by all fields that can be dictated. */
class SpeechRecognition {
  #isListening = false
  #ended: Promise<unknown> = Promise.resolve()

  /** The phone's speech recognition; null if it has none, and in the office. */
  get facility() {
    return vl.phoneApp ? speechFacility() : null
  }

  /** Whether the app may use the microphone. If not, the phone asks the user, who then has to tap again. */
  async hasPermission() {
    const mayListen = await reported(this.facility!.hasPermission())
    if (!mayListen) await reported(this.facility!.requestPermission())
    return mayListen
  }

  /** Ends a dictation into another field and waits until that field has its text. */
  async whenFree() {
    await this.finishRecognition()
    await this.#ended
  }

  /** Listens once. Returns the possible phrases, best first. */
  async startRecognition(): Promise<string[]> {
    this.#isListening = true
    const answer = withoutLock(() => this.facility!.listen(recognitionLanguage(), 1))
    const end = () => void (this.#isListening = false)
    this.#ended = answer.then(end, end)
    return reported(answer)
  }

  /** Ends the dictation; the field still receives what was said so far. */
  async finishRecognition() {
    // If it can't be stopped, it ends by itself.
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

/** Adds the dictated phrase to the text, as a sentence on its own line. */
export function addPhrase(text: string, phrase: string) {
  if (!phrase) return text
  const sentence = phrase.charAt(0).toUpperCase() + phrase.slice(1) + (phrase.endsWith('.') ? '' : '.')
  return text + (text.trim() ? '\n' : '') + sentence
}
