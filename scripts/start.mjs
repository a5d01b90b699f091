import { pathToFileURL } from 'node:url'
import { buildFolder, installPackages } from './setup.mjs'

installPackages()

if (process.argv.includes('--dev')) {
  const { develop } = await import('./develop.mjs')
  await develop()
} else {
  const { build } = await import('./build.mjs')
  const { app, backend } = await build(buildFolder())
  process.env.APP_FILES = app
  await import(pathToFileURL(backend).href)
}
