import { once } from 'node:events'
import { type AddressInfo, createServer } from 'node:net'

/** A free port, for a server whose address others have to know before it starts. */
export async function findPort() {
  const probe = createServer()
  await once(probe.listen(0, '127.0.0.1'), 'listening')
  const { port } = probe.address() as AddressInfo
  await new Promise(resolve => probe.close(resolve))
  return port
}
