import { createPageUrl } from '#client/core/navigation/createPageUrl.ts'
import type { CrmTemplate } from '#client/crm/starters/shared/CrmTemplate.ts'

const needs = [
  'It needs only a title: its headings are there.',
  'فقط یک عنوان می‌خواهد: سرفصل‌هایش آماده است.',
  'Yalnızca bir başlık ister: bölümleri hazırdır.',
] as const

export default [
  {
    id: 'D2',
    name: ['Meeting notes', 'یادداشت جلسه', 'Toplantı notları'],
    owner: 'DOCUMENTS',
    state: 'READY',
    needs,
    to: createPageUrl('Docs', { template: 'meeting_notes' }),
  },
  {
    id: 'D3',
    name: ['Project brief', 'شرح پروژه', 'Proje özeti'],
    owner: 'DOCUMENTS',
    state: 'READY',
    needs,
    to: createPageUrl('Docs', { template: 'project_brief' }),
  },
] satisfies CrmTemplate[]
