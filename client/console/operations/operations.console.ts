import { RiridaActivity } from '#client/ui/icons/RiridaActivity.ts'
import type { ConsoleSection } from '#client/ui/sections/ConsoleSection.ts'

export default {
  key: 'operations',
  title: ['Operations & security', 'عملیات و امنیت', 'İşletim ve güvenlik'],
  order: 50,
  icon: RiridaActivity,
  load: () => import('#client/console/operations/Operations.tsx'),
} satisfies ConsoleSection
