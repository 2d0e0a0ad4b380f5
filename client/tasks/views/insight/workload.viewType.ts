import type { SavedViewType } from '#client/tasks/views/SavedViewType.ts'
import { RiridaPeople } from '#client/ui/icons/RiridaPeople.ts'

export default {
  type: 'WORKLOAD',
  title: ['Workload', 'بار کاری', 'İş yükü'],
  description: [
    'Review work grouped by assignee to understand team load.',
    'کارها را به تفکیک مسئول ببینید تا بار کاری تیم روشن شود.',
    'Ekip yükünü anlamak için işi kişilere göre inceleyin.',
  ],
  icon: RiridaPeople,
  load: () => import('#client/tasks/views/insight/SavedViewWorkload.tsx'),
  readsItself: true,
} satisfies SavedViewType
