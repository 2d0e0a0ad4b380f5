import type { IncomingMessage } from 'node:http'
import type { Server } from 'socket.io'

/** A whole office says far less in a second, also when all its calls begin at once. */
const MOST_BYTES = 3_000_000

/** All that arrives has to be read before anybody can say whether it is too much: whoever sends without end loses the connection. */
export function limitBytes(io: Server, addressOf: (request: IncomingMessage) => string) {
  let second = 0
  const heard = new Map<string, number>()
  io.engine.on('connection', (connection: Connection) => {
    const address = addressOf(connection.request)
    connection.on('packet', ({ data }) => {
      const now = Math.floor(performance.now() / 1000)
      if (now !== second) heard.clear()
      second = now
      const all = (heard.get(address) ?? 0) + (data?.length ?? 0)
      heard.set(address, all)
      if (all > MOST_BYTES) connection.close(true)
    })
  })
}

interface Connection {
  request: IncomingMessage
  on: (event: 'packet', hear: (packet: { data?: string | Buffer }) => void) => void
  close: (isAtOnce: boolean) => void
}
