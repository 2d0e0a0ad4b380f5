import type { InputOf } from '#common/core/functions.ts'
import type { RecordOf, Records } from '#common/core/records.ts'
import type * as functions from '#common/crm/products/functions.ts'
import { waitForTurn } from '#server/core/database/waitForTurn.ts'
import type { Changing } from '#server/core/feature.ts'
import { productCodeInUse, sameUnits } from '#server/crm/products/errors.ts'

const usual = {
  archived: false,
  code: '',
  unitPrice: '0',
  currency: 'IRR',
  unit: '',
  saleEnabled: true,
  purchaseEnabled: false,
}

/** Whoever counts in boxes means one unit of that name. */
function checkUnits({ unit, unitConversions = [] }: Pick<Records['CrmProduct'], 'unit' | 'unitConversions'>) {
  const names = [unit, ...unitConversions.map(each => each.unit)].map(each => each.toLowerCase())
  const twice = names.find((each, at) => names.indexOf(each) < at)
  if (twice !== undefined) throw sameUnits(twice)
}

/** For whoever configures the CRM. */
export async function saveProduct(
  { product_id, revision, ...typed }: InputOf<typeof functions.saveProduct>,
  c: Changing,
): Promise<RecordOf<'CrmProduct'>> {
  if (typed.code) {
    // Two could take the same code at once.
    await waitForTurn(c.queries, `product codes of ${c.caller.workspace}`)
    const same = await c.asSystem.list('CrmProduct', { query: { code: typed.code } })
    const other = same.find(({ id }) => id !== product_id)
    if (other) throw productCodeInUse(other.name)
  }
  if (!product_id) {
    checkUnits({ ...usual, ...typed })
    return c.asSystem.create('CrmProduct', { ...usual, ...typed })
  }
  const change = (product: RecordOf<'CrmProduct'>) => {
    if (typed.unit !== undefined || typed.unitConversions) checkUnits({ ...product, ...typed })
    return typed
  }
  return c.asSystem.update('CrmProduct', product_id, change, revision)
}
