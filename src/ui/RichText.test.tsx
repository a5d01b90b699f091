import { renderToStaticMarkup } from 'react-dom/server'
import { expect, it } from 'vitest'
import { RichText } from './RichText'

it('draws links, emphasis and line breaks as elements', () => {
  expect(
    renderToStaticMarkup(
      <RichText
        text="general.chrometext"
        tags={{ link: (words) => <a href="https://example.com">{words}</a> }}
      />,
    ),
  ).toBe('<a href="https://example.com">Install Chrome -&gt;</a>')
  expect(renderToStaticMarkup(<RichText text="visits.custom data missing" />)).toMatch(
    /^<strong>User details missing<\/strong> in your profile!/,
  )
  expect(renderToStaticMarkup(<RichText text="login.welcome" />)).toMatch(/^Welcome!<br\/>Start by/)
})

it.each([
  ['<b>Ann</b><img src=x onerror=alert(1)>', '&lt;b&gt;Ann&lt;/b&gt;&lt;img src=x onerror=alert(1)&gt;'],
  ['__days__ $t(general.yes) $&', '__days__ $t(general.yes) $&amp;'],
])('keeps the name %s plain text', (firstnames, shown) => {
  expect(
    renderToStaticMarkup(
      <RichText text="clients.birthday.birthday in days" values={{ firstnames, age: 74, days: 7 }} />,
    ),
  ).toBe(`${shown} turns 74 in 7 days`)
})
