import { defineConfig } from '@playwright/test'

export default defineConfig({
  testDir: 'tests/browser',
  outputDir: 'test-results',
  fullyParallel: true,
  workers: 3,
  timeout: 60_000,
  expect: { timeout: 10_000 },
  reporter: 'list',
  // The longest file runs first, so that the others don't have to wait for it at the end.
  projects: [
    { name: 'new', testMatch: 'newOrganisation.test.ts' },
    { name: 'demo', testIgnore: 'newOrganisation.test.ts' },
  ],
  forbidOnly: Boolean(process.env.CI),
  use: {
    launchOptions: {
      executablePath: process.env.CHROMIUM,
      args: [
        '--disable-quic',
        '--disable-background-networking',
        '--disable-component-update',
        '--disable-sync',
      ],
    },
    locale: 'en-IE',
    timezoneId: 'Europe/Dublin',
    // A service worker loads the whole app for each new browser. Only tests that start without network need it.
    serviceWorkers: 'block',
    screenshot: 'only-on-failure',
  },
})
