import { entities } from '#client/core/data/entities.ts'
import { callable } from '#client/core/data/serverFunctions.ts'
import { isRequestError } from '#client/core/http/RequestError.ts'
import { refusalCode } from '#client/core/http/requestErrors.ts'
import { localizeUiError } from '#client/core/text/localizeUiError.ts'
import { announcePlaces } from '#client/spaces/shared/announcePlaces.ts'
import {
  hasOwnStatuses,
  statusesForSave,
  statusesInScope,
  statusListSignature,
  type StatusRow,
  type StatusScope,
  type StatusWorkflow,
} from '#client/tasks/workflows/statusRows.ts'
import * as functions from '#common/workflows/functions.ts'
import type { StatusInUse } from '#common/workflows/functions.ts'

const { updatePersonalStatuses, updateSpaceStatuses } = callable(functions)

/** Which deleted statuses tasks still use, if the server has refused a change for that. */
export const readStatusesInUse = (error: unknown) =>
  refusalCode(error) === 'STATUS_IN_USE' && isRequestError<StatusInUse>(error)
    ? error.response!.data.affected_statuses
    : null

/** Somebody has changed the same statuses meanwhile: `latest` is what they are now. */
export class StatusesChanged extends Error {
  readonly latest: StatusWorkflow
  constructor(latest: StatusWorkflow, cause: unknown) {
    super(localizeUiError(cause), { cause })
    this.latest = latest
  }
}

const signatureOf = (space: StatusWorkflow, scope: StatusScope) =>
  JSON.stringify([hasOwnStatuses(space, scope), statusListSignature(statusesInScope(space, scope))])

interface SaveOptions {
  /** The statuses as they were when the person began. */
  base: StatusWorkflow
  /** Which status the tasks of a deleted one get, by their keys. */
  targets?: Record<string, string> | null
}

const readLatest = async ({ type, space_id }: StatusScope): Promise<StatusWorkflow | undefined> => {
  const { PersonalWorkflow, Space } = entities
  const [latest] =
    type === 'personal'
      ? await PersonalWorkflow.filter({}, undefined, 1, { fresh: true })
      : await Space.filter({ id: space_id }, undefined, 1, { fresh: true })
  return latest
}

/**
 * Gives a space, a folder or a list these statuses, or with null those of the level above. What others have changed in the
 * same space meanwhile stays. If that was in this scope, it fails with `StatusesChanged`.
 */
export async function saveStatusScope(
  scope: StatusScope,
  rows: readonly StatusRow[] | null,
  { base, targets = null }: SaveOptions,
) {
  async function save({ status_workflow_revision = 0 }: StatusWorkflow) {
    const change = {
      statuses: rows ? statusesForSave(rows) : [],
      expected_status_workflow_revision: status_workflow_revision,
      removed_status_targets: targets,
    }
    const { type, id, space_id } = scope
    if (type === 'personal') await updatePersonalStatuses(change)
    else {
      const place = { space_id, statuses_scope_type: type, statuses_scope_id: id }
      announcePlaces({ spaces: [await updateSpaceStatuses({ ...change, ...place })] })
    }
  }
  try {
    await save(base)
  } catch (error) {
    if (refusalCode(error) !== 'STATUS_WORKFLOW_CONFLICT') throw error
    const latest = await readLatest(scope)
    if (!latest) throw error
    if (signatureOf(latest, scope) !== signatureOf(base, scope)) throw new StatusesChanged(latest, error)
    await save(latest)
  }
}
