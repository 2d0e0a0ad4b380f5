import type { CrmTemplate } from '#client/crm/starters/shared/CrmTemplate.ts'

export default [
  { id: 'D1', name: ['Quotation', 'پیش‌فاکتور', 'Teklif'], owner: 'QUOTATIONS', state: 'READY', section: 'quotes' },
  {
    id: 'D4',
    name: ['Printed quotation', 'پیش‌فاکتور چاپی', 'Basılı teklif'],
    owner: 'QUOTATIONS',
    state: 'READY',
    section: 'quote-templates',
  },
] satisfies CrmTemplate[]
