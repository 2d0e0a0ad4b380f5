/*
 * Describes the table layout of a list as data, with its component imported through `load`.
 */
import type { ListLayout } from '#client/tasks/ListLayout.ts'
import { RiridaTable } from '#client/ui/icons/RiridaTable.ts'

export default {
  key: 'table',
  title: ['Table', 'جدول', 'Tablo'],
  order: 40,
  icon: RiridaTable,
  load: () => import('#client/tasks/views/table/ListTable.tsx'),
} satisfies ListLayout
