import { isAxiosError } from 'axios'
import { entities } from '#client/core/data/entities.ts'
import { callable } from '#client/core/data/serverFunctions.ts'
import { announcePlaces } from '#client/spaces/shared/announcePlaces.ts'
import {
  hasOwnStatuses,
  statusesForSave,
  statusesInScope,
  statusListSignature,
  type StatusRow,
  type StatusScope,
} from '#client/tasks/workflows/statusRows.ts'
import type { RecordOf } from '#common/core/records.ts'
import * as functions from '#common/workflows/functions.ts'
import type { StatusInUse } from '#common/workflows/functions.ts'

const { updateSpaceStatuses } = callable(functions)

const codeOf = (error: unknown) => (isAxiosError<{ code?: string }>(error) ? error.response?.data?.code : undefined)

/** Which deleted statuses tasks still use, if the server has refused a change for that. */
export const readStatusesInUse = (error: unknown) =>
  codeOf(error) === 'STATUS_IN_USE' && isAxiosError<StatusInUse>(error) ? error.response!.data.affected_statuses : null

const signatureOf = (space: RecordOf<'Space'>, scope: StatusScope) =>
  JSON.stringify([hasOwnStatuses(space, scope), statusListSignature(statusesInScope(space, scope))])

interface SaveOptions {
  /** The space as it was when the person began. */
  base: RecordOf<'Space'>
  /** Which status the tasks of a deleted one get, by their keys. */
  targets?: Record<string, string> | null
}

/**
 * Gives a space, a folder or a list these statuses, or with null those of the level above. What others have changed in the
 * same space meanwhile stays. If that was in this scope, it fails.
 */
export async function saveStatusScope(
  scope: StatusScope,
  rows: readonly StatusRow[] | null,
  { base, targets = null }: SaveOptions,
) {
  async function save({ status_workflow_revision = 0 }: RecordOf<'Space'>) {
    const space = await updateSpaceStatuses({
      space_id: scope.space_id,
      statuses_scope_type: scope.type,
      statuses_scope_id: scope.id,
      statuses: rows ? statusesForSave(rows) : [],
      expected_status_workflow_revision: status_workflow_revision,
      removed_status_targets: targets,
    })
    announcePlaces({ spaces: [space] })
  }
  try {
    await save(base)
  } catch (error) {
    if (codeOf(error) !== 'STATUS_WORKFLOW_CONFLICT') throw error
    const [latest] = await entities.Space.filter({ id: scope.space_id }, undefined, 1, { fresh: true })
    if (!latest || signatureOf(latest, scope) !== signatureOf(base, scope)) throw error
    await save(latest)
  }
}
