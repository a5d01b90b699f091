/** Letters that Unicode doesn't split into a plain letter and an accent. */
const letters: Record<string, string> = { ł: 'l', ø: 'o', đ: 'd' }

/** Lower case without accents and apostrophes, so that "sean o'briain" finds "Seán Ó’Briain". */
const plain = (text: string) =>
  text
    .normalize('NFD')
    .replace(/[\p{M}'’‘ʼ`´]/gu, '')
    .toLowerCase()
    .replace(/[łøđ]/g, (letter) => letters[letter]!)

const wordsOf = (text: string) =>
  plain(text)
    .split(/[\s,]+/)
    .filter(Boolean)

/** Whether a text contains every typed word, in any order. All searches follow this rule. */
export function holdsWords(search: string) {
  const words = wordsOf(search)
  return (text: string | null | undefined) => {
    const sought = plain(text ?? '')
    return words.every((word) => sought.includes(word))
  }
}

/** Whether every typed word is a whole word of the text: "brid" means Bríd rather than Bridget. */
export function holdsWholeWords(search: string) {
  const words = wordsOf(search)
  return (text: string) => words.every((word) => wordsOf(text).includes(word))
}
