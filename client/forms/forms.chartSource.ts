import { createPageUrl } from '#client/core/navigation/createPageUrl.ts'
import type { ChartSource } from '#client/ui/sections/ChartSource.ts'

export default {
  source: 'forms',
  name: ['Forms', 'فرم‌ها', 'Formlar'],
  measures: { responses: { name: ['Responses', 'پاسخ‌ها', 'Yanıtlar'], groups: ['form', 'month'] } },
  groups: {
    form: ['Form', 'فرم', 'Form'],
    month: ['Submission month', 'ماه ثبت', 'Gönderim ayı'],
  },
  kinds: ['FormResponse', 'Form'],
  addressOf: (group, key) => createPageUrl('FormsInbox', { [group === 'form' ? 'form_id' : 'month']: key }),
} satisfies ChartSource
