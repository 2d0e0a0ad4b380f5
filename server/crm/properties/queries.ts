import type { Queries } from '#server/core/database/database.ts'

/** The history of a record no longer says what has become of it since it had this revision. */
export const forgetSince = ({ query }: Queries, { id, record_revision }: { id: string; record_revision: string }) =>
  query('delete from history where record = $1 and revision >= $2', [id, record_revision])
