import type { IncomingMessage } from 'node:http'
import type { Server } from 'socket.io'
import { countInSecond } from '#server/core/live/countInSecond.ts'

/** A whole office says far less in a second, also when all its calls begin at once. */
const MOST_BYTES = 3_000_000
/** What waits for one browser. Whoever comes back hears what they have missed. */
const MOST_UNSENT = 2_000_000
/** A browser that takes nothing for so long does not answer either. */
const MOST_STILL_MS = 45_000

/**
 * All that arrives has to be read before anybody can say whether it is too much, and all that a browser does not take is kept for it:
 * whoever sends without end, or reads nothing, loses the connection.
 */
export function limitBytes(io: Server, addressOf: (request: IncomingMessage) => string) {
  const hear = countInSecond()
  io.engine.on('connection', (connection: Connection) => {
    const address = addressOf(connection.request)
    connection.on('packet', ({ data }) => {
      if (hear(address, data?.length ?? 0) > MOST_BYTES) connection.close(true)
    })
    let unsent = 0
    let since = 0
    connection.on('packetCreate', ({ data }) => {
      if (!unsent) since = performance.now()
      unsent += 1 + (data?.length ?? 0)
      if (unsent > MOST_UNSENT || performance.now() - since > MOST_STILL_MS) connection.close(true)
    })
    connection.on('flush', () => (unsent = 0))
  })
}

interface Connection {
  request: IncomingMessage
  on: (event: 'packet' | 'packetCreate' | 'flush', hear: (packet: { data?: string | Buffer }) => void) => void
  close: (isAtOnce: boolean) => void
}
