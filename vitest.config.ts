/*
 * Configures Vitest for three test trees with isolation off, so module state left by one test file
 * can reach later ones in the same worker.
 */
import { defineConfig } from 'vitest/config'

export default defineConfig({
  test: {
    include: ['src/**/*.test.{ts,tsx}', 'backend/**/*.test.ts', 'scripts/*.test.mjs'],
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
