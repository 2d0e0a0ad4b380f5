import type { SavedViewType } from '#client/tasks/views/SavedViewType.ts'
import { RiridaActivity } from '#client/ui/icons/RiridaActivity.ts'

export default {
  type: 'ACTIVITY',
  title: ['Activity', 'فعالیت', 'Etkinlik'],
  description: [
    'Review task activity in a chronological feed.',
    'فعالیت تسک‌ها را به ترتیب زمان مرور کنید.',
    'Görev etkinliğini zaman sırasıyla inceleyin.',
  ],
  icon: RiridaActivity,
  load: () => import('#client/tasks/views/insight/SavedViewActivity.tsx'),
  readsItself: true,
} satisfies SavedViewType
