import type { RecordOf } from '#common/core/records.ts'
import { job } from '#server/core/jobs/jobs.ts'

/** Tells the owners of workspaces, and whom they have chosen beside them, what customers read of a disturbance. */
export const tellServiceContacts =
  job<Pick<RecordOf<'ServiceIncident'>, 'id' | 'text' | 'status'>>('tellServiceContacts')
