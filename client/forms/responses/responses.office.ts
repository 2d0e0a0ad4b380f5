import type { OfficePage } from '#client/ui/sections/OfficeTab.ts'

export default {
  tabs: [
    {
      key: 'correspondence',
      title: ['Correspondence & approvals', 'مکاتبات و تأییدها', 'Yazışmalar ve onaylar'],
      order: 50,
    },
  ],
  isShown: access => access.canAccessApp('forms'),
  load: () => import('#client/forms/responses/ResponsesInbox.tsx'),
} satisfies OfficePage
