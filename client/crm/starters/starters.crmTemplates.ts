import type { CrmTemplate } from '#client/crm/starters/shared/CrmTemplate.ts'

export default [
  {
    id: 'N5',
    name: ['Industry starter', 'بستهٔ آماده برای هر صنف', 'Sektöre göre hazır ayarlar'],
    owner: 'APPLICATION',
    state: 'OWNER',
    section: 'industry-starters',
  },
] satisfies CrmTemplate[]
