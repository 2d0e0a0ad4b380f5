import type { RecordOf } from '#common/core/records.ts'
import { joinFacts } from '#common/core/text/joinFacts.ts'
import { pickLanguageText } from '#common/core/text/language.ts'
import type { CustomerContactPoint } from '#common/crm/customers/records.ts'
import { searchForCustomers } from '#common/crm/customers/searchForCustomers.ts'
import { exportFields, targetOfSource } from '#common/crm/exports/exportFields.ts'
import type { ExportDefinition, ExportSource } from '#common/crm/exports/records.ts'
import { closedFields } from '#common/crm/governance/fieldAccess.ts'
import { ownIdHeads } from '#common/crm/imports/ownIds.ts'
import { ownFieldsOf } from '#common/crm/properties/ownField.ts'
import type { PropertyReference } from '#common/crm/properties/propertyTypes.ts'
import { type CrmField, fieldTitle } from '#common/crm/records/fields.ts'
import type { Reading } from '#server/core/feature.ts'
import { readTimeZone } from '#server/core/jobs/forEachRecord.ts'
import { type Lean, toRecords } from '#server/core/records/lean.ts'
import { findContactPoints } from '#server/crm/customers/shared/findContactPoints.ts'
import { findCustomersOf } from '#server/crm/customers/shared/findCustomersOf.ts'
import { textIn } from '#server/crm/exports/copy.ts'
import { nothingToExport } from '#server/crm/exports/errors.ts'
import { openFieldWords, type Reader } from '#server/crm/exports/shared/openFieldWords.ts'
import { type Holder, MOST_PROPERTIES, readOwnValues } from '#server/crm/properties/shared/ownValues.ts'
import { findReferences } from '#server/crm/properties/shared/references.ts'
import { findReplaced } from '#server/crm/records/shared/findReplaced.ts'
import { openRecordSearch } from '#server/crm/records/shared/openRecordSearch.ts'
import { findAudience } from '#server/crm/segments/shared/findAudience.ts'

/** So many rows are read together: others have their turn in between. */
export const ROWS_AT_ONCE = 500

export interface Export {
  /** What the segment or the saved view is called. */
  name?: string
  /** What makes a row each, the newest first. */
  ids: string[]
  /** When the first of them was added. */
  newest?: string
  /** False if nobody knows who belongs to the segment. */
  isComplete: boolean
  fields: readonly CrmField[]
  /** All that the person could choose, by name. */
  allowed: string[]
}

const dated = ['id', 'created_date'] as const
/** To put more of them in order would keep others waiting. */
const MOST_SORTED = 100_000
function newestFirst(lean: Lean<'CrmCustomer' | 'CrmRecord' | 'CrmProduct', (typeof dated)[number]>, until?: string) {
  const rows = toRecords(lean).filter(({ created_date }) => !until || created_date <= until)
  // They are written so that the later one is the larger text.
  if (rows.length <= MOST_SORTED) rows.sort((one, other) => (one.created_date < other.created_date ? 1 : -1))
  return { ids: rows.map(({ id }) => id), newest: rows[0]?.created_date }
}

/**
 * What a file would hold for the caller: the rows that they may read today, and the fields that they may take out. `maker`: in whose name
 * a segment or a saved view is read, if that may be somebody's own.
 */
export async function openExport(definition: ExportDefinition, c: Reading, maker: Reading = c): Promise<Export> {
  const { source, columns } = definition
  const { permissions } = c.caller
  const properties = await c.asSystem.list('CrmProperty', { sort: 'created_date', limit: MOST_PROPERTIES })
  const all = exportFields(source, {
    own: ownFieldsOf(properties, targetOfSource(source)),
    closed: { read: closedFields(permissions, 'read'), export: closedFields(permissions, 'export') },
  })
  const fields = columns
    ? all.filter(({ name, partOf }) => columns.includes(partOf ?? name) || columns.includes(name))
    : all
  if (!fields.length) throw nothingToExport()
  return { ...(await findRows(definition, c, maker)), fields, allowed: all.map(({ name }) => name) }
}

async function findRows(
  { source, segment_id, view_id, customers = {}, products, until }: ExportDefinition,
  c: Reading,
  maker: Reading,
): Promise<Omit<Export, 'fields' | 'allowed'>> {
  if (source === 'PRODUCTS') {
    const { text, marks, ...query } = products ?? { archived: false }
    return { ...newestFirst(await c.lean('CrmProduct', dated, { query, text, marks }), until), isComplete: true }
  }
  if (source === 'CUSTOMERS') {
    const segment = segment_id ? await maker.get('CrmSegment', segment_id) : undefined
    const audience = segment && (await findAudience(segment.definition, c))
    const isComplete = audience?.isComplete ?? true
    if (audience?.ids.length === 0) return { name: segment?.name, ids: [], isComplete }
    const search = searchForCustomers(customers)
    const query = { ...search.query, ...(audience && { id: audience.ids }) }
    const found = newestFirst(await c.lean('CrmCustomer', dated, { ...search, query }), until)
    return { name: segment?.name, ...found, isComplete }
  }
  const view = view_id ? await maker.get('CrmSavedView', view_id) : undefined
  const searchFor = await openRecordSearch(c, await readTimeZone(c.queries, c.caller.workspace))
  return {
    name: view?.name,
    ...newestFirst(await c.lean('CrmRecord', dated, searchFor(source, view?.filters ?? {})), until),
    isComplete: true,
  }
}

/** The ids with which these files begin: by them, each row is known when it comes back. */
const idsOfSource: Partial<Record<ExportSource, readonly (keyof typeof ownIdHeads)[]>> = {
  CUSTOMERS: ['CUSTOMER'],
  DEAL: ['DEAL', 'CUSTOMER'],
  PRODUCTS: ['PRODUCT'],
}

/** Numbers and addresses have a column each. */
const contactColumns = [
  ['PHONE', 'Phone'],
  ['EMAIL', 'Email'],
] as const

/** A number with its country, wherever somebody reads it. */
const sayContact = ({ kind, value, normalized_value, extension }: CustomerContactPoint) =>
  kind === 'PHONE' ? joinFacts([normalized_value || value, extension && `ext. ${extension}`], ' ') : value

/** Writes the rows of a file, as the caller may read them by now. Whatever has gone meanwhile is left out. */
export async function openRows({ source }: ExportDefinition, fields: readonly CrmField[], reader: Reader, c: Reading) {
  const t = textIn(reader.language)
  const say = await openFieldWords(reader, c)
  const head = fields.flatMap(field =>
    field.type === 'contacts' ? contactColumns.map(([, title]) => t(title)) : fieldTitle(field, reader.language),
  )
  const kind = source === 'CUSTOMERS' ? 'CrmCustomer' : source === 'PRODUCTS' ? 'CrmProduct' : 'CrmRecord'
  // A deal says itself whose it is, once it comes back.
  const isOfNobody = source === 'DEAL' && closedFields(c.caller.permissions, 'export').includes('customer_id')
  const idHeads = (idsOfSource[source] ?? [])
    .slice(0, isOfNobody ? 1 : undefined)
    .map(of => pickLanguageText(reader.language, ...ownIdHeads[of]))

  async function readRows(ids: readonly string[]): Promise<string[][]> {
    const found: Holder[] = await c.list(kind, { query: { id: [...ids] }, limit: ids.length })
    const own = await readOwnValues(kind, found, c)
    const customers = kind === 'CrmRecord' ? await findCustomersOf(found as RecordOf<'CrmRecord'>[], c) : undefined
    const names = await nameThings()
    const replaced = source === 'QUOTE' ? await findReplaced(c, [...ids]) : []
    const reached = kind === 'CrmCustomer' ? await findContactPoints(found as RecordOf<'CrmCustomer'>[], c) : undefined
    const held = new Map(
      found.map(holder => [
        holder.id,
        { ...holder, ...(reached && { contact_points: reached.get(holder.id) }), ...own.get(holder.id)!.values },
      ]),
    )
    return ids.flatMap(id => {
      const values = held.get(id) as Record<string, unknown> | undefined
      if (!values) return []
      const customer_id = values.customer_id as string
      // All deals of a customer name the same one.
      const idCells = [id, customers?.get(customer_id)?.id ?? customer_id].slice(0, idHeads.length)
      const cells = fields.flatMap(field => {
        const said = cellsOf(field, values[field.name], names)
        // What the customer has accepted in its place stands in another row.
        const isOver = field.name === 'status' && values.status === 'ACCEPTED' && replaced.includes(id)
        return isOver ? [joinFacts([...said, t('Amended')])] : said
      })
      return [[...idCells, ...cells]]
    })

    async function nameThings() {
      const names = new Map([...(customers ?? [])].map(([id, { name }]) => [id, name]))
      const references = fields.flatMap(({ name, type }) =>
        type === 'reference'
          ? [...own.values()].flatMap(({ values }) => (values[name] as PropertyReference) ?? [])
          : [],
      )
      for (const { entity_id, title } of references.length ? await findReferences(references, c) : [])
        names.set(entity_id, title)
      return names
    }
  }
  function cellsOf(field: CrmField, value: unknown, names: ReadonlyMap<string, string>) {
    if (field.type !== 'contacts') return [say(field, value, names)]
    const points = (value ?? []) as CustomerContactPoint[]
    return contactColumns.map(([kind]) =>
      points.flatMap(point => (point.kind === kind ? sayContact(point) : [])).join(', '),
    )
  }
  return { head: [...idHeads, ...head], readRows }
}
