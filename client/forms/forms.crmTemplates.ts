import { createPageUrl } from '#client/core/navigation/createPageUrl.ts'
import type { CrmTemplate } from '#client/crm/starters/shared/CrmTemplate.ts'

export default [
  {
    id: 'C1',
    name: ['Agreement to be signed', 'توافق‌نامه با امضا', 'İmzalanacak anlaşma'],
    owner: 'APPLICATION',
    state: 'READY',
    needs: [
      'It needs a form with its text and a field for the signature.',
      'فرمی با متن توافق و فیلد امضا می‌خواهد.',
      'Metni ve imza alanı olan bir form ister.',
    ],
    to: createPageUrl('Forms'),
  },
  { id: 'N1', name: ['Form', 'فرم', 'Form'], owner: 'APPLICATION', state: 'OWNER', to: createPageUrl('Forms') },
] satisfies CrmTemplate[]
