import { createPageUrl } from '#client/core/navigation/createPageUrl.ts'
import type { CrmTemplate } from '#client/crm/starters/shared/CrmTemplate.ts'

export default [
  {
    id: 'N2',
    name: ['Tasks, lists and spaces', 'تسک‌ها، لیست‌ها و فضاها', 'Görevler, listeler ve alanlar'],
    owner: 'APPLICATION',
    state: 'OWNER',
    to: createPageUrl('Templates'),
  },
] satisfies CrmTemplate[]
