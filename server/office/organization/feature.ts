import { z } from 'zod'
import { languages } from '#common/core/text/language.ts'
import * as functions from '#common/office/functions.ts'
import { MAX_HISTORICAL_ROWS } from '#common/office/historicalReferences.ts'
import { NUMBERED_KINDS, type NumberedKind } from '#common/office/numberedKinds.ts'
import { prefixPattern, type SeriesDraft } from '#common/office/numbering.ts'
import {
  type LocalizedNames,
  type NumberingSeriesFields,
  ORGANIZATION_EVENTS,
  type OrganizationUnitRecord,
  SERIES_CALENDARS,
  SERIES_PURPOSES,
  SERIES_STATES,
} from '#common/office/records.ts'
import type { Rule } from '#server/core/access.ts'
import { feature } from '#server/core/feature.ts'
import { email, timeZone } from '#server/core/inputs.ts'
import { followClosed, isOfMembers } from '#server/core/reach/followClosed.ts'
import type { Shape } from '#server/core/records/rules.ts'
import {
  configureOrganization,
  publishChart,
  readOrganization,
  saveProcedure,
  saveUnit,
  vacate,
} from '#server/office/organization/changeOrganization.ts'
import { importHistorical } from '#server/office/organization/importHistorical.ts'
import { listSeries, previewSeries, saveSeries } from '#server/office/organization/numberingSeries.ts'
import { correctRecord, readRegistration, registerRecord } from '#server/office/organization/registerRecord.ts'
import { searchRegistry } from '#server/office/organization/searchRegistry.ts'
import { capabilitiesOf, findOrganization, insider } from '#server/office/shared/organization.ts'
import { readAvailability } from '#server/office/shared/readAvailability.ts'

const workspace_id = z.string()
const name = z.string().trim().min(1).max(160)
const counter = z.string().regex(/^\d{1,12}$/)
const reason = z.string().trim().max(2000)

const unit: Shape<OrganizationUnitRecord> = {
  name,
  nameFa: name.optional(),
  localizedNames: z
    .object({
      primary: z.enum(languages),
      translations: z.partialRecord(z.enum(languages), name),
    } satisfies Shape<LocalizedNames>)
    .optional(),
  code: z.string().trim().min(1).max(32),
  parentId: z.string(),
  headEmail: z.union([z.literal(''), email]),
  teamIds: z.array(z.string()).max(300),
  description: z.string().trim().max(2000),
  archived: z.boolean().optional(),
}

const series: Shape<NumberingSeriesFields> = {
  name,
  prefix: z
    .string()
    .trim()
    .regex(prefixPattern)
    .max(40)
    .meta({ examples: ['SAL-OUT'] }),
  unitId: z.string(),
  purpose: z.enum(SERIES_PURPOSES),
  documentKind: z.enum(['', ...NUMBERED_KINDS]),
  start: counter.meta({ examples: ['1000'] }),
  width: z.int().min(1).max(12),
  end: z.union([z.literal(''), counter]),
  warningAt: z.union([z.literal(''), counter]),
  calendar: z.enum(SERIES_CALENDARS),
  timezone: timeZone,
  annualReset: z.boolean(),
  includeYear: z.boolean(),
  allowedEmails: z.array(email).max(1000),
  publicEnabled: z.boolean(),
  status: z.enum(SERIES_STATES),
}

const seriesDraft = z.object({
  ...series,
  id: z.string().optional(),
  revision: z.int().optional(),
} satisfies Shape<SeriesDraft>)
const text = z.string().optional()
const instant = z.iso.datetime({ offset: true })

export default feature(functions, f => {
  // All of it is written by functions alone, which ask who looks after the organization.
  f.record('Organization', {
    fields: {
      enabled: z.boolean(),
      revision: z.int(),
      head_email: text,
      procedure: z.object({ instructions: text }).optional(),
      publication: z
        .object({
          snapshot: z.object({ units: z.array(z.object({ ...unit, id: z.string() })) }),
          published_at: z.string(),
          published_by: z.string(),
        })
        .optional(),
      changed_at: text,
    },
    parent: 'Workspace',
    read: 'VIEW',
    write: 'SYSTEM',
  })
  f.record('OrganizationUnit', { fields: unit, parent: 'Workspace', read: 'MANAGE', write: 'SYSTEM' })
  f.record('NumberingSeries', {
    fields: { ...series, revision: z.int(), counters: z.record(z.string(), z.int()) },
    parent: 'Workspace',
    read: 'VIEW',
    write: 'SYSTEM',
  })
  f.record('OfficialRegistration', {
    fields: {
      entity: z.string(),
      record_id: z.string(),
      seriesId: z.string(),
      number: z.string(),
      counter: z.int(),
      issued_at: instant,
      field_id: text,
      subject: text,
      reason: text,
      provenance: text,
    },
    parent: 'Workspace',
    read: 'MANAGE',
    write: 'SYSTEM',
    index: ['record_id', 'number'],
    search: ['number'],
  })
  f.record('OrganizationEvent', {
    fields: { event: z.enum(ORGANIZATION_EVENTS), subject: text, reason: text },
    parent: 'Workspace',
    read: 'MANAGE',
    write: 'SYSTEM',
  })

  followClosed(f, isOfMembers, vacate)

  f.function('readOrganization', { input: { workspace_id }, access: insider }, (_, c) => readOrganization(c))
  f.function(
    'configureOrganization',
    {
      input: { workspace_id, revision: z.int(), enabled: z.boolean(), head_email: z.union([z.literal(''), email]) },
      access: insider,
    },
    configureOrganization,
  )
  f.function(
    'saveProcedure',
    { input: { workspace_id, instructions: z.string().trim().max(12_000) }, access: insider },
    saveProcedure,
  )
  f.function(
    'saveUnit',
    {
      input: { workspace_id, unit: z.object({ ...unit, id: z.string().optional() }), base: text },
      access: insider,
      once: 'UNIT',
    },
    saveUnit,
  )
  f.function('publishChart', { input: { workspace_id }, access: insider }, (_, c) => publishChart(c))
  f.function('listSeries', { input: { workspace_id }, access: insider }, (_, c) => listSeries(c))
  f.function('previewSeries', { input: { workspace_id, series: seriesDraft }, access: insider }, previewSeries)
  f.function(
    'saveSeries',
    { input: { workspace_id, series: seriesDraft, reason }, access: insider, once: 'SERIES' },
    saveSeries,
  )
  f.function('organizationHistory', { input: { workspace_id }, access: insider }, async (_, c) => {
    const { appoint, numbering } = capabilitiesOf(c, await findOrganization(c))
    return appoint || numbering ? c.asSystem.list('OrganizationEvent', { limit: 500 }) : []
  })
  f.function(
    'searchRegistry',
    { input: { workspace_id, search: z.string().max(200), cursor: text }, access: insider },
    searchRegistry,
  )
  f.function(
    'importHistorical',
    {
      input: {
        workspace_id,
        rows: z
          .array(
            z.object({
              entity: z.string().max(100),
              record_id: z.string().max(100),
              series_id: z.string().max(100),
              number: z.string().max(200),
              counter: z.string().max(20),
              issued_at: z.string().max(40),
              provenance: z.string().trim().min(1).max(500),
            }),
          )
          .min(1)
          .max(MAX_HISTORICAL_ROWS),
        reason: reason.min(1),
        apply: z.boolean(),
        review: text,
      },
      access: insider,
      once: 'REFERENCE_IMPORT',
    },
    importHistorical,
  )
  f.function('registrationAvailability', { input: { workspace_id }, access: insider }, (_, c) => readAvailability(c))

  const entity = z.enum(NUMBERED_KINDS)
  const series_id = z.string().min(1).max(100)
  const reader: Rule<{ entity: NumberedKind; id: string }> = {
    needs: 'workspace',
    check: ({ entity, id }, c) => c.check(entity, id, 'VIEW'),
  }
  f.function('readRegistration', { input: { entity, id: z.string() }, access: reader }, readRegistration)
  f.function(
    'registerRecord',
    {
      input: {
        entity,
        id: z.string(),
        expected_updated_at: z.string(),
        series_ids: z.array(series_id).max(20).optional(),
        selections: z.record(z.string(), series_id).optional(),
        finalize: z.boolean().optional(),
        metadata: z.object({ subject: z.string().max(500).optional(), reason: reason.optional() }).optional(),
      },
      access: reader,
      once: 'REGISTRATION',
    },
    registerRecord,
  )
  f.function(
    'correctRecord',
    {
      input: { entity, id: z.string(), revision: z.int(), reason: reason.min(1) },
      access: reader,
      once: 'REGISTRATION',
    },
    correctRecord,
  )
})
