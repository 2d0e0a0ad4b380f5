import type { Kind } from '#common/core/records.ts'
import type { SearchOf } from '#common/core/search.ts'
import type { Backlog, Connector } from '#common/crm/connectors/connectors.ts'
import type { Reading } from '#server/core/feature.ts'
import { toRecords } from '#server/core/records/lean.ts'

/** Older ones have ended long ago. */
const MOST_DAYS = 30

type Own = 'CrmInvoiceOperation' | 'CrmMessage' | 'PhonebookOperation' | 'OutgoingEmail'

/** What the caller has started of one kind, and the newest of it. Jobs are none of these. */
async function readOwn<K extends Own & Kind>(
  kind: K,
  search: Pick<SearchOf<K>, 'query'> & { of?: object },
  c: Reading,
) {
  const since = new Date(Date.now() - MOST_DAYS * 86_400_000).toISOString()
  const query = { ...search.query, created_by: c.caller.email }
  const recent = { query, where: [{ field: 'created_date', texts: [since, ''], isRange: true }] }
  const [groups, originals] = await Promise.all([
    c.asSystem.group(kind, { ...recent, by: ['state'], smallest: ['created_date'] } as never),
    c.asSystem.list(kind, { ...recent, sort: '-created_date', limit: 10 } as never),
  ])
  const all = groups as unknown as { by: [string]; count: number; smallest: { created_date: string } }[]
  const backlog: Backlog = {
    states: all.map(({ by: [state], count }) => ({ state, count })),
    oldestQueuedAt: all.find(({ by: [state] }) => state === 'QUEUED')?.smallest.created_date,
  }
  return {
    backlog,
    originals: (originals as unknown as { id: string; created_date: string; state: string }[]).map(
      ({ id, state, created_date }) => ({ id, state, createdAt: created_date }),
    ),
  }
}

const nothing = { canPause: false, canConfigure: false, canReceiveConfigure: false }

async function ofAccounting(c: Reading): Promise<Connector[]> {
  const configures = c.caller.standing === 'MANAGE'
  const connections = await c.list('CrmAccountingConnection', { sort: 'name' })
  return Promise.all(
    connections.map(async ({ id, name, mode, disconnected, last_error, makesInvoices }) => {
      const { backlog, originals } = await readOwn('CrmInvoiceOperation', { query: { connection_id: id } }, c)
      const isAtOdoo = mode === 'ODOO18'
      return {
        ...nothing,
        kind: 'ACCOUNTING',
        id,
        name,
        disconnected,
        connectionChecked: isAtOdoo && last_error !== 'REFUSED',
        enabled: isAtOdoo ? !!makesInvoices : undefined,
        queue: backlog,
        canPause: configures && isAtOdoo,
        canConfigure: configures,
        originals,
      }
    }),
  )
}

async function ofTexts(c: Reading): Promise<Connector[]> {
  const configures = c.caller.standing === 'MANAGE'
  const panels = await c.list('SmsPanel', { sort: 'name' })
  return Promise.all(
    panels.map(async ({ id, name, verifiedAt, last_error, enabled, allowedSenderLines }) => {
      const [conversations, groups] = await Promise.all([
        // There can be very many: their ids are enough.
        c.asSystem.lean('CrmConversation', ['id'], { query: { channel_id: id } }),
        c.asSystem.list('PhonebookGroup', { query: { panel_id: id }, limit: 50 }),
      ])
      const [texts, entries] = await Promise.all([
        readOwn(
          'CrmMessage',
          { query: { conversation_id: toRecords(conversations).map(each => each.id), authorship: 'STAFF' } },
          c,
        ),
        groups.length
          ? readOwn('PhonebookOperation', { query: { group_id: groups.map(each => each.id) } }, c)
          : undefined,
      ])
      return {
        ...nothing,
        kind: 'SMS',
        id,
        name,
        disconnected: last_error === 'REFUSED',
        connectionChecked: !!verifiedAt,
        enabled,
        allowedSenderCount: allowedSenderLines.length,
        queue: texts.backlog,
        phonebook: entries?.backlog,
        canPause: configures,
        canConfigure: configures,
        originals: texts.originals,
      }
    }),
  )
}

async function ofMail(c: Reading): Promise<Connector[]> {
  const mailboxes = await c.list('MailboxConnection', { sort: 'name' })
  return Promise.all(
    mailboxes.map(async ({ id, name, address, disconnectedAt, verifiedAt, senderVerifiedUntil }) => {
      const [{ backlog, originals }, [receiving], mayManage] = await Promise.all([
        readOwn('OutgoingEmail', { query: { connectionId: id } }, c),
        c.list('MailboxReceiving', { query: { connectionId: id }, limit: 1 }),
        c.holds('MailboxConnection', id, 'MANAGE'),
      ])
      return {
        ...nothing,
        kind: 'MAIL',
        id,
        name: name || address,
        disconnected: !!disconnectedAt,
        connectionChecked: !!verifiedAt,
        senderVerified: !!senderVerifiedUntil && senderVerifiedUntil > new Date().toISOString(),
        receiveEnabled: receiving ? receiving.enabled : null,
        lastCompletedAt: receiving?.lastCompletedAt,
        queue: backlog,
        canReceiveConfigure: mayManage,
        canPause: mayManage && !!receiving?.enabled,
        originals,
      }
    }),
  )
}

export const listConnectors = async (_: object, c: Reading) =>
  (await Promise.all([ofAccounting(c), ofTexts(c), ofMail(c)])).flat()
