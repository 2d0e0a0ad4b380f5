import { RiridaMail } from '#client/ui/icons/RiridaMail.ts'
import type { ConsoleSection } from '#client/ui/sections/ConsoleSection.ts'

export default {
  key: 'inquiries',
  title: ['Sales inquiries', 'درخواست‌های فروش', 'Satış talepleri'],
  order: 30,
  icon: RiridaMail,
  load: () => import('#client/crm/inquiries/PlatformInquiryRouting.tsx'),
} satisfies ConsoleSection
