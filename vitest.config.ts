import { defineConfig } from 'vitest/config'

export default defineConfig({
  test: {
    include: ['src/**/*.test.{ts,tsx}', 'backend/**/*.test.ts'],
    setupFiles: ['tests/unitSetup.ts'],
    env: { TZ: 'Europe/Helsinki' },
    testTimeout: 20_000,
  },
})
