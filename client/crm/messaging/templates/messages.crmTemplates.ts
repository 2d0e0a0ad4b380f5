/*
 * Describes two starters, a message and an email, with texts in English, Persian and Turkish, in
 * that order. Each section must equal the key of a CRM section: 'templates' or 'email-templates'.
 */
import type { CrmTemplate } from '#client/crm/starters/shared/CrmTemplate.ts'

export default [
  {
    id: 'M2',
    name: ['Message to a customer', 'پیام به مشتری', 'Müşteriye mesaj'],
    owner: 'MESSAGING',
    state: 'READY',
    needs: ['It needs a name and its text.', 'به یک نام و متن نیاز دارد.', 'Bir ad ve metin girin.'],
    section: 'templates',
  },
  {
    id: 'M3',
    name: ['Email to a customer', 'ایمیل به مشتری', 'Müşteriye e-posta'],
    owner: 'MESSAGING',
    state: 'READY',
    needs: ['It needs a subject and its text.', 'به یک موضوع و متن نیاز دارد.', 'Bir konu ve metin girin.'],
    section: 'email-templates',
  },
] satisfies CrmTemplate[]
