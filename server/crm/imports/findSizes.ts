import { groupBy } from '#common/core/groupBy.ts'
import type { RecordOf } from '#common/core/records.ts'
import { toLatinDigits } from '#common/core/text/numbers.ts'
import { nameKey, sourceKey } from '#common/crm/imports/records.ts'
import type { Reading } from '#server/core/feature.ts'
import { toRecords } from '#server/core/records/lean.ts'
import {
  ANY_OF_SEVERAL,
  DETAILS,
  type Details,
  detailOf,
  detailsIn,
  isCode,
  numberOf,
} from '#server/crm/imports/giveOwnIds.ts'
import type { PlannedRow } from '#server/crm/imports/planRows.ts'

interface Product extends Details {
  id: string
  name: string
  /** As the keys of a row say it, or "". */
  code: string
  /** By what its source knows it: see `sourceKey`. */
  keys: readonly string[]
  /** The number that it had among others, or 0 if it had none, or several since. */
  place: number
}
interface Listed extends Details {
  line: number
  name: string
  keys: readonly string[]
}

/**
 * The sizes of a shirt are called alike, and neither their name nor a number that only counts them says which is which in the next list. Each is
 * known by its code, or by what tells it from the others: its description, its unit or both. What nothing tells apart is known by its place, as long
 * as all stand as before. A person decides on all others. Answers the IDs of the rows that need another one, by their lines.
 */
export async function findSizes(
  run: Pick<RecordOf<'CrmImport'>, 'source' | 'constants' | 'columns'>,
  parts: AsyncIterable<readonly PlannedRow[]>,
  c: Pick<Reading, 'lean'>,
): Promise<ReadonlyMap<number, string>> {
  const products = groupBy(await findProductsOf(run.source, c), ({ name }) => name)
  const rows: Listed[] = []
  if (products.size)
    for await (const part of parts)
      for (const row of part) {
        const { line, title, external_id, keys } = row
        const name = nameKey(title ?? '')
        if (!external_id || isCode(external_id, keys) || !products.has(name)) continue
        rows.push({ line, name, keys, description: detailOf(row, 'description'), unit: detailOf(row, 'unit') })
      }
  // A list without units does not say that something has none.
  const isSaid = (detail: keyof Details) => run.columns.includes(detail) && detailsIn(run).includes(detail)
  const ids = [...groupBy(rows, ({ name }) => name)].flatMap(([name, sizes]) => {
    const all = products.get(name)!
    if (all.length + sizes.length === 2) {
      const [[product], [row]] = [all as [Product], sizes as [Listed]]
      // The only one is known by its name, whatever its description says by now, unless products from elsewhere have that too.
      const isAlike = !product.place && !row.keys[1] && DETAILS.every(detail => product[detail] === row[detail])
      return isAlike ? [[row.line, product.id] as const] : []
    }
    const known = run.columns.includes('code') ? all.filter(({ code }) => !code) : all
    const said = sizes.filter(({ keys }) => keys.length === 1)
    const telling = DETAILS.filter(detail => [known, said].some(each => new Set(each.map(one => one[detail])).size > 1))
    const detailsOf = (each: Details) => telling.map(detail => each[detail]).join(' ')
    const areInPlace =
      said.length === known.length &&
      known.every((product, at) => product.place && detailsOf(product) === detailsOf(said[at]!))
    const inPlace = new Map(areInPlace ? said.map((row, at) => [row, known[at]!]) : [])
    const [saidBy, knownBy] = [groupBy(said, detailsOf), groupBy(known, detailsOf)]
    const coded = new Map(all.map(product => [product.code, product]))
    function findProduct(row: Listed) {
      if (!telling.every(isSaid) || inPlace.has(row)) return inPlace.get(row)
      const alike = knownBy.get(detailsOf(row)) ?? []
      return alike.length === 1 && saidBy.get(detailsOf(row))!.length === 1 ? alike[0] : undefined
    }
    return sizes.flatMap((row): [number, string][] => {
      const [own, code] = row.keys
      const product = code ? coded.get(code) : findProduct(row)
      if (product?.keys.includes(own!)) return []
      return [[row.line, code?.slice('code '.length) ?? product?.id ?? ANY_OF_SEVERAL]]
    })
  })
  return new Map(ids)
}

/** All products that a source has brought, in the order of its numbers. */
async function findProductsOf(source: string, c: Pick<Reading, 'lean'>): Promise<Product[]> {
  const begin = sourceKey('PRODUCT', source, '')
  const where = [{ field: 'key' as const, texts: [begin], isPart: true }]
  const links = toRecords(await c.lean('CrmLinkedSource', ['key', 'product_id'], { where }))
  const linksOf = groupBy(
    links.filter(({ key }) => key.startsWith(begin)),
    ({ product_id }) => product_id!,
  )
  const fields = ['id', 'name', 'code', 'description', 'unit'] as const
  const products = toRecords(await c.lean('CrmProduct', fields, { query: { id: [...linksOf.keys()] } }))
  return products
    .map(({ id, name, code, description, unit }) => {
      const keys = linksOf.get(id)!.map(({ key }) => key)
      const numbers = keys.map(key => numberOf(key.slice(begin.length))).filter(Boolean)
      const details = { description: nameKey(description ?? ''), unit: nameKey(unit ?? '') }
      const place = numbers.length === 1 ? numbers[0]! : 0
      return { id, name: nameKey(name), code: code ? `code ${toLatinDigits(code)}` : '', ...details, keys, place }
    })
    .sort((one, other) => one.place - other.place)
}
