import type { ExportSource } from '#common/crm/exports/records.ts'
import type { FieldAction } from '#common/crm/governance/fieldAccess.ts'
import type { PropertyTarget } from '#common/crm/properties/records.ts'
import { type CrmField, fieldsOf } from '#common/crm/records/fields.ts'

/** What all products hold. */
const productFields: readonly CrmField[] = [
  { name: 'name', title: ['Name', 'نام', 'Ad'], type: 'text', uses: [] },
  { name: 'code', title: ['Code', 'کد', 'Kod'], type: 'text', uses: [] },
  { name: 'kind', title: ['Kind', 'نوع', 'Tür'], type: 'word', uses: [] },
  { name: 'unitPrice', title: ['Unit price', 'قیمت واحد', 'Birim fiyat'], type: 'money', uses: [] },
  { name: 'currency', title: ['Currency', 'واحد پول', 'Para birimi'], type: 'currency', uses: [], partOf: 'unitPrice' },
  { name: 'unit', title: ['Unit', 'واحد', 'Birim'], type: 'text', uses: [] },
  { name: 'brand', title: ['Brand', 'برند', 'Marka'], type: 'text', uses: [] },
  { name: 'origin', title: ['Origin', 'مبدأ', 'Menşe'], type: 'text', uses: [] },
  { name: 'description', title: ['Description', 'توضیحات', 'Açıklama'], type: 'textarea', uses: [] },
  { name: 'saleEnabled', title: ['For sale', 'برای فروش', 'Satış için'], type: 'flag', uses: [] },
  { name: 'purchaseEnabled', title: ['For purchase', 'برای خرید', 'Satın alma için'], type: 'flag', uses: [] },
]

/** For what the fields that a workspace has defined itself are. */
export const targetOfSource = (source: ExportSource): PropertyTarget =>
  source === 'CUSTOMERS' ? 'CUSTOMER' : source === 'PRODUCTS' ? 'PRODUCT' : 'RECORD'

interface Around {
  /** The fields that the workspace has defined for these. */
  own: readonly CrmField[]
  closed: Partial<Record<FieldAction, readonly string[]>>
}

/** The columns of a file: what somebody may both see and take out of the CRM. Pictures stay, and so does what is the same in all rows. */
export function exportFields(source: ExportSource, { own, closed }: Around): readonly CrmField[] {
  const hidden = [...(closed.read ?? []), ...(closed.export ?? [])]
  if (source === 'PRODUCTS')
    return [...productFields, ...own.filter(({ name, type }) => type !== 'image' && !hidden.includes(name))]
  return fieldsOf(source === 'CUSTOMERS' ? 'CUSTOMER' : source, { own, hidden }).filter(
    ({ name, type, uses }) =>
      type !== 'image' &&
      !uses.includes('remark') &&
      name !== 'archived_at' &&
      !(type === 'customer' && hidden.includes('name')),
  )
}
