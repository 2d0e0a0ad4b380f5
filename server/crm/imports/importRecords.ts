import { z } from 'zod'
import { hasPermission } from '#common/access/permissions.ts'
import { principalKey } from '#common/access/principals.ts'
import type { Records } from '#common/core/records.ts'
import { CUSTOMER_KINDS } from '#common/crm/customers/records.ts'
import { closedFields, hideNumbers } from '#common/crm/governance/fieldAccess.ts'
import { type ImportProblem, importProblems } from '#common/crm/imports/importProblems.ts'
import {
  IMPORT_DECISIONS,
  IMPORT_ROW_KINDS,
  IMPORT_ROW_STATES,
  IMPORT_STATUSES,
  type ImportedCustomer,
} from '#common/crm/imports/records.ts'
import { SOURCE_FORMATS } from '#common/crm/imports/sourceFormats.ts'
import { type SourceIssue, sourceIssues } from '#common/crm/imports/sourceIssues.ts'
import { PARTICIPANT_ROLES } from '#common/crm/messaging/mail/records.ts'
import { isOwnName } from '#common/crm/properties/ownField.ts'
import type { Registry } from '#server/core/feature.ts'
import { anyJson, day, email, id, name } from '#server/core/inputs.ts'
import type { InWorkspace, Shape } from '#server/core/records/rules.ts'
import { reviewed } from '#server/crm/customers/shared/reviewed.ts'
import { typedContact } from '#server/crm/customers/shared/typedContact.ts'
import { amount, currency } from '#server/crm/records/shared/inputs.ts'

const text = (most: number) => z.string().trim().max(most)
const count = z.int().min(0)
const instant = z.iso.datetime()
const values = z.record(text(200), anyJson)

export const evidence = text(1000).min(1)

/** What people may put right of a row. The file itself may hold anything. */
export const importedCustomer: z.ZodType<ImportedCustomer> = z.object({
  kind: z.enum(CUSTOMER_KINDS),
  name,
  contact_points: z.array(typedContact).max(10),
  own: values.optional(),
  deal: z
    .object({
      title: name,
      stage_id: id,
      amount: amount.optional(),
      currency: currency.optional(),
      expected_close: day.optional(),
      close_reason: text(2000).optional(),
      own: values.optional(),
    })
    .nullish(),
  left_out: z.array(text(200)).max(1000).optional(),
})

export const correctedProduct = z.object({
  name,
  code: text(60).optional(),
  unitPrice: amount.optional(),
  currency: currency.optional(),
  unit: text(40).optional(),
})

/** What somebody says of a file before it is read. */
export const describedFile = {
  name,
  format: z.enum(SOURCE_FORMATS.map(format => format.id)),
  source: text(100).min(1),
  file_name: name,
  sheet: text(200).optional(),
  headers: z.array(text(200)).max(80).optional(),
  columns: z.array(text(200)).max(80),
  mapping_id: id.optional(),
  constants: z.object({
    kind: z.enum(CUSTOMER_KINDS).optional(),
    country: text(2).optional(),
    currency: z.union([currency, z.literal('TOMAN')]).optional(),
    unit: text(40).optional(),
    id_from: text(200).min(1).optional(),
    has_decimal_commas: z.boolean().optional(),
    is_day_first: z.boolean().optional(),
  }),
} satisfies Partial<Shape<Records['CrmImport']>>

const ofImporters = {
  write: 'SYSTEM',
  permissions: { read: 'importing' },
} satisfies Partial<InWorkspace<'CrmImport'>>

const problem = {
  code: z.enum(Object.keys(importProblems) as ImportProblem['code'][]),
  about: z.string().optional(),
  said: z.object({ en: z.string(), fa: z.string(), tr: z.string() }).optional(),
  missing: z
    .array(
      z.object({
        code: z.enum(['PROPERTY_REQUIRED', 'PARTICIPANT_REQUIRED', 'ACTION_REQUIRED']),
        name: z.string().optional(),
        role: z.enum(PARTICIPANT_ROLES).optional(),
      }),
    )
    .optional(),
}

/** What a customer lies in asks for the CRM, and so does an import: what lies there is for those who may do both. */
export function registerImportRecords(f: Pick<Registry<never>, 'record'>) {
  f.record('CrmImport', {
    fields: {
      ...describedFile,
      file_url: z.string().nullish(),
      is_closed: z.boolean().optional(),
      status: z.enum(IMPORT_STATUSES),
      total: count,
      problem: z
        .object({ issue: z.enum(Object.keys(sourceIssues) as SourceIssue[]), about: z.string().optional() })
        .nullish(),
      accepting: z.object({ done: count, total: count, refused: count }).nullish(),
      error_count: count.optional(),
      duplicate_count: count.optional(),
      ready_count: count.optional(),
      decided_count: count.optional(),
    },
    parent: 'Workspace',
    read: 'VIEW',
    readFromOutside: 'MANAGE',
    ...ofImporters,
    circle: ({ is_closed }, author) => (is_closed ? { [principalKey('USER', author)]: 'MANAGE' } : {}),
    others: ({ is_closed }) => (is_closed ? 'NONE' : undefined),
    admitsManagers: true,
    skipsTrash: true,
  })
  f.record('CrmImportRow', {
    fields: {
      import_id: id,
      kind: z.enum(IMPORT_ROW_KINDS),
      line: count,
      external_id: z.string().max(200),
      title: z.string().nullish(),
      // It stands as it was in the file, also what is wrong.
      input: z.custom<Records['CrmImportRow']['input']>(value => !value || typeof value === 'object').nullish(),
      state: z.enum(IMPORT_ROW_STATES),
      problem: z.object({ ...problem, others: z.array(z.object(problem)).optional() }).nullish(),
      likeness: z
        .object({
          by: z.enum(['SOURCE', 'CONTACT', 'NAME', 'CODE', 'ROW', 'DEAL']),
          id: id.optional(),
          name: z.string().optional(),
          row: count.optional(),
        })
        .nullish(),
      keys: z.array(z.string()),
      decision: z.enum(IMPORT_DECISIONS).nullish(),
      decided_by: email.nullish(),
      decided_at: instant.nullish(),
      evidence: evidence.nullish(),
      corrected: importedCustomer.nullish(),
      corrected_product: correctedProduct.nullish(),
      correction_evidence: evidence.nullish(),
      duplicate_review: reviewed.nullish(),
      result_id: id.nullish(),
      is_filled: z.boolean().optional(),
    },
    parent: { CrmImport: 'import_id' },
    read: 'VIEW',
    write: 'SYSTEM',
    permissions: { read: 'crm.access' },
    index: ['keys'],
    hiddenFrom: ({ permissions }) => {
      const closed = closedFields(permissions, 'read')
      if (closed.includes('contact_points')) return ['input', 'corrected', 'keys', 'likeness', 'external_id']
      // A row says all at once: amounts of deals, and what the workspace has defined itself.
      return closed.some(name => name === 'amount' || isOwnName(name))
        ? ['input', 'corrected', 'corrected_product']
        : []
    },
    tallies: {
      CrmImport: ({ state }) => ({
        error_count: state === 'ERROR',
        duplicate_count: state === 'DUPLICATE',
        ready_count: state === 'READY',
        decided_count: state === 'DECIDED',
      }),
    },
    skipsTrash: true,
  })
  f.record('CrmLinkedSource', {
    fields: {
      customer_id: id.optional(),
      product_id: id.optional(),
      relationship_id: id.optional(),
      source: text(100),
      external_id: text(200),
      is_telling: z.boolean().optional(),
      key: text(400),
    },
    parent: { CrmCustomer: 'customer_id', CrmProduct: 'product_id', CrmRelationship: 'relationship_id' },
    read: 'VIEW',
    ...ofImporters,
    index: ['key', 'customer_id'],
    hiddenFrom: hideNumbers('external_id', 'key'),
    sample: { customer_id: 'sample-CrmCustomer' },
  })
  f.record('CrmSourceEvent', {
    fields: {
      customer_id: id,
      source: text(100),
      external_id: text(200),
      key: text(400),
      event_type: text(120),
      summary: text(500),
      details: text(10_000).optional(),
    },
    parent: { CrmCustomer: 'customer_id' },
    read: 'VIEW',
    write: 'SYSTEM',
    permissions: { read: 'crm.access' },
    index: ['key'],
    hiddenFrom: ({ permissions }) => (hasPermission(permissions, 'importing') ? [] : ['details']),
    skipsTrash: true,
  })
}
