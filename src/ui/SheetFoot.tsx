import { useEffect } from 'react'

/** Quotes a text for a style sheet. */
const quoted = (text: string) =>
  `"${text.replace(/["\\\p{Cc}]/gu, (letter) => `\\${letter.codePointAt(0)!.toString(16)} `)}"`

/** The page's own title, while a printout replaces it. */
let pageTitle: string | null = null

function restoreTitle() {
  if (pageTitle !== null) document.title = pageTitle
  pageTitle = null
}

/** Prints on every sheet what it belongs to, such as the client's name: sheets of several people can get mixed up. */
export function SheetFoot({ of }: { of: (string | null | undefined)[] }) {
  const text = of.filter(Boolean).join(' · ')

  // Firefox doesn't print this foot, but it prints the page's title at the top of every sheet.
  useEffect(() => {
    function setTitle() {
      pageTitle ??= document.title
      document.title = text
      window.addEventListener('afterprint', restoreTitle, { once: true })
    }
    window.addEventListener('beforeprint', setTitle)
    return () => window.removeEventListener('beforeprint', setTitle)
  }, [text])

  return (
    <style>{`@page {
    @bottom-left { content: ${quoted(text)}; font: 9pt sans-serif }
    @bottom-right { content: counter(page) "/" counter(pages); font: 9pt sans-serif }
  }`}</style>
  )
}
