/*
 * Describes the whiteboard layout of a list as data, leaving the import of its view to `load`.
 */
import type { ListLayout } from '#client/tasks/ListLayout.ts'
import { RiridaStickyNote } from '#client/ui/icons/RiridaStickyNote.ts'

export default {
  key: 'whiteboard',
  title: ['Whiteboard', 'تخته سفید', 'Beyaz tahta'],
  order: 190,
  icon: RiridaStickyNote,
  load: () => import('#client/tasks/views/simple/ListWhiteboardView.tsx'),
  hasNoSubtasks: true,
} satisfies ListLayout
