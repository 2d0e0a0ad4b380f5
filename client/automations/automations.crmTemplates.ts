import { createPageUrl } from '#client/core/navigation/createPageUrl.ts'
import type { CrmTemplate } from '#client/crm/starters/shared/CrmTemplate.ts'

export default [
  {
    id: 'N3',
    name: ['Automation packs', 'بسته‌های اتوماسیون', 'Otomasyon paketleri'],
    owner: 'APPLICATION',
    state: 'OWNER',
    to: createPageUrl('Automations'),
  },
] satisfies CrmTemplate[]
