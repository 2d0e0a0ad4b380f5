import { once } from 'node:events'
import { type AddressInfo, createServer, type Socket } from 'node:net'
import { expect, onTestFinished, test } from 'vitest'
import { listFolders } from '#server/email/shared/listFolders.ts'
import { openImap } from '#server/email/shared/openImap.ts'

/** A mail server that says what it likes when somebody asks for its folders. */
async function connectTo(tellFolders: (socket: Socket, end: string) => void) {
  const server = createServer(socket => {
    socket.on('error', () => {})
    socket.write('* OK [CAPABILITY IMAP4rev1] Hello\r\n')
    socket.on('data', data => {
      for (const [, tag, asked] of data.toString().matchAll(/^(\S+) (.*)/gm)) {
        const end = `${tag} OK\r\n`
        if (asked === 'LIST "" ""') socket.write(`* LIST (\\Noselect) "/" ""\r\n${end}`)
        else if (asked!.startsWith('LIST')) tellFolders(socket, end)
        else socket.write(end)
      }
    })
  }).listen(0, '127.0.0.1')
  await once(server, 'listening')
  const { port } = server.address() as AddressInfo
  const endpoint = { host: '127.0.0.1', port, username: 'ana' }
  const imap = await openImap({ MAIL_HOSTS: ['127.0.0.1'] }, endpoint, { password: 'mail' })
  onTestFinished(() => {
    imap.close()
    server.close()
  })
  return imap
}

test('folders whose names nobody can store are left out', async () => {
  const names = ['INBOX', '"../.."', '"a&AAA-"', '"a&2D0-"', `"${'x'.repeat(3000)}"`]
  const imap = await connectTo((socket, end) =>
    socket.write(names.map(name => `* LIST () "/" ${name}\r\n`).join('') + end),
  )
  expect((await listFolders(imap)).map(({ path }) => path)).toEqual(['INBOX', '../..'])
})

test('a mail server whose folders have no end is hung up on', async () => {
  const imap = await connectTo(socket => {
    const goOn = () => {
      if (!socket.destroyed) socket.write(`* LIST () "/" ${'more'.repeat(200)}\r\n`.repeat(100), goOn)
    }
    goOn()
  })
  expect(await listFolders(imap).catch(() => 'no answer')).toBe('no answer')
  expect(imap.usable).toBe(false)
})
