import type { ConsoleSection } from '#client/console/shared/ConsoleSection.ts'
import { RiridaActivity } from '#client/ui/icons/RiridaActivity.ts'

export default {
  key: 'operations',
  title: ['Operations & security', 'عملیات و امنیت', 'İşletim ve güvenlik'],
  order: 50,
  icon: RiridaActivity,
  load: () => import('#client/console/operations/Operations.tsx'),
} satisfies ConsoleSection
