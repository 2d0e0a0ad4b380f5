import { lazyPage } from '#client/core/navigation/lazyPage.ts'

/** It loads when somebody opens the first notification. */
export const InboxDetail = lazyPage(() => import('#client/inbox/detail/InboxDetail.tsx'), 'InboxDetail')
