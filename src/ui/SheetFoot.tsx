/** Quotes a text for a style sheet. */
const quoted = (text: string) =>
  `"${text.replace(/["\\\p{Cc}]/gu, (letter) => `\\${letter.codePointAt(0)!.toString(16)} `)}"`

/** Prints on every sheet whose it is, as the sheets of several people can get mixed up. */
export const SheetFoot = ({ of }: { of: (string | null | undefined)[] }) => (
  <style>{`@page {
    @bottom-left { content: ${quoted(of.filter(Boolean).join(' · '))}; font: 9pt sans-serif }
    @bottom-right { content: counter(page) "/" counter(pages); font: 9pt sans-serif }
  }`}</style>
)
