import { afterAll, beforeEach } from 'vitest'
import { closeServer } from '#tests/journey.ts'

// A second try does not meet what the first one has left, nor a file what another has.
beforeEach(({ task }) => (task.result?.retryCount ? closeServer() : undefined))
afterAll(closeServer)
