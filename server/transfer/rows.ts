import { open } from 'node:fs/promises'
import type { NamedTask } from '#server/transfer/nameTasks.ts'

export interface PlannedRow extends NamedTask {
  /** In how many other tasks of the file it lies. */
  level: number
  /** The same each time the file is read. */
  at: number
}

/** Goes through those rows of a file that `readImport` has written and that fit, so many at a time. None lies in another one beside it. */
export async function* rowsIn(path: string, most: number, fits: (row: PlannedRow) => unknown) {
  const file = await open(path)
  try {
    let rows: PlannedRow[] = []
    for await (const line of file.readLines()) {
      const row = JSON.parse(line) as PlannedRow
      if (!fits(row)) continue
      if (rows.length === most || (rows.length && rows[0]!.level !== row.level)) {
        yield rows
        rows = []
      }
      rows.push(row)
    }
    if (rows.length) yield rows
  } finally {
    await file.close()
  }
}
