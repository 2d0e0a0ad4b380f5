import type { Database, Transaction } from '#server/core/database/database.ts'
import { planOnce } from '#server/core/database/exchange.ts'
import { inBatches } from '#server/core/database/inBatches.ts'
import { type WholeRow, wholeRow } from '#server/core/records/reader.ts'

export interface Foreseen extends WholeRow {
  kind: string
  /** The transaction that has stored the row like this. */
  version: string
}

/**
 * Reads what a change is about to begin with, together with what others ask for at that moment. So the change itself needs one message
 * to the database instead of two, and nobody waits for its locks meanwhile. It goes on with `hold`.
 */
export const openForesight = ({ query }: Database) =>
  inBatches((ids: string[]) =>
    query<Foreseen>(
      `select ${wholeRow}, kind, record.xmin::text "version"
      from unnest($1::text[]) with ordinality asked (wanted, turn) left join record on id = wanted order by turn`,
      [ids],
    ),
  )

export interface Foresighted extends Transaction {
  foresee?: ReturnType<typeof openForesight>
  /** How much it has stored in records. */
  written?: number
}

const holdRow = planOnce('select hold($1, $2)')

/** Locks a row that was foreseen. If somebody has changed it since, the transaction fails as `outdated`, and is done again without. */
export const hold = ({ send }: Transaction, { id, version }: Foreseen) => send(holdRow, [id, version])
