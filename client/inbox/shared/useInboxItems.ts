import { useMemo } from 'react'
import { useRecords } from '#client/core/data/useRecords.ts'
import type { InboxItemStatus } from '#common/inbox/status.ts'

const PAGE = 100

/** The person's notifications from all their workspaces, the newest first. They follow what happens on every device. */
export const useInboxItems = (status: InboxItemStatus | InboxItemStatus[]) =>
  useRecords(
    'InboxItem',
    useMemo(() => ({ query: { status }, sort: '-told_at', limit: PAGE }), [status]),
    { workspaceId: '' },
  )

/** Those that nobody has read: the number on the bell. Beyond a hundred no badge counts on. */
export const useUnreadItems = () => useInboxItems('UNREAD').records
