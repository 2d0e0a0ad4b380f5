/*
 * Keeps, for an accounting connection, the profile of the program behind it: its transport, how
 * its currency and state ids map to ours, and the contract for reading it. One shape, `typed`,
 * serves both as the record's fields and as the input of the save, so the two stay alike. A save
 * takes the workspace's accounting turn, checks the connection's mode, and only then creates or
 * updates the profile.
 */
import { z } from 'zod'
import * as functions from '#common/crm/accounting/apps/functions.ts'
import type { TypedApp } from '#common/crm/accounting/apps/functions.ts'
import { ACCOUNTING_APP_IDS, ACCOUNTING_APP_TRANSPORTS, SEPIDAR_API } from '#common/crm/accounting/apps/records.ts'
import { INVOICE_STATES } from '#common/crm/accounting/records.ts'
import { waitForTurn } from '#server/core/database/waitForTurn.ts'
import { feature } from '#server/core/feature.ts'
import { id, revision } from '#server/core/inputs.ts'
import type { Shape } from '#server/core/records/rules.ts'
import { otherMode } from '#server/crm/accounting/errors.ts'
import { configuresCrm } from '#server/crm/configuration/shared/configuresCrm.ts'

const word = z.string().trim().min(1).max(100)
/** At Sepidar it is a number. */
const foreignId = z.union([z.int(), word])
/**
 * The length check on `readContract` runs for null too: that serializes to 4 characters and
 * passes.
 */
const typed: Shape<TypedApp> = {
  connection_id: id,
  vendor: z.enum(ACCOUNTING_APP_IDS),
  productVersion: z.string().trim().max(100),
  transport: z.enum(ACCOUNTING_APP_TRANSPORTS),
  currencyMapping: z.array(z.object({ providerCurrencyId: foreignId, currency: word, amountUnit: word })).max(50),
  stateMapping: z.array(z.object({ providerState: foreignId, status: z.enum(INVOICE_STATES) })).max(50),
  readContract: z
    .object({
      operations: z
        .array(z.record(z.string().max(100), z.unknown()))
        .min(1)
        .max(20),
    })
    .nullable()
    .refine(contract => JSON.stringify(contract).length <= 20_000, 'This is too long for a read contract.'),
}

/** What a bridge at a company has to know of the program whose invoices it reads. */
export default feature(functions, f => {
  f.record('CrmAccountingApp', {
    fields: {
      ...typed,
      apiVersion: z.int().nullable(),
      sourceGeneration: z.int(),
      disconnected: z.boolean().optional(),
    },
    parent: { CrmAccountingConnection: 'connection_id' },
    read: 'VIEW',
    write: 'SYSTEM',
    permissions: { read: 'crm.access' },
  })
  f.function(
    'saveAccountingApp',
    { input: { ...typed, revision }, access: configuresCrm, once: 'ACCOUNTING_APP_PROFILE' },
    async ({ revision, ...profile }, c) => {
      const { connection_id, transport, readContract } = profile
      // Bindings and connections wait on the same key. The turn comes before the reads, so that
      // what they find still holds at the write.
      await waitForTurn(c.queries, `accounting of ${c.caller.workspace}`)
      const { mode, sourceGeneration, disconnected } = await c.get('CrmAccountingConnection', connection_id)
      if (mode !== 'AUTHENTICATED_BRIDGE') throw otherMode()
      // The transport decides which half of the input counts: Sepidar gets the fixed `SEPIDAR_API`
      // and loses any contract sent along, while other transports keep their contract and have no
      // API version.
      const isSepidar = transport === 'SEPIDAR_V112'
      const content = {
        ...profile,
        apiVersion: isSepidar ? SEPIDAR_API : null,
        readContract: isSepidar ? null : readContract,
        sourceGeneration,
        disconnected,
      }
      const [known] = await c.asSystem.list('CrmAccountingApp', { query: { connection_id } })
      // The caller's revision matters only for an update; a first save ignores it.
      return known
        ? c.asSystem.update('CrmAccountingApp', known.id, content, revision)
        : c.asSystem.create('CrmAccountingApp', content)
    },
  )
})
