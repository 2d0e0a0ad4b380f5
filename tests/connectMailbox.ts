import type { Records } from '#common/core/records.ts'
import type { Door } from '#server/core/door/door.ts'
import { saveSecret } from '#server/core/outside/secrets.ts'
import { mailPassword, type startMailHost } from '#tests/mailHost.ts'

interface Connected {
  door: Pick<Door, 'change'>
  /** The data folder of the server. */
  folder: string
  host: Awaited<ReturnType<typeof startMailHost>>
}

/** As if these accounts had connected a mailbox of the mail host, checked it and chosen what to receive. */
export async function connectMailbox(
  { door, folder, host }: Connected,
  address: string,
  users = ['ada'],
  fields: Partial<Records['MailboxConnection']> = {},
) {
  const endpoints = await host.endpointsOf(address)
  return door.change({ account: users[0]!, email: `${users[0]}@example.com` }, async c => {
    const now = new Date().toISOString()
    const connection = await c.systemIn('workspace').create('MailboxConnection', {
      name: address.split('@')[0]!,
      address,
      kind: users.length > 1 ? 'SHARED' : 'PERSONAL',
      provider: 'SERVER',
      revision: 1,
      endpoints,
      selectedFolders: ['INBOX', 'Archive', 'Sent', 'Junk', 'Trash'],
      verifiedFolders: ['INBOX', 'Archive', 'Sent', 'Junk', 'Trash'],
      historySince: '2000-01-01T00:00:00.000Z',
      verifiedAt: now,
      allowedUserIds: users,
      ...fields,
    })
    await saveSecret(
      c.queries,
      { DATA_DIR: folder },
      connection.id,
      JSON.stringify({ imap: mailPassword, smtp: mailPassword }),
    )
    return connection
  })
}
