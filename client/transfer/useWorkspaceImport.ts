import { useState } from 'react'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { sendPacked, startWorkspaceImport } from '#client/transfer/data.ts'
import { type ImportedPeople, importPeopleCsv } from '#client/transfer/importPeopleCsv.ts'
import { type PendingImport, readImportFile } from '#client/transfer/readImportFile.ts'
import type { RecordOf } from '#common/core/records.ts'
import { browserTimeZone } from '#common/core/text/timeZones.ts'

/** What is done with a chosen file right now. */
export type Running = { done: number; total: number } | null

/** Reads a file that somebody has chosen, and imports it when they want that. */
export function useWorkspaceImport(workspace: RecordOf<'Workspace'>) {
  const { language } = useLanguage()
  const [pending, setPending] = useState<PendingImport | null>(null)
  const [problem, setProblem] = useState<unknown>(null)
  const [running, setRunning] = useState<Running>(null)
  const [people, setPeople] = useState<(ImportedPeople & { fileName: string }) | null>(null)
  const [skipExistingTaskIds, setSkipExistingTaskIds] = useState(false)

  async function selectImportFile(file: File) {
    setPending(null)
    setProblem(null)
    setPeople(null)
    await readImportFile(file, language).then(setPending, setProblem)
  }

  /** The server goes on with tasks by itself. Accounts are made from here. */
  async function runWorkspaceImport() {
    if (!pending || running) return
    const { kind, fileName, text, table } = pending
    setProblem(null)
    setRunning({ done: 0, total: 0 })
    try {
      if (kind === 'people_csv')
        setPeople({
          fileName,
          ...(await importPeopleCsv(table!, workspace, (done, total) => setRunning({ done, total }))),
        })
      else
        await startWorkspaceImport({
          workspace_id: workspace.id,
          kind,
          file_name: fileName,
          storage_key: await sendPacked(text, workspace.id),
          skip_existing: skipExistingTaskIds,
          time_zone: browserTimeZone(),
        })
      setPending(null)
    } catch (error) {
      setProblem(error)
    }
    setRunning(null)
  }

  return {
    pending,
    problem,
    running,
    people,
    skipExistingTaskIds,
    setSkipExistingTaskIds,
    selectImportFile,
    runWorkspaceImport,
    forget: () => setPending(null),
  }
}
