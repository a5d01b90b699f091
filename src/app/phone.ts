import { loadError, progress, setStatus } from './loader'
import { takeOverNewBuild } from './phoneFiles'

async function start() {
  progress(10)
  setStatus('Loading..')
  await takeOverNewBuild()
  progress(10)
  const { startPhone } = await import('./startPhone')
  progress(30)
  await startPhone()
}

start().catch(loadError)
