import type { RecordOf } from '#common/core/records.ts'
import type { Language } from '#common/core/text/language.ts'
import { shorten } from '#common/core/text/plainText.ts'
import type { ImportStage } from '#common/transfer/importStages.ts'
import type { RefusedRow } from '#common/transfer/records.ts'
import { openColleagues } from '#server/core/colleagues.ts'
import { Refusal } from '#server/core/errors.ts'
import type { Changing } from '#server/core/feature.ts'
import type { Working } from '#server/core/jobs.ts'
import { translationsOf } from '#server/core/text/defineCopy.ts'

type Run = RecordOf<'WorkspaceImport'>
type Progress = Partial<Omit<Run, 'status' | 'refused' | 'refused_count'>>

const MOST_LISTED = 200

/** What a refusal says in each language. What is wrong in detail, only programmers can put right. */
export function explain(error: unknown): Record<Language, string> {
  const said =
    error instanceof Refusal && error.code !== 'WRONG_INPUT' ? error.message : 'Some of what was entered is not valid.'
  const [fa = said, tr = said] = translationsOf(said) ?? []
  return { en: said, fa, tr }
}

/** So many at a time. */
export const inBatches = <Item>(items: readonly Item[], size: number) =>
  Array.from({ length: Math.ceil(items.length / size) }, (_, at) => items.slice(at * size, (at + 1) * size))

/** One import as it goes on: all its steps write in the name of whoever has started it, and through here. */
export function openImport({ change }: Pick<Working, 'change'>, run: Run) {
  const workspace = run.workspace_id!
  const refused: RefusedRow[] = []
  let refused_count = 0
  const counts = { created_tasks: 0, skipped_duplicates: 0, conflict_count: 0 }

  const save = (c: Changing, patch: Partial<Run>) =>
    c.systemIn(workspace).update('WorkspaceImport', run.id, { ...patch, ...counts, refused, refused_count })

  const report = (stage: ImportStage, progress: Progress = {}) =>
    change(c => save(c, { stage, done: 0, total: 0, ...progress }))

  return {
    run,
    workspace,
    counts,
    /** Stores all of `work` together. It asks each time whether the person may still do this. */
    change: <Result>(work: (c: Changing) => Promise<Result>) =>
      change(async c => {
        const person = await (await openColleagues(c.queries, workspace)).find(run.created_by)
        if (!person?.isOwner)
          throw new Refusal(
            403,
            'IMPORT_STOPPED',
            'Whoever has started this import does not own the workspace any more.',
          )
        return work(c.as(person).because({ isQuiet: true }))
      }),
    refuse: (row: Pick<RefusedRow, 'line' | 'title'>, reason: unknown) => {
      refused_count++
      if (refused.length < MOST_LISTED)
        refused.push({
          line: row.line,
          title: shorten(row.title, 200),
          reason: typeof reason === 'string' ? explain(new Refusal(400, 'ROW', reason)) : explain(reason),
        })
    },
    report,
    /** Does one batch after the other, and says now and then how far it is. */
    async follow<Item>(
      stage: ImportStage,
      batches: readonly (readonly Item[])[],
      work: (batch: readonly Item[]) => Promise<unknown>,
    ) {
      const total = batches.flat().length
      let done = 0
      let reported = -Infinity
      for (const batch of batches) {
        if (performance.now() - reported > 500) {
          await report(stage, { done, total })
          reported = performance.now()
        }
        await work(batch)
        done += batch.length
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
