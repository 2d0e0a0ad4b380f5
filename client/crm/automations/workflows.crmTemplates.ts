import type { CrmTemplate } from '#client/crm/starters/shared/CrmTemplate.ts'

export default [
  {
    id: 'M1',
    name: ['Email of a workflow', 'ایمیل گردش کار', 'İş akışının e-postası'],
    owner: 'MESSAGING',
    state: 'CONTENT',
    section: 'automations',
  },
  {
    id: 'N4',
    name: ['Onboarding plan', 'برنامهٔ شروع همکاری', 'Başlangıç planı'],
    owner: 'APPLICATION',
    state: 'OWNER',
    section: 'automations',
  },
] satisfies CrmTemplate[]
