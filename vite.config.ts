import react from '@vitejs/plugin-react'
import { defineConfig } from 'vite'
import { phoneWorker } from './scripts/phoneWorkerPlugin.ts'

export default defineConfig({
  plugins: [react(), phoneWorker()],
  // The document store expects Node's name of the global object.
  define: { global: 'globalThis' },
  build: {
    target: 'es2022',
    rolldownOptions: { input: { index: 'index.html', phone: 'phone.html' } },
    chunkSizeWarningLimit: 2000,
  },
})
