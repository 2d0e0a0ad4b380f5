import { useState } from 'react'
import { useAnswer } from '#client/core/data/useAnswer.ts'
import { pricingSources } from '#client/crm/commercial/data.ts'
import type { TypedLine } from '#client/crm/commercial/typedLines.ts'
import type { ProductPrices } from '#common/crm/commercial/pricing/priceSources.ts'

type Prices = ReadonlyMap<string, ProductPrices>

interface Asked {
  /** Of which this is a new version: the price books that it names go on, also for those who can not open them. */
  record_id?: string
  customer_id: string
  currency: string
  lines: readonly TypedLine[]
}

/** What the products of a quotation cost this customer now. Whatever changes that, the items follow. */
export function usePrices({ record_id, customer_id, currency, lines }: Asked) {
  const wanted = new Map(
    lines.flatMap(({ productId, source }) =>
      productId
        ? [[`${productId} ${source?.bookId ?? ''}`, { id: productId, book_id: source?.bookId || undefined }] as const]
        : [],
    ),
  )
  const about = [customer_id, currency].join()
  const { answer, error, reload } = useAnswer(
    async () => {
      const products = [...wanted.values()]
      const asked = { record_id, customer_id: customer_id || undefined, currency, products }
      return { about, prices: products.length ? await pricingSources({ ...asked, __fresh: true }) : [] }
    },
    ({ entity }) => entity === 'CrmProduct' || entity === 'CrmPriceBook',
    [about, ...[...wanted.keys()].toSorted()].join(),
  )
  /** With one more product, the others keep their prices until the answer is there. */
  const [last, setLast] = useState<{ from?: typeof answer; about: string; prices: Prices }>({
    about,
    prices: new Map(),
  })
  if (answer && answer !== last.from)
    setLast({ from: answer, about: answer.about, prices: new Map(answer.prices.map(each => [each.product.id, each])) })
  return { prices: last.about === about ? last.prices : (new Map() as Prices), error, reload }
}
