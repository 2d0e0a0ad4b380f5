import { existsSync, readFileSync } from 'node:fs'
import { setTimeout } from 'node:timers/promises'
import { afterAll, beforeAll, beforeEach, inject } from 'vitest'
import { closeServer } from '#tests/journey.ts'

beforeAll(async () => {
  const prepared = inject('prepared')
  const findBuild = () => existsSync(prepared) && readFileSync(prepared, 'utf8')
  while (!findBuild()) await setTimeout(100)
  process.env.BUILD_FOLDER = findBuild() || ''
}, 600_000) // building takes long on a busy machine

// A second try does not meet what the first one has left, nor a file what another has.
beforeEach(({ task }) => (task.result?.retryCount ? closeServer() : undefined))
afterAll(closeServer)
