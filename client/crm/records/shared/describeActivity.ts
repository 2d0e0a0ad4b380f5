import type { CrmActivityEvent } from '#common/crm/records/page/functions.ts'

/** What people call an event, by what it was. */
export const ACTIVITY_EVENT_LABELS = {
  CREATED: 'Record created',
  UPDATED: 'Record updated',
  ARCHIVE: 'Archive state changed',
  ASSIGNMENT_CHANGED: 'Owner or team changed',
  ACCESS_CHANGED: 'Access changed',
  LEAD_CONVERTED: 'Lead converted',
  QUOTE_VERSION_ADDED: 'Quotation version saved',
  QUOTE_ISSUED: 'Quotation issued',
  QUOTE_ACCEPTED: 'Quotation accepted',
  QUOTE_DECLINED: 'Quotation declined',
  QUOTE_EXPIRED: 'Quotation expired',
  TICKET_MERGED: 'Ticket merged',
  MERGE_UNDONE: 'Merge undone',
  RESOURCE_LINKED: 'Existing work connected',
  RESOURCE_UNLINKED: 'Work connection removed',
  NOTE_ADDED: 'Private note',
} as const
export type ActivityLabel = keyof typeof ACTIVITY_EVENT_LABELS

/** The one change of several at once that says most. */
export function labelOfActivity({ kind, changed = {} }: Pick<CrmActivityEvent, 'kind' | 'changed'>): ActivityLabel {
  if (kind !== 'UPDATED') return kind
  const status = changed.status?.to
  if (status === 'CONVERTED') return 'LEAD_CONVERTED'
  const ofQuote = `QUOTE_${status}`
  if (ofQuote in ACTIVITY_EVENT_LABELS) return ofQuote as ActivityLabel
  if (changed.merged_into) return changed.merged_into.to ? 'TICKET_MERGED' : 'MERGE_UNDONE'
  if (changed.quote_version) return 'QUOTE_VERSION_ADDED'
  if (changed.archived_at) return 'ARCHIVE'
  if (changed.owner_email || changed.team_id) return 'ASSIGNMENT_CHANGED'
  return changed.reader_emails || changed.editor_emails ? 'ACCESS_CHANGED' : 'UPDATED'
}

/** The fields of which it is told what stood there before, in this order. */
export const ACTIVITY_CHANGE_FIELDS = {
  quote_version: 'Version',
  title: 'Title',
  name: 'Title',
  status: 'Status',
  stage_id: 'Stage',
  amount: 'Amount',
  currency: 'Currency',
  priority: 'Priority',
  queue_id: 'Queue',
  owner_email: 'Owner',
  team_id: 'Team',
  archived_at: 'Archived',
} as const
export type ActivityField = keyof typeof ACTIVITY_CHANGE_FIELDS

interface Row {
  field: ActivityField
  from: unknown
  to: unknown
}

/** What a change has made of what. The status of a deal only says again what its stage does. */
export const rowsOfActivity = ({ changed = {} }: Pick<CrmActivityEvent, 'changed'>) =>
  (Object.keys(ACTIVITY_CHANGE_FIELDS) as ActivityField[]).flatMap((field): Row | [] => {
    const change = changed[field]
    return change && !(field === 'status' && changed.stage_id) ? { field, ...change } : []
  })
