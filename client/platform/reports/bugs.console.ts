import type { ConsoleSection } from '#client/console/shared/ConsoleSection.ts'
import { RiridaBug } from '#client/ui/icons/RiridaBug.ts'

export default {
  key: 'bugs',
  title: ['Bug reports', 'گزارش خطاها', 'Hata raporları'],
  order: 60,
  icon: RiridaBug,
  load: () => import('#client/platform/reports/BugReportsBoard.tsx'),
} satisfies ConsoleSection
