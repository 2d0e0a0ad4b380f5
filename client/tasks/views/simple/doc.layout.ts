import type { ListLayout } from '#client/tasks/ListLayout.ts'
import { RiridaPlainDocs } from '#client/ui/icons/RiridaPlainDocs.ts'

export default {
  key: 'doc',
  title: ['Document', 'سند', 'Belge'],
  order: 150,
  icon: RiridaPlainDocs,
  load: () => import('#client/tasks/views/simple/ListDocView.tsx'),
  hasNoSubtasks: true,
} satisfies ListLayout
