import type { Records } from '#common/core/records.ts'
import { isQuantityOf } from '#common/crm/products/units.ts'
import type { Changing } from '#server/core/feature.ts'
import { bundleCurrencies, bundledTwice, productGone, quantityTooFine } from '#server/crm/commercial/errors.ts'

/** What a bundle holds can be offered together: products that are there, in one currency. */
export async function checkBundle(components: Records['CrmProductBundle']['components'] | undefined, c: Changing) {
  if (!components) return
  const ids = components.map(({ productId }) => productId)
  const found = await c.list('CrmProduct', { query: { id: ids }, limit: ids.length })
  const products = new Map(found.map(product => [product.id, product]))
  for (const [at, { productId, quantity }] of components.entries()) {
    const product = products.get(productId)
    if (!product) throw productGone('…')
    if (product.archived) throw productGone(product.name)
    if (ids.indexOf(productId) < at) throw bundledTwice(product.name)
    if (!isQuantityOf(product, quantity)) throw quantityTooFine(product.name)
  }
  // What it costs there is asked for as if each were chosen alone.
  if (new Set(found.map(({ currency }) => currency)).size > 1) throw bundleCurrencies()
}
