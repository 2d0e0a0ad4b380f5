import { z } from 'zod'
import * as functions from '#common/email/receiving/functions.ts'
import { member, on } from '#server/core/access.ts'
import { feature } from '#server/core/feature.ts'
import { id } from '#server/core/inputs.ts'
import { serveReceiving } from '#server/email/receiving/receive.ts'
import {
  fetchMail,
  followConnections,
  readReceiveStatus,
  saveReceiveSettings,
} from '#server/email/receiving/settings.ts'
import { watchMailbox } from '#server/email/receiving/watchMailbox.ts'

/** Brings the mails of all mailboxes here, and keeps them in step with their mail servers. */
export default feature(functions, f => {
  const { settings } = f
  serveReceiving(f)
  f.follow('MailboxConnection', followConnections)

  f.function('readReceiveStatus', { input: { connection_id: id }, access: member }, (asked, c) =>
    readReceiveStatus(asked, c, settings),
  )
  f.function(
    'fetchMail',
    {
      input: { connection_id: id, path: z.string().min(1).max(1000).optional() },
      access: on('MailboxConnection', 'connection_id', 'VIEW'),
    },
    (asked, c) => fetchMail(asked, c, settings),
  )
  f.function(
    'saveReceiveSettings',
    {
      input: { connection_id: id, enabled: z.boolean(), revision: z.int(), connection_revision: z.int() },
      access: member,
      once: 'EMAIL_SYNC',
    },
    saveReceiveSettings,
  )
  // Its people see new mail at once for as long as they say so.
  f.message(
    '/mail mailbox:watch',
    {
      input: { connection_id: id, workspaceId: id },
      access: on('MailboxConnection', 'connection_id', 'VIEW'),
    },
    ({ connection_id: connectionId, workspaceId: workspace }, connection) =>
      connection.enter(connectionId, watchMailbox(connection, settings, { workspace, connectionId })),
  )
})
