import { defineConfig } from 'vitest/config'

export default defineConfig({
  // The browser's build of the document store needs a page; tests keep their documents in memory.
  resolve: { alias: { 'pouchdb-browser': 'pouchdb-core' } },
  test: {
    include: ['src/**/*.test.{ts,tsx}', 'backend/**/*.test.ts'],
    // See unitSetup.ts.
    isolate: false,
    globalSetup: ['tests/unitRun.ts'],
    setupFiles: ['tests/unitSetup.ts'],
    env: { TZ: 'Europe/Helsinki' },
    testTimeout: 60_000,
    hookTimeout: 60_000,
    silent: 'passed-only',
  },
})
