/*
 * Offers the board as a layout of a list, without subtasks.
 */
import type { ListLayout } from '#client/tasks/ListLayout.ts'
import { RiridaBoard } from '#client/ui/icons/RiridaBoard.ts'

export default {
  key: 'board',
  title: ['Board - Kanban', 'برد - کانبان', 'Pano - Kanban'],
  order: 10,
  icon: RiridaBoard,
  // The component is imported only when this is called.
  load: () => import('#client/tasks/views/board/ListBoard.tsx'),
  hasNoSubtasks: true,
} satisfies ListLayout
