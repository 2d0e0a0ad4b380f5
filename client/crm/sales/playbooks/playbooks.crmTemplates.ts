import type { CrmTemplate } from '#client/crm/starters/shared/CrmTemplate.ts'

export default [
  {
    id: 'N6',
    name: ['Sales stage playbook', 'راهنمای مرحلهٔ فروش', 'Satış aşaması kılavuzu'],
    owner: 'APPLICATION',
    state: 'OWNER',
    section: 'stage-playbooks',
  },
] satisfies CrmTemplate[]
