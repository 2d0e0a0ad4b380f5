import { once } from 'node:events'
import { type AddressInfo, createServer } from 'node:net'
import { createInterface } from 'node:readline'
import { afterAll, expect, test } from 'vitest'
import { openImap } from '#server/email/shared/openImap.ts'

const host = '127.0.0.1'
/** Lets nobody in, and says why by their names. */
const server = createServer(socket => {
  socket.on('error', () => {})
  socket.write('* OK [CAPABILITY IMAP4rev1] Ready\r\n')
  createInterface(socket).on('line', line => {
    const [tag, command, name] = line.split(' ') as [string, string, string]
    const reason = name?.replaceAll('"', '')
    socket.write(`${tag} ${command === 'LOGIN' ? `NO ${reason && `[${reason}] `}Not now` : 'OK Done'}\r\n`)
  })
}).listen(0, host)
await once(server, 'listening')
afterAll(() => void server.close())

test.each([
  ['UNAVAILABLE', 'EMAIL_UNAVAILABLE'],
  ['INUSE', 'EMAIL_UNAVAILABLE'],
  ['LIMIT', 'EMAIL_UNAVAILABLE'],
  ['SERVERBUG', 'EMAIL_UNAVAILABLE'],
  ['AUTHENTICATIONFAILED', 'EMAIL_REFUSED'],
  ['', 'EMAIL_REFUSED'],
])('a sign-in that ends with “%s” means %s', async (username, code) => {
  const { port } = server.address() as AddressInfo
  const signIn = openImap({ MAIL_HOSTS: [host] }, { host, port, username }, { password: 'mail' })
  await expect(signIn).rejects.toMatchObject({ code })
})
