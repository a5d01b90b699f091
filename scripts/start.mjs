import { pathToFileURL } from 'node:url'
import { buildFolder, installPackages } from './setup.mjs'

await installPackages()
// The stand-in back end draws a map of the demo organisation's town.
process.env.VITE_MAP_TILES ??= '/outside/tiles/{z}/{x}/{y}'

if (process.argv.includes('--dev')) {
  const { develop } = await import('./develop.mjs')
  await develop()
} else {
  const { build } = await import('./build.mjs')
  console.log('Building ...')
  const { app, backend } = await build(buildFolder())
  process.env.APP_FILES = app
  await import(pathToFileURL(backend).href)
}
