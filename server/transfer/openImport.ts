import type { RecordOf } from '#common/core/records.ts'
import type { Language } from '#common/core/text/language.ts'
import { shorten } from '#common/core/text/plainText.ts'
import type { ImportStage } from '#common/transfer/importStages.ts'
import type { RefusedRow } from '#common/transfer/records.ts'
import { Refusal } from '#server/core/errors.ts'
import type { Changing } from '#server/core/feature.ts'
import type { Working } from '#server/core/jobs/jobs.ts'
import { openColleagues } from '#server/core/reach/colleagues.ts'
import { translationsOf } from '#server/core/text/defineCopy.ts'
import { importStopped } from '#server/transfer/errors.ts'
import { type PlannedRow, rowsIn } from '#server/transfer/rows.ts'

type Run = RecordOf<'WorkspaceImport'>
type Progress = Partial<Omit<Run, 'status' | 'refused' | 'refused_count'>>

/** How far an import is. What is not in here, another process finds out again. */
export interface Stored extends Pick<Run, 'refused' | 'refused_count'> {
  /** The first rows that still become tasks, and that still get their comments. */
  tasks: number
  comments: number
  /** Rows for which somebody had made the same task by hand. */
  twins: number
}

const MOST_LISTED = 200

/** What a refusal says in each language. What is wrong in detail, only programmers can put right. */
export function explain(error: unknown): Record<Language, string> {
  const said =
    error instanceof Refusal && error.code !== 'WRONG_INPUT' ? error.message : 'Some of what was entered is not valid.'
  const [fa = said, tr = said] = translationsOf(said) ?? []
  return { en: said, fa, tr }
}

const addRefused = (
  { refused, refused_count }: Pick<Stored, 'refused' | 'refused_count'>,
  rows: readonly Refused[],
): Pick<Stored, 'refused' | 'refused_count'> => ({
  refused_count: refused_count + rows.length,
  refused: [
    ...refused,
    ...rows
      .slice(0, Math.max(0, MOST_LISTED - refused.length))
      .map(({ line, title, reason }) => ({ line, title: shorten(title, 200), reason: explain(reason) })),
  ],
})
interface Refused extends Pick<RefusedRow, 'line' | 'title'> {
  reason: unknown
}

/** One import as it goes on: all its steps write in the name of whoever has started it, and through here. */
export function openImport({ change, state }: Pick<Working<Stored>, 'change' | 'state'>, run: Run, path: string) {
  const workspace = run.workspace_id!
  const counts = { created_tasks: 0, skipped_duplicates: 0, conflict_count: 0 }
  const stored = state ?? { tasks: 0, comments: 0, twins: 0, refused: [], refused_count: 0 }

  const save = (c: Changing, patch: Partial<Run>) => {
    const { refused, refused_count } = stored
    return c.systemIn(workspace).update('WorkspaceImport', run.id, { ...patch, ...counts, refused, refused_count })
  }
  const report = (stage: ImportStage, progress: Progress = {}) =>
    change(c => save(c, { stage, done: 0, total: 0, ...progress }))

  return {
    run,
    workspace,
    counts,
    stored,
    /** Whether another process has begun with its tasks. */
    isResumed: !!state,
    /**
     * Stores all of `work` together, and with it how far the import is then. It asks each time whether the person may still do this.
     */
    change: async <Result>(
      work: (c: Changing, keep: (how: Partial<Stored>, refused?: readonly Refused[]) => void) => Promise<Result>,
    ) => {
      let next = {}
      const result = await change(async c => {
        const person = await (await openColleagues(c.queries, workspace)).find(run.created_by)
        if (!person?.isOwner) throw importStopped()
        return work(c.as(person).because({ isQuiet: true }), (how, refused = []) => {
          next = { ...how, ...addRefused(stored, refused) }
          c.keep({ ...stored, ...next })
        })
      })
      Object.assign(stored, next)
      return result
    },
    refuse: (row: Refused) => void Object.assign(stored, addRefused(stored, [row])),
    report,
    /** Goes through the rows of the file that fit, so many at a time, and says now and then how far it is. */
    follow: async (
      stage: ImportStage,
      {
        most,
        done = 0,
        total,
        fits,
      }: { most: number; done?: number; total: number; fits: (row: PlannedRow) => unknown },
      work: (rows: readonly PlannedRow[]) => Promise<unknown>,
    ) => {
      if (done === total) return
      let reported = -Infinity
      for await (const rows of rowsIn(path, most, fits)) {
        if (performance.now() - reported > 500) {
          await report(stage, { done, total })
          reported = performance.now()
        }
        await work(rows)
        done += rows.length
      }
    },
    end: (patch: Partial<Run>, last?: (c: Changing) => Promise<unknown>) =>
      change(async c => {
        await save(c, { ...patch, file_url: null })
        await last?.(c)
      }),
  }
}
export type Import = ReturnType<typeof openImport>
