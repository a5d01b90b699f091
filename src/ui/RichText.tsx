import { observer } from 'mobx-react-lite'
import { Fragment, type ReactNode } from 'react'
import { richText, type TextKey, type Values } from '../common/texts'

interface RichTextProps {
  text: TextKey
  values?: Values
  /** How to draw the tagged parts: `{ link: (words) => <Anchor href="#visits">{words}</Anchor> }`. `<b>` needs nothing. */
  tags?: Record<string, (words: ReactNode) => ReactNode>
}

const withLineBreaks = (text: string) =>
  text.split('\n').map((line, index) => (
    <Fragment key={index}>
      {index > 0 && <br />}
      {line}
    </Fragment>
  ))

/** Draws a text that contains links, emphasis or line breaks. */
export const RichText = observer(function RichText({ text, values, tags = {} }: RichTextProps) {
  const draw: typeof tags = { b: (words) => <strong>{words}</strong>, ...tags }
  return richText(text, values).map((piece, index) => {
    const words = withLineBreaks(piece.text)
    return <Fragment key={index}>{piece.tag ? (draw[piece.tag]?.(words) ?? words) : words}</Fragment>
  })
})
