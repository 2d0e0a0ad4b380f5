import { z } from 'zod'
import type { RecordOf } from '#common/core/records.ts'
import { type ContactMessage, contactStatuses } from '#common/website/contactMessage.ts'
import { logOperation, operator } from '#server/console/shared/operators.ts'
import { anyone } from '#server/core/access.ts'
import type { Registry } from '#server/core/feature.ts'
import { PLATFORM } from '#server/core/platform.ts'
import { noteChanged } from '#server/website/errors.ts'

const short = z.string().trim().max(200)
const id = z.string().max(100).nullish()

/** What a visitor fills in. */
const form = {
  name: short.min(1),
  company: short.default(''),
  email: short.toLowerCase().pipe(z.email()),
  message: z.string().trim().min(1).max(5000),
  team_size: short.default(''),
}
const handling = { status: z.enum(contactStatuses), admin_note: z.string().max(5000) }

const toMessage = (record: RecordOf<'ContactMessage'>): ContactMessage => {
  const { id, name, company, email, message, team_size, created_date, status, admin_note, assigned_to } = record
  return {
    id,
    name,
    company,
    email,
    message,
    team_size,
    received_at: created_date,
    status,
    admin_note,
    isPassedOn: !!assigned_to,
  }
}

/** What visitors of the public website write to those who run the platform. */
export function serveMessages(f: Registry<Record<never, never>>) {
  f.record('ContactMessage', {
    fields: { ...form, ...handling, assigned_in: id, assigned_to: id, crm_record_id: id },
    parent: 'Workspace',
    read: 'MANAGE',
    write: 'SYSTEM',
    index: ['assigned_to'],
    search: ['name', 'company', 'email', 'message'],
  })
  const access = operator(f.settings, 'service')

  const sending = anyone({ most: 5, ofAll: 500 })
  f.path('POST /marketing/site/messages', { input: form, access: sending, changes: true }, async (message, c) => {
    await c.systemIn(PLATFORM).create('ContactMessage', { ...message, status: 'received', admin_note: '' })
    return {}
  })

  // The latest first.
  f.path(
    'GET /marketing/site/messages',
    { input: { after: z.string().optional() }, access, changes: false },
    async ({ after }, c) => {
      const { rows, next } = await c.systemIn(PLATFORM).page('ContactMessage', { after, limit: 50 })
      return { items: rows.map(toMessage), next }
    },
  )

  f.path(
    'PATCH /marketing/site/messages/:message_id',
    {
      input: {
        message_id: z.string(),
        status: handling.status.optional(),
        note: handling.admin_note.optional(),
        /** What stood there when the note was written. */
        known_note: handling.admin_note.default(''),
      },
      access,
      changes: true,
    },
    async ({ message_id, status, note, known_note }, c) => {
      // What a colleague has changed meanwhile stays.
      const message = await c.systemIn(PLATFORM).update('ContactMessage', message_id, current => {
        if (note !== undefined && ![known_note, note].includes(current.admin_note))
          throw noteChanged().with({ current: toMessage(current) })
        return { ...(status && { status }), ...(note !== undefined && { admin_note: note }) }
      })
      await logOperation(c, {
        action: 'contact_message.updated',
        summary: 'Worked on a message from the website',
        target: { type: 'ContactMessage', id: message_id, name: message.name },
        changes: { status: message.status },
      })
      return toMessage(message)
    },
  )
}
