import type { CrmTemplate } from '#client/crm/starters/shared/CrmTemplate.ts'

export default [
  {
    id: 'N5',
    name: ['Industry starter', 'شروع آمادهٔ صنعت', 'Sektör başlangıcı'],
    owner: 'APPLICATION',
    state: 'OWNER',
    section: 'industry-starters',
  },
] satisfies CrmTemplate[]
