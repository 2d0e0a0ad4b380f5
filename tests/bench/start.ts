import { startServer } from '#tests/app.ts'
import type { Piece } from '#tests/openBench.ts'

/** How long a server needs until it answers, when its database is full and runs. */
const measureStart: Piece = async ({ place, report }) => {
  const start = performance.now()
  const server = await startServer(place, { isEmpty: true })
  await fetch(`${server.address}/api/maintenance`)
  report('ready after', performance.now() - start, 'ms', { atMost: 1000 })
  await server.stop()
}
export default measureStart
