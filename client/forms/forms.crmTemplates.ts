import { createPageUrl } from '#client/core/navigation/createPageUrl.ts'
import type { CrmTemplate } from '#client/crm/starters/shared/CrmTemplate.ts'

export default [
  {
    id: 'C1',
    name: ['Agreement to be signed', 'توافق‌نامه با امضا', 'İmzalanacak anlaşma'],
    owner: 'APPLICATION',
    state: 'READY',
    to: createPageUrl('Forms'),
  },
  { id: 'N1', name: ['Form', 'فرم', 'Form'], owner: 'APPLICATION', state: 'OWNER', to: createPageUrl('Forms') },
] satisfies CrmTemplate[]
