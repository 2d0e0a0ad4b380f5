import type { CrmTemplate } from '#client/crm/starters/shared/CrmTemplate.ts'

export default [
  {
    id: 'D1',
    name: ['Quotation', 'پیش‌فاکتور', 'Teklif'],
    owner: 'QUOTATIONS',
    state: 'READY',
    needs: [
      'It needs a customer, and items with their prices.',
      'به یک مشتری و چند قلم با قیمت نیاز دارد.',
      'Müşteriyi, ürünleri ve fiyatları girin.',
    ],
    section: 'quotes',
  },
  {
    id: 'D4',
    name: ['Printed quotation', 'پیش‌فاکتور چاپی', 'Basılı teklif'],
    owner: 'QUOTATIONS',
    state: 'READY',
    needs: [
      'It needs the details of your company, and a published version.',
      'به مشخصات شرکت شما و یک نسخهٔ منتشرشده نیاز دارد.',
      'Şirketinizin bilgilerini girin ve bir sürüm yayımlayın.',
    ],
    section: 'quote-templates',
  },
] satisfies CrmTemplate[]
