/** Letters that no accent makes: Unicode doesn't take them apart. */
const letters: Record<string, string> = { ł: 'l', ø: 'o', đ: 'd' }

/** Small letters without accents and apostrophes, so that "sean o'briain" finds "Seán Ó’Briain". */
const plain = (text: string) =>
  text
    .normalize('NFD')
    .replace(/[\p{M}'’‘ʼ`´]/gu, '')
    .toLowerCase()
    .replace(/[łøđ]/g, (letter) => letters[letter]!)

/** Whether a text holds every word of what was typed, in any order: the one rule of all searches. */
export function holdsWords(search: string) {
  const words = plain(search)
    .split(/[\s,]+/)
    .filter(Boolean)
  return (text: string | null | undefined) => {
    const sought = plain(text ?? '')
    return words.every((word) => sought.includes(word))
  }
}
