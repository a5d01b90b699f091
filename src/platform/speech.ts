import { shell } from './device'

/** Turns speech into text. */
export interface SpeechFacility {
  /** Whether it shows by itself that it is listening, and knows when the speaker has finished. */
  readonly hasOwnScreen: boolean
  hasPermission(): Promise<boolean>
  requestPermission(): Promise<void>
  /** Listens once. Returns the possible phrases, best first. The language is written like "fi_FI". */
  listen(language: string, matches: number): Promise<string[]>
  /** Stops listening. `listen` still returns what was heard so far. */
  stop(): Promise<void>
}

declare global {
  interface VelmoraShell {
    speech?: SpeechFacility
  }
}

interface BrowserRecognition extends EventTarget {
  lang: string
  maxAlternatives: number
  start(): void
  stop(): void
}
type RecognitionResult = Event & { results: ArrayLike<ArrayLike<{ transcript: string }>> }

function browserRecognition() {
  const page = globalThis as {
    SpeechRecognition?: new () => BrowserRecognition
    webkitSpeechRecognition?: new () => BrowserRecognition
  }
  return page.SpeechRecognition ?? page.webkitSpeechRecognition
}

/** The browser's own speech recognition. It ends at the first pause and asks for the microphone by itself. */
class BrowserSpeech implements SpeechFacility {
  readonly hasOwnScreen = false
  #recognition: BrowserRecognition | null = null

  hasPermission = () => Promise.resolve(true)
  requestPermission = () => Promise.resolve()

  listen(language: string, matches: number) {
    const recognition = new (browserRecognition()!)()
    this.#recognition = recognition
    recognition.lang = language.replace('_', '-')
    recognition.maxAlternatives = matches
    return new Promise<string[]>((resolve, reject) => {
      let phrases: string[] | null = null
      recognition.addEventListener('result', (event) => {
        phrases = Array.from((event as RecognitionResult).results[0]!, ({ transcript }) => transcript)
      })
      recognition.addEventListener('error', (event) =>
        reject(new Error((event as Event & { error: string }).error)),
      )
      recognition.addEventListener('end', () => (phrases ? resolve(phrases) : reject(new Error('no-speech'))))
      recognition.start()
    })
  }

  stop() {
    this.#recognition?.stop()
    return Promise.resolve()
  }
}

const browserSpeech = new BrowserSpeech()

/** The device's speech recognition, or else the browser's; null if neither exists. */
export const speechFacility = (): SpeechFacility | null =>
  shell()?.speech ?? (browserRecognition() ? browserSpeech : null)
