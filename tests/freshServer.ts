import { existsSync } from 'node:fs'
import { setTimeout } from 'node:timers/promises'
import { afterAll, beforeAll, beforeEach } from 'vitest'
import { closeServer } from '#tests/journey.ts'
import { preparing } from '#tests/setup.ts'

beforeAll(async () => {
  while (existsSync(preparing)) await setTimeout(100)
})

// A second try does not meet what the first one has left, nor a file what another has.
beforeEach(({ task }) => (task.result?.retryCount ? closeServer() : undefined))
afterAll(closeServer)
