import { createPageUrl } from '#client/core/navigation/createPageUrl.ts'
import type { CrmTemplate } from '#client/crm/starters/shared/CrmTemplate.ts'

export default [
  {
    id: 'D2',
    name: ['Meeting notes', 'یادداشت جلسه', 'Toplantı notları'],
    owner: 'DOCUMENTS',
    state: 'READY',
    to: createPageUrl('Documents'),
  },
  {
    id: 'D3',
    name: ['Project brief', 'شرح پروژه', 'Proje özeti'],
    owner: 'DOCUMENTS',
    state: 'READY',
    to: createPageUrl('Documents'),
  },
] satisfies CrmTemplate[]
