/*
 * Describes the board as a type of saved view, with its title and description in English, Persian
 * and Turkish, in this order.
 */
import type { SavedViewType } from '#client/tasks/views/SavedViewType.ts'
import { RiridaBoard } from '#client/ui/icons/RiridaBoard.ts'

export default {
  type: 'BOARD',
  title: ['Board', 'برد', 'Pano'],
  description: [
    'Group tasks into columns to see work move between stages.',
    'تسک‌ها را در ستون‌ها دسته‌بندی کنید تا حرکت کار بین مرحله‌ها را ببینید.',
    'İşin aşamalar arasındaki ilerleyişini görmek için görevleri sütunlarda gruplayın.',
  ],
  icon: RiridaBoard,
  // Imported on call, so that the description can be shown without the code of the board.
  load: () => import('#client/tasks/views/board/SavedViewBoard.tsx'),
} satisfies SavedViewType
