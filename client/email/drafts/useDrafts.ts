import { useRecords } from '#client/core/data/useRecords.ts'

/** What the person writes in a mailbox and has not sent, the newest first. */
export const useDrafts = (connectionId: string) =>
  useRecords(
    'EmailDraft',
    connectionId
      ? { query: { connectionId, state: 'DRAFT' }, sort: '-updated_date', projection: 'row', limit: 50 }
      : null,
  )
