import '../platform/arrayMethods'
import { loadError, progress, setStatus } from './loader'

async function start() {
  progress(10)
  setStatus('Loading..')
  progress(10)
  const { startPhone } = await import('./startPhone')
  progress(30)
  await startPhone()
}

start().catch(loadError)
