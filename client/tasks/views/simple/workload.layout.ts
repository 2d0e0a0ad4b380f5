/*
 * Describes the workload layout of a list as data, and its view comes in when `load` is called.
 */
import type { ListLayout } from '#client/tasks/ListLayout.ts'
import { RiridaPlainPeople } from '#client/ui/icons/RiridaPlainPeople.ts'

export default {
  key: 'workload',
  title: ['Workload', 'بار کاری', 'İş yükü'],
  order: 130,
  icon: RiridaPlainPeople,
  load: () => import('#client/tasks/views/simple/ListWorkloadView.tsx'),
  hasNoSubtasks: true,
} satisfies ListLayout
