/** Letters that no accent makes: Unicode doesn't take them apart. */
const letters: Record<string, string> = { ł: 'l', ø: 'o', đ: 'd' }

/** Small letters without accents and apostrophes, so that "sean o'briain" finds "Seán Ó’Briain". */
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

/** Whether a text holds every word of what was typed, in any order: the one rule of all searches. */
export function holdsWords(search: string) {
  const words = wordsOf(search)
  return (text: string | null | undefined) => {
    const sought = plain(text ?? '')
    return words.every((word) => sought.includes(word))
  }
}

/** Whether all that was typed stands there as whole words: "brid" means Bríd rather than Bridget. */
export function holdsWholeWords(search: string) {
  const words = wordsOf(search)
  return (text: string) => words.every((word) => wordsOf(text).includes(word))
}
