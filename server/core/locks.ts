import type { Call } from '#server/core/feature.ts'

/** Waits until nobody else changes a record, and keeps others waiting until this change is stored. */
export const lockRecord = ({ queries: { query } }: Pick<Call, 'queries'>, id: string) =>
  query('select from record where id = $1 for no key update', [id])
