import type { RecordOf } from '#common/core/records.ts'
import type { QuotationCharge, QuotationDocument, QuotationLine } from '#common/crm/commercial/records.ts'

const pick = <Fields extends object, Name extends keyof Fields>(fields: Fields, names: readonly Name[]) =>
  Object.fromEntries(names.flatMap(name => (fields[name] === undefined ? [] : [[name, fields[name]]]))) as Pick<
    Fields,
    Name
  >

const duties = ['taxBps', 'levyBps', 'taxBase', 'levyBase', 'documentDiscountEligible', 'documentDiscount'] as const

const lineOf = (line: QuotationLine): QuotationLine =>
  pick(line, [
    ...duties,
    'id',
    'name',
    'unit',
    'quantity',
    'unitPrice',
    'discountBps',
    'discountAmount',
    'lineDiscount',
    'description',
    'itemKind',
    'total',
  ])
const chargeOf = (charge: QuotationCharge): QuotationCharge =>
  pick(charge, [...duties, 'id', 'label', 'basis', 'amount', 'rateBps', 'total'])

/** What leaves the workspace of a version: what its PDF says too, and no address of a colleague nor the id of another quotation. */
export function offeredDocument({
  snapshot,
  registration,
}: Pick<RecordOf<'CrmQuoteVersion'>, 'snapshot' | 'registration'>): QuotationDocument {
  const number = registration?.number ?? snapshot.registration?.number
  return {
    ...pick(snapshot, [
      'calculationVersion',
      'title',
      'issuer',
      'customer',
      'currency',
      'validUntil',
      'documentDiscount',
      'breakdown',
      'total',
      'terms',
      'recurrence',
      'amends',
      'presentation',
    ]),
    ...(number && { registration: { number } }),
    lines: snapshot.lines.map(lineOf),
    ...(snapshot.charges && { charges: snapshot.charges.map(chargeOf) }),
  }
}
