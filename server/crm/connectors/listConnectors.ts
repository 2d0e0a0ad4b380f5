import { groupBy } from '#common/core/groupBy.ts'
import type { Kind } from '#common/core/records.ts'
import type { SearchOf } from '#common/core/search.ts'
import type { Backlog, Connector } from '#common/crm/connectors/connectors.ts'
import { sectionOfRecord } from '#common/crm/records/records.ts'
import type { Reading } from '#server/core/feature.ts'
import { toRecords } from '#server/core/records/lean.ts'

/** What has ended is of interest for so long. */
const MOST_DAYS = 30
/** What still waits for a service or a person stays, however old it is. */
const WAITING = ['QUEUED', 'SUBMITTING', 'SENDING', 'UNKNOWN', 'BLOCKED', 'CONFLICT']
const MOST_SHOWN = 10

type Own = 'CrmInvoiceOperation' | 'CrmMessage' | 'PhonebookOperation' | 'OutgoingEmail'

interface Group {
  by: [state: string]
  count: number
  smallest: { created_date: string }
}
interface Original {
  id: string
  created_date: string
  state: string
  /** Of a text message. */
  conversation_id?: string
  /** Of an entry of a phone book. */
  customer_id?: string
}

/** What the caller has started of one kind, and the newest of it. Jobs are none of these. */
async function readOwn<K extends Own & Kind>(
  kind: K,
  search: Pick<SearchOf<K>, 'query'> & { of?: object },
  c: Reading,
) {
  const since = new Date(Date.now() - MOST_DAYS * 86_400_000).toISOString()
  const query = { ...search.query, created_by: c.caller.email }
  const created = (...texts: string[]) => [{ field: 'created_date', texts, isRange: true }]
  const parts = [
    { query: { ...query, state: WAITING }, where: created('', since) },
    { query, where: created(since, '') },
  ]
  const [older, recent] = await Promise.all(
    parts.map(async part => {
      const [groups, originals] = await Promise.all([
        c.asSystem.group(kind, { ...part, by: ['state'], smallest: ['created_date'] } as never),
        c.asSystem.list(kind, { ...part, sort: '-created_date', limit: MOST_SHOWN } as never),
      ])
      return { groups: groups as unknown as Group[], originals: originals as unknown as Original[] }
    }),
  )
  const all = [...older!.groups, ...recent!.groups]
  const backlog: Backlog = {
    states: [...groupBy(all, ({ by: [state] }) => state)].map(([state, same]) => ({
      state,
      count: same.reduce((sum, { count }) => sum + count, 0),
    })),
    oldestQueuedAt: all.find(({ by: [state] }) => state === 'QUEUED')?.smallest.created_date,
  }
  return { backlog, originals: [...recent!.originals, ...older!.originals].slice(0, MOST_SHOWN) }
}

const toShown = ({ id, state, created_date }: Original) => ({ id, state, createdAt: created_date })

/** Text messages and entries of phone books, the newest first, with the record or customer to whom they belong. */
async function findPlaces(all: readonly Original[], c: Reading): Promise<Connector['originals']> {
  const shown = all.toSorted((one, other) => other.created_date.localeCompare(one.created_date)).slice(0, MOST_SHOWN)
  const some = { limit: MOST_SHOWN }
  const conversations = await c.asSystem.list('CrmConversation', {
    query: { id: shown.flatMap(({ conversation_id }) => conversation_id ?? []) },
    ...some,
  })
  const places = shown.map(({ conversation_id, customer_id }) =>
    conversation_id ? conversations.find(({ id }) => id === conversation_id) : { record_id: null, customer_id },
  )
  const [records, customers] = await Promise.all([
    c.list('CrmRecord', { query: { id: places.flatMap(place => place?.record_id ?? []) }, ...some }),
    c.list('CrmCustomer', { query: { id: places.flatMap(place => place?.customer_id ?? []) }, ...some }),
  ])
  return shown.map((original, at) => {
    const record = records.find(({ id }) => id === places[at]?.record_id)
    const customer = customers.find(({ id }) => id === places[at]?.customer_id)
    const place = record
      ? { section: sectionOfRecord(record.kind), record: record.id }
      : customer && { section: 'phonebook', customer: customer.id }
    return { ...toShown(original), place }
  })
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
        originals: originals.map(toShown),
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
        originals: await findPlaces([...texts.originals, ...(entries?.originals ?? [])], c),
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
        receiveState: receiving?.state,
        receiveCode: receiving?.code,
        lastCompletedAt: receiving?.lastCompletedAt,
        queue: backlog,
        canReceiveConfigure: mayManage,
        canPause: mayManage && !!receiving?.enabled,
        originals: originals.map(toShown),
      }
    }),
  )
}

export const listConnectors = async (_: object, c: Reading) =>
  (await Promise.all([ofAccounting(c), ofTexts(c), ofMail(c)])).flat()
