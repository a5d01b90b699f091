import type { Plugin } from 'vite'

/** What only tests use is called `*.fixture.ts`, and never ships. */
export const noFixtures: Plugin = {
  name: 'no-fixtures',
  apply: 'build',
  enforce: 'pre',
  resolveId(source, importer) {
    if (/\.fixture(\.ts)?$/.test(source)) this.error(`${importer} takes ${source}, which is for tests alone`)
  },
}
