import type { CrmTemplate } from '#client/crm/starters/shared/CrmTemplate.ts'

export default [
  {
    id: 'D1',
    name: ['Quotation', 'پیش‌فاکتور', 'Teklif'],
    owner: 'QUOTATIONS',
    state: 'READY',
    needs: [
      'It needs a customer, and items with their prices.',
      'یک مشتری و قلم‌هایی با قیمت می‌خواهد.',
      'Bir müşteri ve fiyatlı kalemler ister.',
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
      'مشخصات شرکت شما و یک نسخهٔ منتشرشده می‌خواهد.',
      'Şirketinizin bilgilerini ve yayımlanmış bir sürüm ister.',
    ],
    section: 'quote-templates',
  },
] satisfies CrmTemplate[]
