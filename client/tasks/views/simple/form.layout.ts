/*
 * Describes the form layout of a list as plain data, with its view imported when `load` runs.
 */
import type { ListLayout } from '#client/tasks/ListLayout.ts'
import { RiridaCheckSquare } from '#client/ui/icons/RiridaCheckSquare.ts'

export default {
  key: 'form',
  title: ['Form', 'فرم', 'Form'],
  order: 160,
  icon: RiridaCheckSquare,
  load: () => import('#client/tasks/views/simple/ListFormView.tsx'),
  hasNoSubtasks: true,
} satisfies ListLayout
