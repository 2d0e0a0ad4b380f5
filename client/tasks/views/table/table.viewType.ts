/*
 * Describes the saved view type `TABLE`, with its title and description in English, Persian and
 * Turkish, and a `load` that imports the component.
 */
import type { SavedViewType } from '#client/tasks/views/SavedViewType.ts'
import { RiridaTable } from '#client/ui/icons/RiridaTable.ts'

export default {
  type: 'TABLE',
  title: ['Table', 'جدول', 'Tablo'],
  description: [
    'Compare task fields across rows and columns.',
    'فیلدهای تسک‌ها را در سطرها و ستون‌ها مقایسه کنید.',
    'Görev alanlarını satır ve sütunlarda karşılaştırın.',
  ],
  icon: RiridaTable,
  load: () => import('#client/tasks/views/table/SavedViewTable.tsx'),
} satisfies SavedViewType
