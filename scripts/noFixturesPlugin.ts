import type { Plugin } from 'vite'

/** Files named `*.fixture.ts` are for tests only. The build fails if the app imports one. */
export const noFixtures: Plugin = {
  name: 'no-fixtures',
  apply: 'build',
  enforce: 'pre',
  resolveId(source, importer) {
    if (/\.fixture(\.ts)?$/.test(source)) this.error(`${importer} takes ${source}, which is for tests alone`)
  },
}
