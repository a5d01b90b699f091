import { build, type Rolldown, type UserConfig } from 'vite'

const codes = new WeakMap<UserConfig, Promise<string>>()

async function readCode(pages: UserConfig) {
  const options = { ...pages.build, write: false, minify: false }
  const result = await build({ ...pages, configFile: false, logLevel: 'silent', build: options })
  const files = (result as Rolldown.RolldownOutput).output
  return files.map((file) => (file.type === 'chunk' ? file.code : '')).join('\n')
}

/** The code of all the pages' scripts, from a first build that writes no files. Pages can leave out what it doesn't name. */
export function codeOf(pages: UserConfig) {
  const code = codes.get(pages) ?? readCode(pages)
  codes.set(pages, code)
  return code
}
