import { isRecord } from '#common/core/isRecord.ts'
import type { Records } from '#common/core/records.ts'
import { instantIn } from '#common/core/text/timeZones.ts'
import { CUSTOMER_KINDS, type CrmCustomerKind } from '#common/crm/customers/records.ts'
import { RELATIONSHIP_ROLES, type RelationshipRole } from '#common/crm/customers/relationships.ts'
import type { ImportProblem } from '#common/crm/imports/importProblems.ts'
import type { SourceTable } from '#common/crm/imports/readSource.ts'
import {
  type ImportConstants,
  type ImportedCustomer,
  type ImportInput,
  sourceKey,
} from '#common/crm/imports/records.ts'
import { readCell, type SourceColumn } from '#common/crm/imports/sourceColumns.ts'
import { formatOf, type SourceFormat, type SourceFormatId } from '#common/crm/imports/sourceFormats.ts'
import type { CrmField } from '#common/crm/records/fields.ts'
import { isAmount } from '#common/crm/records/isAmount.ts'
import { type Notation, parseImportDay, parseImportInstant } from '#common/transfer/importValues.ts'
import { normalizeContact } from '#server/crm/customers/shared/normalizeContact.ts'
import { schemaOf } from '#server/crm/records/shared/fieldShape.ts'

export interface ImportPlan {
  format: SourceFormatId
  source: string
  columns: readonly string[]
  constants: ImportConstants
  /** What the columns can be, with the fields of the workspace. */
  known: readonly SourceColumn[]
  /** The fields of the workspace themselves. */
  own: readonly CrmField[]
  /** What another system calls the fields of the workspace and the stages of its deals: our names and ids by theirs. */
  names: { fields: Record<string, string>; stages: Record<string, string> }
  /** In which days and times are read that do not say it. */
  timeZone: string
}

/** A row as it will wait for a decision, but for what the workspace has already. The first of its `keys` is its `sourceKey`. */
export type PlannedRow = Pick<
  Records['CrmImportRow'],
  'line' | 'external_id' | 'title' | 'input' | 'problem' | 'keys' | 'likeness'
>

interface Cells {
  /** What stands in the column that is this. */
  text: (name: string) => string
  value: (column: SourceColumn) => unknown
}

/** Found in what a row says. */
class Misfit extends Error {
  problem: ImportProblem
  constructor(code: ImportProblem['code'], about?: string) {
    super(code)
    this.problem = { code, about }
  }
}

/** No id, name, number or address is longer, and the database finds nothing by long texts. */
const MOST_LETTERS = 200

/** What each row of a file wants. None of it is lost: what is wrong says why. */
export function planRows(table: SourceTable, plan: ImportPlan): PlannedRow[] {
  const format = formatOf(plan.format)
  const names = format.header ?? plan.columns
  const notation: Notation = { timeZone: plan.timeZone, hasDecimalCommas: table.hasDecimalCommas, isDayFirst: true }
  const seen = new Map<string, number>()
  const holders = new Map<string, number>()
  return table.rows.map((row, at) => {
    const line = table.lines[at]!
    const cells = openCells(row, names, format, notation, plan.constants)
    // The code of a product is an id too.
    const { id_from = format.kind === 'PRODUCT' ? 'code' : 'external_id' } = plan.constants
    const external_id = safeText(cells, 'external_id') || safeText(cells, id_from)
    const key = sourceKey(format.kind, plan.source, external_id)
    const { input, title, keys = [], problem } = readInput(cells, format, plan, notation)
    const twin = external_id ? seen.get(key) : undefined
    seen.set(key, seen.get(key) ?? line)
    // What two rows tell of the same customer is no twin.
    const own = ['CUSTOMER', 'PRODUCT'].includes(format.kind) ? keys : []
    const alike = own.map(each => holders.get(each)).find(each => each !== undefined)
    for (const each of own) holders.set(each, holders.get(each) ?? line)
    return {
      line,
      external_id,
      title,
      input,
      keys: [key, ...keys],
      problem: external_id
        ? twin === undefined
          ? problem
          : { code: 'SAME_ID', about: String(twin) }
        : { code: 'NO_ID' },
      likeness: alike === undefined ? undefined : { by: 'ROW', row: alike },
    }
  })
}

function openCells(
  row: readonly string[],
  names: readonly string[],
  { isSnapshot }: SourceFormat,
  notation: Notation,
  { currency }: ImportConstants,
): Cells {
  const text = (name: string) => {
    const cell = row[names.indexOf(name)]?.trim() ?? ''
    return isSnapshot && cell ? readJsonText(cell) : cell
  }
  return {
    text,
    value(column) {
      const cell = text(column.name)
      if (!cell) return
      const value = readCell(column, cell, notation, text('currency').toUpperCase() || currency)
      if (value === undefined) throw new Misfit('VALUE', column.title[0])
      return value
    },
  }
}

function readJsonText(cell: string) {
  const value = readJson(cell)
  if (typeof value !== 'string') throw new Misfit('VALUE')
  return value
}
function readJson(text: string): unknown {
  try {
    return JSON.parse(text)
  } catch {
    throw new Misfit('VALUE', 'JSON')
  }
}

interface Read {
  input: ImportInput
  title: string
  /** By which the same is found again: numbers and addresses. */
  keys?: string[]
  problem?: ImportProblem
}

function readInput(cells: Cells, format: SourceFormat, plan: ImportPlan, notation: Notation): Read {
  try {
    switch (format.kind) {
      case 'CUSTOMER':
        return readCustomer(cells, plan)
      case 'PRODUCT':
        return readProduct(cells, plan)
      case 'HISTORY':
        return readEvent(cells, plan, notation)
      case 'RELATIONSHIP':
        return readRelationship(cells, plan)
    }
  } catch (error) {
    if (!(error instanceof Misfit)) throw error
    return { input: {}, title: safeText(cells, 'name') || safeText(cells, 'display_name'), problem: error.problem }
  }
}
/** Also of a cell that is no JSON, where it should be. */
function safeText({ text }: Cells, name: string) {
  try {
    return text(name).slice(0, 200)
  } catch {
    return ''
  }
}

/** The values of the fields that the workspace has defined. */
function readOwn(cells: Cells, { known, own }: ImportPlan) {
  const values: Record<string, unknown> = {}
  for (const column of known) {
    if (!column.own) continue
    const value = cells.value(column)
    if (value !== undefined) values[column.name] = checkOwn(own, column.name, value)
  }
  return Object.keys(values).length ? values : undefined
}
function checkOwn(own: readonly CrmField[], name: string, value: unknown) {
  const field = own.find(each => each.name === name)
  const { success, data } = field ? schemaOf(field).safeParse(value) : { success: false, data: undefined }
  if (!success) throw new Misfit('VALUE', field?.title[0] ?? name)
  return data
}

function readCustomer(cells: Cells, plan: ImportPlan): Read {
  const { constants, known, format } = plan
  const { text } = cells
  const name = text('name') || text('display_name')
  const kindColumn = known.find(column => column.name === 'kind')!
  const customer: ImportedCustomer = {
    kind: constants.kind ?? 'PERSON',
    name,
    contact_points: [
      ...(text('phone') ? [{ kind: 'PHONE', value: text('phone'), country: constants.country } as const] : []),
      ...(text('email') ? [{ kind: 'EMAIL', value: text('email') } as const] : []),
    ],
  }
  const keys: string[] = []
  const read = (problem?: ImportProblem): Read => ({ input: { customer }, title: name.slice(0, 200), keys, problem })
  for (const contact of customer.contact_points) {
    const key = contact.value.length > MOST_LETTERS ? '' : normalizeContact(contact)
    if (key) keys.push(key)
    else return read({ code: contact.kind })
  }
  if (!name) return read({ code: 'NO_NAME' })
  if (name.length > 200) return read({ code: 'NAME_LONG' })
  try {
    if (text('kind')) customer.kind = cells.value(kindColumn) as CrmCustomerKind
    customer.own = readOwn(cells, plan)
    if (format === 'RIRIDA_GROWTH_CSV_V1') Object.assign(customer, readDeal(cells, plan))
  } catch (error) {
    if (error instanceof Misfit) return read(CUSTOMER_KINDS.includes(customer.kind) ? error.problem : { code: 'KIND' })
    throw error
  }
  return read()
}

/** What else stands beside a customer in a file of deals. */
function readDeal({ text }: Cells, { own, names }: ImportPlan): Pick<ImportedCustomer, 'own' | 'deal' | 'left_out'> {
  const given = text('properties_json') ? readJson(text('properties_json')) : {}
  if (!isRecord(given)) throw new Misfit('VALUE', 'properties_json')
  const [known, unknown] = [true, false].map(isKnown =>
    Object.keys(given).filter(key => !!names.fields[key] === isKnown),
  )
  const values = known!.map(key => [names.fields[key], checkOwn(own, names.fields[key]!, given[key])])
  const [title, stage, amount, currency] = ['title', 'stage', 'amount', 'currency'].map(text) as [
    string,
    string,
    string,
    string,
  ]
  if (title && !names.stages[stage]) throw new Misfit('STAGE', stage)
  if (amount && (!isAmount(amount) || !/^[A-Z]{3}$/.test(currency))) throw new Misfit('VALUE', 'amount')
  return {
    ...(values.length && { own: Object.fromEntries(values) as Record<string, unknown> }),
    ...(unknown!.length && { left_out: unknown }),
    ...(title && {
      deal: { title: title.slice(0, 200), stage_id: names.stages[stage]!, ...(amount && { amount, currency }) },
    }),
  }
}

function readProduct(cells: Cells, plan: ImportPlan): Read {
  const { text } = cells
  const name = text('name')
  const fields: Record<string, unknown> = {}
  for (const column of plan.known) {
    if (column.own || column.name === 'external_id' || column.name === 'name') continue
    const value = cells.value(column)
    if (value !== undefined) fields[column.name] = value
  }
  const { currency, unit } = plan.constants
  const given = text('properties_json') ? readSnapshot(text('properties_json'), plan.own) : readOwn(cells, plan)
  const code = text('code')
  return {
    input: { product: { name, fields: { currency, unit, ...fields }, own: given } },
    title: name.slice(0, 200),
    keys: code ? [`code ${code.slice(0, MOST_LETTERS)}`] : [],
    problem: name ? (name.length > 200 ? { code: 'NAME_LONG' } : undefined) : { code: 'NO_NAME' },
  }
}

/** What a product of another workspace holds in the fields that this one has defined under the same keys. */
function readSnapshot(json: string, own: readonly CrmField[]) {
  const given = readJson(json)
  if (!isRecord(given)) throw new Misfit('VALUE', 'properties_json')
  const values = Object.entries(given).flatMap(([key, property]) =>
    isRecord(property) && property.present && own.some(({ name }) => name === `own_${key}`)
      ? [[`own_${key}`, checkOwn(own, `own_${key}`, property.value)]]
      : [],
  )
  return values.length ? (Object.fromEntries(values) as Record<string, unknown>) : undefined
}

function readEvent({ text }: Cells, { source, timeZone }: ImportPlan, notation: Notation): Read {
  const customer_external_id = text('customer_external_id').slice(0, MOST_LETTERS)
  const [event_type, summary] = [text('event_type'), text('summary')]
  const [details, when] = [text('details'), text('occurred_at')]
  const occurred = readInstant(when, timeZone, notation)
  const event = {
    customer_external_id,
    event_type,
    summary,
    occurred_at: occurred ?? when,
    ...(details && { details }),
  }
  const isLong = event_type.length > 120 || summary.length > 500 || details.length > 10_000
  return {
    input: { event },
    title: summary.slice(0, 200),
    keys: [sourceKey('CUSTOMER', source, customer_external_id)],
    problem: !occurred
      ? { code: 'TIME' }
      : !customer_external_id || !event_type || !summary || isLong
        ? { code: 'TEXT' }
        : undefined,
  }
}

/** An instant that has passed. Without a time zone it is read by the clocks of the workspace. */
function readInstant(text: string, timeZone: string, notation: Notation) {
  const isExact = /([zZ]|[+-]\d{2}:?\d{2})$/.test(text)
  const day = isExact ? undefined : parseImportDay(text, notation)
  const [time] = /\d{1,2}:\d{2}(:\d{2})?/.exec(text) ?? []
  const instant = isExact
    ? parseImportInstant(text)
    : day
      ? instantIn(timeZone, day, time?.padStart(5, '0') ?? '00:00')
      : null
  return instant && instant.getTime() <= Date.now() ? instant.toISOString() : undefined
}

function readRelationship({ text }: Cells, { source }: ImportPlan): Read {
  const role = text('role') as RelationshipRole
  const from_external_id = text('from_external_id').slice(0, MOST_LETTERS)
  const to_external_id = text('to_external_id').slice(0, MOST_LETTERS)
  return {
    input: { relationship: { role, from_external_id, to_external_id } },
    title: `${from_external_id} → ${to_external_id}`.slice(0, 200),
    keys: [from_external_id, to_external_id].map(id => sourceKey('CUSTOMER', source, id)),
    problem: !RELATIONSHIP_ROLES.includes(role)
      ? { code: 'ROLE' }
      : from_external_id && to_external_id && from_external_id !== to_external_id
        ? undefined
        : { code: 'TEXT' },
  }
}
