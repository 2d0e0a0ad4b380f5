import { once } from 'node:events'
import { type AddressInfo, createServer } from 'node:net'
import { createInterface } from 'node:readline'
import { onTestFinished } from 'vitest'

/** A mail server that takes every message, unless it is to answer a command otherwise or later, and keeps what it was told. */
export async function startMailServer(others: Record<string, string | Promise<string>> = {}) {
  const lines: string[] = []
  const server = createServer(async socket => {
    socket.write('220 ready\r\n')
    let isMessage = false
    for await (const line of createInterface(socket)) {
      lines.push(line)
      if (isMessage && line !== '.') continue
      isMessage = line === 'DATA'
      const answers: typeof others = { DATA: '354 go on', QUIT: '221 bye', AUTH: '235 welcome', ...others }
      socket.write(`${(await answers[line.split(' ')[0]!]) ?? '250 fine'}\r\n`)
    }
  })
  await once(server.listen(0, '127.0.0.1'), 'listening')
  onTestFinished(() => void server.close())
  return { lines, SMTP_URL: `smtp://127.0.0.1:${(server.address() as AddressInfo).port}` }
}
