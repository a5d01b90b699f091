/** A text as style sheets take it. */
const quoted = (text: string) =>
  `"${text.replace(/["\\\p{Cc}]/gu, (letter) => `\\${letter.codePointAt(0)!.toString(16)} `)}"`

/** Says on every printed sheet whose it is: those of several people come apart and get mixed. */
export const SheetFoot = ({ of }: { of: (string | null | undefined)[] }) => (
  <style>{`@page {
    @bottom-left { content: ${quoted(of.filter(Boolean).join(' · '))}; font: 9pt sans-serif }
    @bottom-right { content: counter(page) "/" counter(pages); font: 9pt sans-serif }
  }`}</style>
)
