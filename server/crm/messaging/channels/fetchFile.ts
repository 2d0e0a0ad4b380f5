import { resolve } from 'node:path'
import { Readable } from 'node:stream'
import type { InputOf } from '#common/core/functions.ts'
import type * as functions from '#common/crm/messaging/channels/functions.ts'
import type { Changing } from '#server/core/feature.ts'
import { addressOf, storeFile } from '#server/core/files/files.ts'
import { receiveFile } from '#server/core/files/receiveFile.ts'
import { allowanceOf, requireAllowance, requireSpace } from '#server/core/files/room.ts'
import { fewForEach } from '#server/core/jobs/fewAtOnce.ts'
import type { Settings } from '#server/core/settings.ts'
import { fileUnavailable } from '#server/crm/messaging/channels/errors.ts'
import { withChannel } from '#server/crm/messaging/channels/openChannel.ts'

const MOST_MEGABYTES = 25
const inTurn = fewForEach(2)

/** Stops reading where a file is longer than it may be: nobody sees to it that a service ever ends. */
async function* atMost(body: AsyncIterable<Buffer>, bytes: number) {
  let size = 0
  for await (const part of body) {
    size += part.length
    if (size > bytes) throw fileUnavailable()
    yield part
  }
}

/** Fetches a file from the service when somebody first wants it, and keeps it from then on. Answers where it is. */
export async function fetchMessageFile(
  { message_id, file_id }: InputOf<typeof functions.fetchMessageFile>,
  c: Changing,
  settings: Settings,
) {
  const find = async () => {
    const message = await c.get('CrmMessage', message_id)
    const file = message.files?.find(each => each.id === file_id)
    if (!file) throw fileUnavailable()
    return { message, file }
  }
  const { message, file } = await find()
  if (file.url) return { file_url: file.url }
  const { channel_id } = await c.get('CrmConversation', message.conversation_id)
  const { account, workspace } = c.caller
  return inTurn(account, async () => {
    const { file: now } = await find() // somebody may have been faster
    if (now.url) return { file_url: now.url }
    const folder = resolve(settings.DATA_DIR, 'files')
    await Promise.all([requireSpace(folder, 0), requireAllowance(c.queries, allowanceOf(settings), account)])
    const received = await withChannel(c, settings, { id: channel_id ?? '', workspace }, async (channel, opened) => {
      const { type, size = 0, body } = await channel.fetchFile(opened, file_id)
      try {
        if (size > MOST_MEGABYTES * 2 ** 20) throw fileUnavailable()
        const sent = Readable.from(atMost(body, MOST_MEGABYTES * 2 ** 20))
        return await receiveFile(folder, sent, type || (file.type ?? ''), MOST_MEGABYTES)
      } finally {
        body.destroy()
      }
    }).catch(() => undefined)
    if (!received) throw fileUnavailable()
    const file_url = addressOf(received.key)
    await c.change(async inner => {
      await storeFile(inner.queries, { ...received, account, name: file.name, isOpen: false })
      await inner.asSystem.update('CrmMessage', message_id, ({ files = [] }) => ({
        files: files.map(each =>
          each.id === file_id ? { ...each, url: file_url, type: received.type, size: received.size } : each,
        ),
      }))
    })
    return { file_url }
  })
}
