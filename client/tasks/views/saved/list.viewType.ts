import type { SavedViewType } from '#client/tasks/views/SavedViewType.ts'
import { RiridaList } from '#client/ui/icons/RiridaList.ts'

export default {
  type: 'LIST',
  title: ['List', 'لیست', 'Liste'],
  description: [
    'Scan tasks in a simple list.',
    'تسک‌ها را در یک لیست ساده مرور کنید.',
    'Görevleri sade bir listede gözden geçirin.',
  ],
  icon: RiridaList,
  load: () => import('#client/tasks/views/saved/SavedViewList.tsx'),
} satisfies SavedViewType
