import { defineConfig } from 'vite'
import { noFixtures } from './scripts/noFixturesPlugin.ts'

export default defineConfig({
  plugins: [noFixtures],
  publicDir: false,
  build: { ssr: 'backend/main.ts', target: 'node20', minify: false, sourcemap: 'inline' },
})
