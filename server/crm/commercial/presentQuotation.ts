import { multiplyDecimals, toDecimal, trimDecimal } from '#common/core/decimals.ts'
import { isSame } from '#common/core/isSame.ts'
import { itemFieldsOf } from '#common/crm/commercial/itemFields.ts'
import type {
  PresentationMoney,
  PresentedAttribute,
  QuotationDocument,
  QuotationLine,
} from '#common/crm/commercial/records.ts'
import { ownFieldsOf } from '#common/crm/properties/ownField.ts'
import type { PropertyMoney } from '#common/crm/properties/propertyTypes.ts'
import type { CrmField } from '#common/crm/records/fields.ts'
import type { Reading } from '#server/core/feature.ts'
import { itemFieldGone, sellerUnknown } from '#server/crm/commercial/errors.ts'
import { listCrmPeople } from '#server/crm/foundation/shared/access/crmPeople.ts'
import { checkValue } from '#server/crm/properties/shared/checkValue.ts'
import { MOST_PROPERTIES, openFormulas } from '#server/crm/properties/shared/ownValues.ts'
import { schemaOf } from '#server/crm/records/shared/fieldShape.ts'

/** What the customer reads beside the sums. Nothing if there is nothing to say. `before` is what it was made from. */
export async function presentQuotation(
  document: QuotationDocument,
  displayUnit: 'TOMAN' | undefined,
  before: QuotationDocument | undefined,
  c: Reading,
) {
  const { lines, currency, seller_email } = document
  const money = displayUnit && currency === 'IRR' ? inToman(document) : undefined
  const [seller] = seller_email ? await listCrmPeople(c, [seller_email]) : []
  if (seller_email && !seller) throw sellerUnknown()
  const lineKinds = lines.flatMap(({ id, itemKind }) => (itemKind ? { lineId: id, kind: itemKind } : []))
  const attributes = await presentAttributes(lines, before, c)
  if (!money && !seller && !lineKinds.length && !attributes.length) return
  return {
    ...(money && { money, displayUnit }),
    ...(seller && { seller: seller.full_name || seller.email }),
    lineKinds,
    attributes,
  }
}

/** Exactly one tenth. */
function inToman({ lines, charges, breakdown, total }: QuotationDocument): PresentationMoney {
  const tenth = <Amounts extends object>(amounts: Amounts) =>
    Object.fromEntries(
      Object.entries(amounts).flatMap(([name, amount]) =>
        amount === undefined || amount === null ? [] : [[name, trimDecimal(multiplyDecimals(amount as string, '0.1'))]],
      ),
    ) as Amounts
  return {
    currency: 'TOMAN',
    ...tenth({ total }),
    lines: lines.map(({ unitPrice, discountAmount, lineDiscount, documentDiscount, total }) =>
      tenth({ unitPrice, discountAmount, lineDiscount, documentDiscount, total }),
    ),
    charges: charges?.map(({ amount, documentDiscount, total }) => tenth({ amount, documentDiscount, total })),
    breakdown: tenth(breakdown!),
  }
}

/** A field may be gone since, or no longer take what an item says there. That stays as customers have read it, until somebody changes it. */
function findKept({ id, attributes = {} }: QuotationLine, before: QuotationDocument | undefined) {
  const known = before?.lines.find(line => line.id === id)?.attributes ?? {}
  return (before?.presentation?.attributes ?? []).filter(
    ({ lineId, key }) => lineId === id && Object.hasOwn(attributes, key) && isSame(attributes[key], known[key]),
  )
}

async function presentAttributes(
  lines: readonly QuotationLine[],
  before: QuotationDocument | undefined,
  c: Reading,
): Promise<PresentedAttribute[]> {
  if (!lines.some(({ attributes }) => attributes)) return []
  const properties = await c.asSystem.list('CrmProperty', { sort: 'created_date', limit: MOST_PROPERTIES })
  const fields = itemFieldsOf(ownFieldsOf(properties, 'RECORD'))
  return lines.flatMap(line => {
    const { id, attributes = {} } = line
    const kept = findKept(line, before).filter(({ key }) => {
      const field = fields.find(({ name }) => name === key)
      return !field || !schemaOf(field).safeParse(attributes[key]).success
    })
    const others = Object.keys(attributes).filter(name => !kept.some(({ key }) => key === name))
    if (others.some(name => !fields.some(field => field.name === name))) throw itemFieldGone()
    const values = new Map(
      fields.flatMap(field =>
        others.includes(field.name) ? [[field, checkValue(field, attributes[field.name])]] : [],
      ),
    )
    const compute = openFormulas(
      fields,
      field => values.get(field),
      () => undefined,
    )
    const said = fields.flatMap(field => {
      const value = field.type === 'formula' && values.size ? compute(field) : values.get(field)
      if (value === undefined || value === null) return []
      const [label, labelFa] = field.title
      return { lineId: id, key: field.name, label, labelFa, value: toText(field, value) }
    })
    return [...said, ...kept]
  })
}

function toText({ type }: CrmField, value: unknown): string | boolean {
  if (type === 'choices') return (value as string[]).join(', ')
  if (type === 'price') return `${(value as PropertyMoney).amount} ${(value as PropertyMoney).currency}`
  return typeof value === 'number' ? toDecimal(value) : (value as string | boolean)
}
