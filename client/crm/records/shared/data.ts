import { callable } from '#client/core/data/serverFunctions.ts'
import { asRequest } from '#client/core/requests/asRequest.ts'
import * as functions from '#common/crm/records/functions.ts'
import * as ofLists from '#common/crm/records/list/functions.ts'

export const { saveRecord, archiveRecord, convertLead, addRecordNote } = callable(functions, {
  saveRecord: {
    // Shows at once, and is taken back if the server refuses.
    plan: ({ record_id, revision: _revision, kind: _kind, takes_back: _takes, ...patch }) =>
      record_id ? { entity: 'CrmRecord', action: 'updated', id: record_id, patch } : undefined,
  },
  archiveRecord: {
    plan: ({ record_id, archived }) => ({
      entity: 'CrmRecord',
      action: 'updated',
      id: record_id,
      patch: { archived_at: archived ? new Date().toISOString() : null },
    }),
  },
})

export const { countRecords, readReplaced } = callable(ofLists)

/** For what has no form, such as a card that somebody drags, a menu, or a title that is edited in its place. */
export const saveRecordNow = asRequest('CRM_RECORD', saveRecord, ({ record_id }) => ({ subject: record_id }))
export const archiveRecordNow = asRequest('CRM_RECORD', archiveRecord, ({ record_id }) => ({ subject: record_id }))
