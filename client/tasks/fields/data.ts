import { entities } from '#client/core/data/entities.ts'
import { recordStore } from '#client/core/data/records.ts'
import { requestChange } from '#client/core/data/requestChange.ts'
import { callable } from '#client/core/data/serverFunctions.ts'
import { request } from '#client/core/http/httpClient.ts'
import { asRequest } from '#client/core/requests/asRequest.ts'
import { readCachedUser } from '#client/core/session/sessionUser.ts'
import type { Draft, RecordOf } from '#common/core/records.ts'
import { type CustomField, fieldValueOf, withFieldValue } from '#common/fields/customFields.ts'
import { withVote } from '#common/fields/fieldValues.ts'
import * as functions from '#common/fields/functions.ts'

export const createField = asRequest(
  'FIELD',
  (field: Draft<'CustomField'>) => entities.CustomField.create(field),
  ({ location_id, name }) => ({ subject: location_id ?? '', name }),
)

export const { renameFieldOptions, voteInField } = callable(functions, {
  voteInField: {
    plan({ task_id, field_id: id, vote }) {
      const task = recordStore.find('Task', task_id) as RecordOf<'Task'> | undefined
      const field = recordStore.find('CustomField', id) as CustomField | undefined
      const held = fieldValueOf({ ...task }, field ?? { id, field_type: 'voting' })
      const votes = withVote(held, readCachedUser()?.email ?? '', vote)
      const custom_fields_values = withFieldValue({ ...task }, { id }, votes)
      return { entity: 'Task', action: 'updated', id: task_id, patch: { custom_fields_values } }
    },
  },
})

/** The fields that somebody sees on a task, also if they see nothing around it. */
export const listTaskFields = (taskId: string) =>
  request<RecordOf<'CustomField'>[]>('GET', `/entities/Task/${encodeURIComponent(taskId)}/custom-fields`)

/** Lets all lists of a place show the fields of one list, or of none. */
export function setFieldInheritance(kind: 'Space' | 'Folder', id: string, source_list_id: string | null) {
  const path = `/entities/CustomField/${kind.toLowerCase()}-inheritance/${encodeURIComponent(id)}`
  return requestChange('PATCH', path, { source_list_id })
}
