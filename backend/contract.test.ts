import { readFileSync } from 'node:fs'
import { expect, test } from 'vitest'
import { testBackend } from './backend.fixture'

const anyNames = (address: string) => address.replace(/\{\w+\}/g, '{}')

/** The back end's requests, such as "GET clients/{}". */
function findRoutes() {
  const { app } = testBackend({}, []).backend
  const parts: string[] = []
  return app
    .printRoutes({ commonPrefix: false })
    .split('\n')
    .flatMap((line) => {
      const [, branch, part, methods] = /^(\W*)[├└]── (.*) \((.*)\)$/.exec(line) ?? []
      if (!methods) return []
      parts.length = branch!.length / 4
      parts.push(part!)
      const address = parts
        .join('')
        .slice(1)
        .replace(/:\w+(\|:\w+)*/g, '{}')
        .replace(/\b\*/, '/*')
      return methods
        .split(', ')
        .filter((method) => method !== 'HEAD')
        .map((method) => `${method} ${address}`)
    })
}

/** The requests in the contract, where "`{kind}` is `clients` or `nurses`" says what a placeholder stands for. */
function findWritten() {
  const text = readFileSync(new URL('contract.md', import.meta.url), 'utf8')
  const lists = new Map<string, string[]>()
  for (const [, name, list] of text.matchAll(/`(\{\w+\})` is ((?:`[^`]+`(?:, | or )?)+)/g))
    lists.set(
      name!,
      [...list!.matchAll(/`([^`]+)`/g)].map(([, address]) => address!),
    )
  return [...text.matchAll(/`((?:GET|POST|PUT|PATCH|DELETE|OPTIONS) [^`?]+)[^`]*`/g)].flatMap(
    ([, request]) => {
      const [name, list] = [...lists].find(([name]) => request!.includes(name)) ?? ['', ['']]
      return list.map((address) => anyNames(request!.replace(name, address)))
    },
  )
}

test('the contract lists exactly the requests that the back end answers', () => {
  const [routes, written] = [findRoutes(), findWritten()]
  expect({
    missing: routes.filter((request) => !written.includes(request)),
    'not answered': written.filter((request) => !routes.includes(request)),
  }).toEqual({ missing: [], 'not answered': [] })
})
