import { pathToFileURL } from 'node:url'
import { findWorker } from './findWorker.js'

await import(pathToFileURL(await findWorker()).href)
