import { build, type Rolldown, type UserConfig } from 'vite'

const codes = new WeakMap<UserConfig, Promise<string>>()

async function readCode(pages: UserConfig) {
  const options = { ...pages.build, write: false, minify: false }
  const result = await build({ ...pages, configFile: false, logLevel: 'silent', build: options })
  const files = (result as Rolldown.RolldownOutput).output
  return files.map((file) => (file.type === 'chunk' ? file.code : '')).join('\n')
}

/** All scripts of the pages, by a first build that writes nothing: what they don't name, the page needn't carry. */
export function codeOf(pages: UserConfig) {
  const code = codes.get(pages) ?? readCode(pages)
  codes.set(pages, code)
  return code
}
