import type { CrmTemplate } from '#client/crm/starters/shared/CrmTemplate.ts'

export default [
  {
    id: 'C2',
    name: ['Service agreement', 'قرارداد خدمات', 'Hizmet anlaşması'],
    owner: 'APPLICATION',
    state: 'READY',
    section: 'service-accounts',
  },
] satisfies CrmTemplate[]
