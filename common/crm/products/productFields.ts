import type { CrmField } from '#common/crm/records/fields.ts'

/** What all products hold. Their files have these heads, and are known by them when they come back. */
export const productFields = [
  { name: 'name', title: ['Name', 'نام', 'Ad'], type: 'text', uses: [] },
  { name: 'code', title: ['Code', 'کد', 'Kod'], type: 'text', uses: [] },
  { name: 'kind', title: ['Kind', 'نوع', 'Tür'], type: 'word', uses: [] },
  { name: 'unitPrice', title: ['Unit price', 'قیمت واحد', 'Birim fiyat'], type: 'money', uses: [] },
  { name: 'currency', title: ['Currency', 'واحد پول', 'Para birimi'], type: 'currency', uses: [], partOf: 'unitPrice' },
  { name: 'unit', title: ['Unit', 'واحد', 'Birim'], type: 'text', uses: [] },
  { name: 'quantityDecimals', title: ['Decimal places', 'رقم‌های اعشار', 'Ondalık basamak'], type: 'number', uses: [] },
  { name: 'brand', title: ['Brand', 'برند', 'Marka'], type: 'text', uses: [] },
  { name: 'origin', title: ['Origin', 'مبدأ', 'Menşe'], type: 'text', uses: [] },
  { name: 'description', title: ['Description', 'توضیحات', 'Açıklama'], type: 'textarea', uses: [] },
  { name: 'saleEnabled', title: ['For sale', 'برای فروش', 'Satılıyor'], type: 'flag', uses: [] },
  { name: 'purchaseEnabled', title: ['For purchase', 'برای خرید', 'Satın alınıyor'], type: 'flag', uses: [] },
] as const satisfies readonly CrmField[]
