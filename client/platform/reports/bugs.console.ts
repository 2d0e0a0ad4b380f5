/*
 * Adds the bug reports to the console, titled in three languages; the board is loaded only on
 * demand.
 */
import { RiridaBug } from '#client/ui/icons/RiridaBug.ts'
import type { ConsoleSection } from '#client/ui/sections/ConsoleSection.ts'

export default {
  key: 'bugs',
  title: ['Bug reports', 'گزارش خطاها', 'Hata raporları'],
  order: 60,
  icon: RiridaBug,
  load: () => import('#client/platform/reports/BugReportsBoard.tsx'),
} satisfies ConsoleSection
