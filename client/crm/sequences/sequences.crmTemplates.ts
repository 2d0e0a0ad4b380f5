import type { CrmTemplate } from '#client/crm/starters/shared/CrmTemplate.ts'

export default [
  {
    id: 'N7',
    name: ['Sales sequence', 'زنجیرهٔ پیگیری فروش', 'Otomatik satış takibi'],
    owner: 'APPLICATION',
    state: 'OWNER',
    section: 'sales-sequences',
  },
] satisfies CrmTemplate[]
