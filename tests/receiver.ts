import { once } from 'node:events'
import { createServer, type IncomingMessage, request } from 'node:http'
import https from 'node:https'
import { syncBuiltinESMExports } from 'node:module'
import type { AddressInfo } from 'node:net'
import { json } from 'node:stream/consumers'
import { onTestFinished, vi } from 'vitest'

/** Stands for all that the server of this process sends to encrypted addresses elsewhere. While it is down, nobody answers. */
export async function openReceiver() {
  const receiver = { isDown: false, heard: [] as Record<string, unknown>[] }
  const server = createServer((asked, answer) => {
    if (receiver.isDown) return void asked.socket.destroy()
    void json(asked).then(said => {
      receiver.heard.push(said as Record<string, unknown>)
      answer.end()
    })
  }).listen(0, '127.0.0.1')
  await once(server, 'listening')
  const { port } = server.address() as AddressInfo
  const ask = (_: string, { method, headers }: https.RequestOptions, hear: (answer: IncomingMessage) => void) =>
    request({ port, host: '127.0.0.1', method, headers }, hear)
  vi.spyOn(https, 'request').mockImplementation(ask as typeof https.request)
  syncBuiltinESMExports()
  onTestFinished(() => {
    vi.restoreAllMocks()
    syncBuiltinESMExports()
    server.close()
  })
  return receiver
}
