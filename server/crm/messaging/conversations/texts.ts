import type { InputOf } from '#common/core/functions.ts'
import type * as functions from '#common/crm/messaging/conversations/functions.ts'
import type { TextOptions } from '#common/crm/messaging/conversations/functions.ts'
import type { Changing, Reading } from '#server/core/feature.ts'
import { hasSms, openSms } from '#server/core/outside/sms.ts'
import { readSmsPanel } from '#server/core/outside/workspaceSms.ts'
import type { Settings } from '#server/core/settings.ts'
import { findPermitted } from '#server/crm/consent/shared/findPermitted.ts'
import { storeAnswer } from '#server/crm/messaging/conversations/send.ts'
import { notAgreed, textsClosed } from '#server/crm/messaging/errors.ts'
import { listAddresses, listRecipients } from '#server/crm/messaging/mail/listRecipients.ts'
import { offerSender } from '#server/crm/messaging/shared/senders.ts'
import { recordResponse } from '#server/crm/operations/shared/replies.ts'
import { changeRecord } from '#server/crm/records/shared/changeRecord.ts'

/** Some ten parts: no provider takes more as one message. */
export const MOST_TEXT_LETTERS = 1600

/** Texts leave by the account of the workspace itself, and by none of ours. */
const openLines = (settings: Settings) => async (c: Pick<Reading, 'caller' | 'queries'>) => {
  const panel = hasSms(settings) ? await readSmsPanel(c.queries, c.caller.workspace) : undefined
  return panel?.is_enabled && panel.sender_line ? panel.sender_line : null
}
type FindLine = ReturnType<typeof openLines>

async function readTextOptions(
  { record_id }: InputOf<typeof functions.readTextOptions>,
  c: Reading,
  findSenderLine: FindLine,
): Promise<TextOptions> {
  const sender_line = await findSenderLine(c)
  return { sender_line, recipients: sender_line ? await listRecipients(record_id, c, 'PHONE') : [] }
}

async function sendCustomerText(
  { record_id, customer_id, address, asks_reply, ...written }: InputOf<typeof functions.sendCustomerText>,
  c: Changing,
  findSenderLine: FindLine,
) {
  const record = await changeRecord(record_id, () => ({}), c)
  if (!(await findSenderLine(c))) throw textsClosed()
  const known = await listAddresses(record, c, 'PHONE')
  const reached = known.find(({ customer, value }) => value === address && isSame(customer, customer_id))
  if (!reached) throw notAgreed()
  const { customer, contact_key } = reached
  const asked = { customer_id: customer.id, contact_key, channel: 'SMS', purpose: written.purpose } as const
  if (!(await findPermitted([asked], c)).length) throw notAgreed()
  const query = { record_id, channel: 'SMS', contact: contact_key } as const
  const [found] = await c.asSystem.list('CrmConversation', { query, limit: 1 })
  const conversation =
    found ??
    (await c.asSystem.create('CrmConversation', {
      ...query,
      label: customer.name,
      customer_id: customer.id,
      phone: contact_key,
    }))
  const message = await storeAnswer(c, conversation, written)
  if (record.kind === 'TICKET') await recordResponse(c, record_id, customer.name, { asks_reply })
  return message
}

const isSame = ({ id, canonical_id }: { id: string; canonical_id?: string | null }, customer: string) =>
  [id, canonical_id].includes(customer)

/** What has changed since somebody wrote it counts too: whoever has opted out by then gets nothing. */
export function openTexts(settings: Settings) {
  const findSenderLine = openLines(settings)
  const send = openSms(settings)
  const lines = new WeakMap<object, string>()
  offerSender(
    'SMS',
    async ({ conversation, message }) => {
      await send({ to: conversation.contact!, text: message.body, from: lines.get(message) })
      return {}
    },
    async ({ conversation, message }, c) => {
      const line = await findSenderLine(c)
      if (!line) return 'The text messages of this workspace are switched off.'
      lines.set(message, line)
      const { customer_id, contact } = conversation
      const asked = {
        customer_id: customer_id!,
        contact_key: contact!,
        channel: 'SMS',
        purpose: message.purpose ?? 'SERVICE',
      } as const
      return (await findPermitted([asked], c)).length ? undefined : 'They have not agreed to such messages.'
    },
  )
  return {
    readTextOptions: (input: InputOf<typeof functions.readTextOptions>, c: Reading) =>
      readTextOptions(input, c, findSenderLine),
    sendCustomerText: (input: InputOf<typeof functions.sendCustomerText>, c: Changing) =>
      sendCustomerText(input, c, findSenderLine),
  }
}
