/*
 * Declares the records, functions, jobs and HTTP paths of accounting, and says for each who may
 * use it and what input it takes. Connections stand at the top; resources, observations and
 * bindings hang below them, while links hang on the CRM record they belong to. People can't write
 * these records directly: the handlers do so as the system after their own checks. Most sensitive
 * changes come in pairs, where a review returns a hash and the change must send it back with the
 * same input. Data comes in by import, from a program with a machine key, or from jobs that read
 * Odoo.
 */
import { z } from 'zod'
import { principalKey } from '#common/access/principals.ts'
import * as functions from '#common/crm/accounting/functions.ts'
import type { BoundAccount, LinkedResource } from '#common/crm/accounting/functions.ts'
import {
  ACCOUNTING_IMPORT_COLUMNS,
  type AccountingImportBody,
  PROCESSING_BOUNDS,
} from '#common/crm/accounting/importFormat.ts'
import {
  CONNECTION_MODES,
  FINANCIAL_ACCESS_GRANTS,
  INVOICE_STATES,
  type Observed,
  ORIGINS,
  RESOURCE_TYPES,
} from '#common/crm/accounting/records.ts'
import { connectionState } from '#server/connections/shared/connections.ts'
import { type Access, may, on } from '#server/core/access.ts'
import { feature } from '#server/core/feature.ts'
import { id, name } from '#server/core/inputs.ts'
import { machine } from '#server/core/reach/machineKeys.ts'
import type { Shape } from '#server/core/records/rules.ts'
import {
  bindingLifecycle,
  reviewBinding,
  reviewBindingLifecycle,
  saveBinding,
} from '#server/crm/accounting/bindings.ts'
import {
  connectionLifecycle,
  createConnection,
  reviewConnection,
  saveAccess,
} from '#server/crm/accounting/connections.ts'
import { hearSystem, INGEST_SCOPE, readHeads } from '#server/crm/accounting/hearSystem.ts'
import { commitImport, previewImport } from '#server/crm/accounting/importRows.ts'
import { day, externalId, facts } from '#server/crm/accounting/inputs.ts'
import { linkLifecycle, readLinks, reviewLink, reviewLinkLifecycle, saveLink } from '#server/crm/accounting/links.ts'
import { connectOdoo, findOdooAccounts, takeOdooAccount } from '#server/crm/accounting/odoo/connectOdoo.ts'
import { readAllBooks, readBooks, readBooksOf, serveAllBooks } from '#server/crm/accounting/odoo/readBooks.ts'
import { findCompany } from '#server/crm/accounting/odoo/withOdoo.ts'
import { restoreAll, restoreFacts } from '#server/crm/accounting/restoreFacts.ts'
import { grantsOf, withGrant } from '#server/crm/accounting/shared/financialAccess.ts'
import { readBalances } from '#server/crm/accounting/shared/readBalances.ts'
import { configuresCrm } from '#server/crm/configuration/shared/configuresCrm.ts'

const hash = z.string().max(100)
/**
 * Lower case only, since `readRows` compares it with a hex digest that Node writes in lower case.
 */
const sha256 = z
  .string()
  .regex(/^[0-9a-f]{64}$/)
  .meta({ examples: ['0'.repeat(64)] })
const format = z.enum(['JSON', 'CSV'])
const instant = z.iso.datetime()

/**
 * Shared by `CrmAccountingResource` and `CrmAccountingObservation`, so that both can hold the same
 * statement of a source. `sourceGeneration` has the shape of an external id here; the connection's
 * field of the same name is an integer that we count.
 */
const observed: Shape<Observed> = {
  ...facts,
  connection_id: id,
  resourceType: z.enum(RESOURCE_TYPES),
  externalId,
  sourceScope: externalId,
  sourceGeneration: externalId,
  sourceVersion: externalId,
  asOf: instant,
  observedAt: instant,
  observation: z.int(),
  origin: z.enum(ORIGINS),
  evidence: z.object({ format, sha256 }).nullish(),
}

/** What outside accounting systems say of what customers were invoiced, have paid and owe. */
export default feature(functions, f => {
  const { settings } = f
  const permissions = { read: 'crm.access' }
  const access = z.array(z.object({ team_id: id, grants: z.array(z.enum(FINANCIAL_ACCESS_GRANTS)).max(4) })).max(100)
  // Serves the record and the input of `createConnection`, and lends its `name` and `mode` to the
  // functions that change them later.
  const typed = {
    name: name.max(120),
    mode: z.enum(CONNECTION_MODES),
    providerInstance: externalId,
    legalEntityNamespace: externalId,
  }
  f.record('CrmAccountingConnection', {
    fields: {
      ...connectionState,
      ...typed,
      disconnected: z.boolean(),
      sourceGeneration: z.int(),
      access,
      profileId: id.nullish(),
      makesInvoices: z.boolean().optional(),
    },
    parent: 'Workspace',
    read: 'VIEW',
    readFromOutside: 'MANAGE',
    write: 'SYSTEM',
    permissions,
    // A listed team gets VIEW whatever its grants are; `grantsOf` decides what it may do beyond
    // that. With `[{ team_id: 't1', grants: ['READ'] }]` the circle has one entry, for t1.
    circle: ({ access }) => Object.fromEntries(access.map(({ team_id }) => [principalKey('TEAM', team_id), 'VIEW'])),
    others: 'NONE',
    admitsManagers: true,
    history: ['name', 'mode', 'disconnected', 'access'],
  })
  f.record('CrmAccountingIntake', {
    fields: { day: z.string(), rows: z.int() },
    parent: 'Workspace',
    read: 'SYSTEM',
    write: 'SYSTEM',
    skipsTrash: true,
  })

  // What lies in a connection shows to those who read that.
  const inConnection = {
    parent: { CrmAccountingConnection: 'connection_id' },
    read: 'VIEW',
    write: 'SYSTEM',
    permissions,
  } as const
  // Which state of the source somebody had before them when they confirmed. `openForReview` builds
  // it from the connection and the resource.
  const reviewed = z.object({ sourceGeneration: z.int(), sourceIdentityRevision: z.int() })
  f.record('CrmAccountingResource', {
    ...inConnection,
    fields: {
      ...observed,
      account_id: id.nullish(),
      invoice_id: id.nullish(),
      state: z.enum(INVOICE_STATES).nullish(),
      is_open: z.boolean().optional(),
      sourceIdentityRevision: z.int(),
    },
    series: 'account_id',
    // `is_open` is optional, and a resource without it counts as closed.
    isOpen: ({ is_open }) => !!is_open,
    index: ['invoice_id', 'number', 'resourceType'],
    search: ['number', 'label', 'externalId'],
    // An empty number or label falls through as well as a missing one, so the title ends at the
    // external id: number '' and label 'Rent' give 'Rent'.
    found: ({ number, label, externalId, account_id }) => ({
      kind: 'crm_item',
      title: number || label || externalId,
      belongs_to: account_id,
    }),
  })
  // Many observations may belong to one resource, which `resource_id` names.
  f.record('CrmAccountingObservation', {
    ...inConnection,
    fields: { ...observed, resource_id: id, account_id: id.nullish() },
    series: 'resource_id',
    index: ['account_id'],
  })
  // A binding is ended by setting `retired`, not by removing it, so it can be restored later and
  // its history stays.
  f.record('CrmAccountingBinding', {
    ...inConnection,
    fields: {
      customer_id: id,
      connection_id: id,
      resource_id: id,
      retired: z.boolean(),
      reviewed,
      read_at: instant.nullish(),
      isErased: z.boolean().optional(),
    },
    index: ['customer_id', 'resource_id'],
    history: ['retired', 'reviewed'],
    sample: { resource_id: 'sample-CrmAccountingResource' },
  })
  f.record('CrmAccountingLink', {
    fields: {
      record_id: id,
      connection_id: id,
      binding_id: id,
      resource_id: id,
      quoteVersionId: id.nullish(),
      retired: z.boolean(),
      reviewed,
    },
    // It says nothing to whoever reads only one of both sides.
    parent: { CrmRecord: 'record_id' },
    read: 'SYSTEM',
    write: 'SYSTEM',
    index: ['resource_id'],
    series: 'resource_id',
    // A retired link stays on record but no longer counts as open.
    isOpen: ({ retired }) => !retired,
    sample: { resource_id: 'sample-CrmAccountingResource' },
  })

  f.function('getBalances', { input: { customer_id: id, today: day }, access: may('crm.access') }, readBalances)

  // Lists as the caller, so the answer has a key only for connections they can read. The value may
  // still be an empty list of grants.
  f.function('financialGrants', { input: {}, access: may('crm.access') }, async (_, c) =>
    Object.fromEntries(
      (await c.list('CrmAccountingConnection')).map(connection => [connection.id, grantsOf(connection, c.caller)]),
    ),
  )
  const readsConnection = on('CrmAccountingConnection', 'connection_id', 'VIEW')
  f.function('scopes', { input: { connection_id: id }, access: readsConnection }, async ({ connection_id }, c) => {
    // Grouping is used here just to get each scope once; the rest of a group is dropped. No more
    // than 200 scopes come back.
    const groups = await c.group('CrmAccountingResource', { query: { connection_id }, by: ['sourceScope'], limit: 200 })
    return groups.map(({ by: [scope] }) => scope).toSorted()
  })
  f.function(
    'createConnection',
    { input: { ...typed, teamId: id.nullish() }, access: configuresCrm, once: 'ACCOUNTING' },
    createConnection,
  )
  // The revision is text in the shape of an id. It is the one the caller last saw, and `update`
  // gets it along with the change.
  const changed = { connection_id: id, revision: id }
  // Changes the name alone. A new mode has to go through `connectionLifecycle`, because that also
  // settles what was open and needs a review.
  f.function(
    'saveConnection',
    { input: { ...changed, name: typed.name }, access: configuresCrm, once: 'ACCOUNTING' },
    ({ connection_id, revision, name }, c) =>
      c.asSystem.update('CrmAccountingConnection', connection_id, { name }, revision),
  )
  // Review and change share this input, as the hash covers mode and `disconnected`: whoever
  // reviewed a deactivation can't use that hash to switch the mode.
  const lifecycleOfConnection = { connection_id: id, disconnected: z.boolean(), mode: typed.mode }
  f.function('reviewConnection', { input: lifecycleOfConnection, access: configuresCrm }, reviewConnection)
  f.function(
    'connectionLifecycle',
    { input: { ...lifecycleOfConnection, reviewHash: hash }, access: configuresCrm, once: 'ACCOUNTING' },
    connectionLifecycle,
  )
  f.function('saveAccess', { input: { ...changed, access }, access: configuresCrm, once: 'ACCOUNTING' }, saveAccess)

  // `format` decides whether `rows` or `csv` is read. The rows are loose objects because Zod would
  // otherwise strip their unknown keys, and then neither the checksum nor the later check of each
  // row would see what was sent.
  const body: Shape<AccountingImportBody> = {
    connectionRevision: id,
    sourceGeneration: z.int(),
    sourceScope: externalId,
    format,
    rows: z.array(z.object({}).loose()).max(PROCESSING_BOUNDS.batchRows).optional(),
    csv: z.string().optional(),
    columns: z.partialRecord(z.enum(ACCOUNTING_IMPORT_COLUMNS), z.string().max(100)).optional(),
    evidence: z.object({ format, sha256 }),
  }
  // The bound is kept in bytes but the option wants megabytes: 5_000_000 bytes would become 5.
  const brings = { access: withGrant('INGEST'), mostMegabytes: PROCESSING_BOUNDS.inputBytes / 1_000_000 }
  f.function('importPreview', { input: { connection_id: id, ...body }, ...brings }, previewImport)
  f.function(
    'importCommit',
    { input: { connection_id: id, ...body, reviewHash: hash }, ...brings, once: 'ACCOUNTING' },
    commitImport,
  )

  const account = { customer_id: id, resource_id: id, binding_id: id.optional() }
  // These cover seeing both sides. The right to associate them is checked later, in
  // `openForReview`.
  const reads = [
    on('CrmCustomer', 'customer_id', 'VIEW'),
    on('CrmAccountingResource', 'resource_id', 'VIEW'),
  ] satisfies Access<BoundAccount>
  f.function('reviewBinding', { input: account, access: reads }, reviewBinding)
  f.function('saveBinding', { input: { ...account, reviewHash: hash }, access: reads, once: 'ACCOUNTING' }, saveBinding)
  const lifecycle = { binding_id: id, retired: z.boolean() }
  // The caller names only the binding; `openLifecycle` finds the account and connection through it
  // and checks the grant there.
  const readsBinding = on('CrmAccountingBinding', 'binding_id', 'VIEW')
  f.function('reviewBindingLifecycle', { input: lifecycle, access: readsBinding }, reviewBindingLifecycle)
  f.function(
    'bindingLifecycle',
    { input: { ...lifecycle, reviewHash: hash }, access: readsBinding, once: 'ACCOUNTING' },
    bindingLifecycle,
  )

  const readsRecord = on('CrmRecord', 'record_id', 'VIEW')
  const editsRecord = on('CrmRecord', 'record_id', 'EDIT')
  const linked = { record_id: id, resource_id: id, quoteVersionId: id.nullish() }
  f.function('links', { input: { record_id: id }, access: readsRecord }, readLinks)
  // A link changes what stands on the record, so that side needs EDIT, while the accounting side
  // is only looked at.
  const links = [editsRecord, on('CrmAccountingResource', 'resource_id', 'VIEW')] satisfies Access<LinkedResource>
  f.function('reviewLink', { input: linked, access: links }, reviewLink)
  f.function('saveLink', { input: { ...linked, reviewHash: hash }, access: links, once: 'ACCOUNTING' }, saveLink)
  // `reference_id` is the id of a link, which its name doesn't tell, so the example is given by
  // hand.
  const lifecycleOfLink = {
    record_id: id,
    reference_id: id.meta({ examples: ['sample-CrmAccountingLink'] }),
    retired: z.boolean(),
  }
  f.function('reviewLinkLifecycle', { input: lifecycleOfLink, access: editsRecord }, reviewLinkLifecycle)
  f.function(
    'linkLifecycle',
    { input: { ...lifecycleOfLink, reviewHash: hash }, access: editsRecord, once: 'ACCOUNTING' },
    linkLifecycle,
  )

  // Leaves out profiles that have no company for this workspace, and passes on just id and name,
  // so that nothing else from the settings leaves the server.
  f.function('providerProfiles', { input: {}, access: configuresCrm }, (_, { caller }) =>
    settings.ODOO.flatMap(({ id, name }) => (findCompany(settings, id, caller.workspace) ? { id, name } : [])),
  )
  // The login is trimmed but the key is taken exactly as entered.
  const credentials = {
    login: z.string().trim().min(1).max(320),
    apiKey: z.string().min(1).max(2048),
    enabled: z.boolean(),
  }
  const connects = { access: configuresCrm, once: 'ACCOUNTING', inSteps: true } as const
  f.function(
    'connectProvider',
    { input: { ...credentials, profileId: id, name: name.max(160) }, ...connects },
    (input, c) => connectOdoo(input, c, settings),
  )
  // Ends in `connectOdoo` like `connectProvider`, but names an existing connection where the other
  // gives a profile and a name.
  f.function('configureProvider', { input: { ...credentials, connection_id: id }, ...connects }, (input, c) =>
    connectOdoo(input, c, settings),
  )
  // The grant is held on a connection, so inputs that use this must carry a `connection_id`.
  const asksOdoo = { access: withGrant('ASSOCIATE'), inSteps: true } as const
  f.function(
    'bindingChoices',
    { input: { connection_id: id, q: z.string().trim().max(120) }, ...asksOdoo },
    (input, c) => findOdooAccounts(input, c, settings),
  )
  f.function('takeAccount', { input: { connection_id: id, externalId }, ...asksOdoo }, (input, c) =>
    takeOdooAccount(input, c, settings),
  )
  f.job(readAllBooks, serveAllBooks)
  f.job(restoreFacts, restoreAll)
  // `saveBinding` starts this job for a connection in ODOO18 mode, so the books are read outside
  // the save.
  f.job(readBooks, ({ workspace, connection_id }, working) =>
    readBooksOf(working, settings, { id: connection_id, workspace }),
  )

  // The key only opens the door: the handlers then act as the person who made it and check that
  // this person still has the INGEST grant.
  const program = { access: machine(INGEST_SCOPE), mostMegabytes: brings.mostMegabytes, changes: true } as const
  const place = { workspace_id: id, connection_id: id }
  // Rows stay unknown here so that `acceptRows` can check them one by one and name the row and
  // field that failed. An empty list passes this shape but is refused there.
  f.path(
    'POST /workspace-api/v1/:workspace_id/crm/accounting/:connection_id/observations',
    {
      input: { ...place, sourceScope: externalId, rows: z.array(z.unknown()).max(PROCESSING_BOUNDS.batchRows) },
      ...program,
    },
    hearSystem,
  )
  // Resources we don't know are simply missing from the answer, and an empty list gives no heads.
  f.path(
    'POST /workspace-api/v1/:workspace_id/crm/accounting/:connection_id/observation-heads',
    {
      input: {
        ...place,
        resources: z
          .array(z.object({ resourceType: z.enum(RESOURCE_TYPES), externalId }))
          .max(PROCESSING_BOUNDS.batchRows),
      },
      ...program,
    },
    readHeads,
  )
})
