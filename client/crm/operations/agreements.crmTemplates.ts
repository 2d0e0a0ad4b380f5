/*
 * Offers one template, the service agreement, with its name and needs in English, Persian and
 * Turkish, and ties it to the service-accounts section.
 */
import type { CrmTemplate } from '#client/crm/starters/shared/CrmTemplate.ts'

export default [
  {
    id: 'C2',
    name: ['Service agreement', 'قرارداد خدمات', 'Hizmet anlaşması'],
    owner: 'APPLICATION',
    state: 'READY',
    needs: [
      'It needs a customer, and the targets that hold for them.',
      'به یک مشتری و مهلت‌های پاسخ‌گویی به او نیاز دارد.',
      'Bir müşteri ve yanıt sürelerini girin.',
    ],
    section: 'service-accounts',
  },
] satisfies CrmTemplate[]
