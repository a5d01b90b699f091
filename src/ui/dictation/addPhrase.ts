/** The text with what was dictated after it, as a sentence on a line of its own. */
export function addPhrase(text: string, phrase: string) {
  if (!phrase) return text
  const sentence = phrase.charAt(0).toUpperCase() + phrase.slice(1) + (phrase.endsWith('.') ? '' : '.')
  return text + (text.trim() ? '\n' : '') + sentence
}
