import { defineConfig } from 'vite'

export default defineConfig({
  publicDir: false,
  build: { ssr: 'backend/main.ts', target: 'node20', minify: false, sourcemap: 'inline' },
})
