import type { CrmTemplate } from '#client/crm/starters/shared/CrmTemplate.ts'

export default [
  {
    id: 'M2',
    name: ['Message to a customer', 'پیام به مشتری', 'Müşteriye mesaj'],
    owner: 'MESSAGING',
    state: 'READY',
    section: 'templates',
  },
] satisfies CrmTemplate[]
