import { loadError, progress } from './loader'

async function start() {
  const [{ startPage }, { officeScreens }] = await Promise.all([
    import('./startPage'),
    import('./officeScreens'),
  ])
  progress(50)
  await startPage(officeScreens)
}

start().catch(loadError)
