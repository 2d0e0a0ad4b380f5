import { useState } from 'react'
import { acquireAppShellHold } from '#client/core/navigation/appShellHolds.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { sendPacked, startWorkspaceImport } from '#client/transfer/data.ts'
import { type ImportedPeople, importPeopleCsv, type RoleChange } from '#client/transfer/importPeopleCsv.ts'
import { type PendingImport, readImportFile } from '#client/transfer/readImportFile.ts'
import type { RecordOf } from '#common/core/records.ts'
import { browserTimeZone } from '#common/core/text/timeZones.ts'

/** What is done with a chosen file right now. */
export type Running = { done: number; total: number } | null

/** Reads a file that somebody has chosen, and imports it when they want that. */
export function useWorkspaceImport(workspace: RecordOf<'Workspace'>, latest?: RecordOf<'WorkspaceImport'>) {
  const { language } = useLanguage()
  const [chosen, setChosen] = useState<PendingImport | null>(null)
  const [startedId, setStartedId] = useState('')
  const [problem, setProblem] = useState<unknown>(null)
  const [running, setRunning] = useState<Running>(null)
  const [people, setPeople] = useState<(ImportedPeople & { fileName: string }) | null>(null)
  const [skipExistingTaskIds, setSkipExistingTaskIds] = useState(false)
  /** What a number such as "12.500" means, where its column does not tell. */
  const [hasDecimalCommas, setHasDecimalCommas] = useState<boolean>()
  /** What a day such as "5/4/2026" means, where the file does not tell. */
  const [isDayFirst, setIsDayFirst] = useState<boolean>()

  // The server has it. If it fails there, it can be run again.
  const isTaken = !!startedId && !(latest?.id === startedId && latest.status === 'FAILED')
  const pending = isTaken ? null : chosen

  function forget() {
    setChosen(null)
    setStartedId('')
    setHasDecimalCommas(undefined)
    setIsDayFirst(undefined)
  }

  async function selectImportFile(file: File) {
    forget()
    setProblem(null)
    setPeople(null)
    await readImportFile(file, language).then(setChosen, setProblem)
  }

  /** The server goes on with tasks by itself. Accounts are made from here. */
  async function runWorkspaceImport(mayChange: (roles: readonly RoleChange[]) => Promise<boolean>) {
    if (!pending || running) return
    const { kind, fileName, text, table } = pending
    setProblem(null)
    setRunning({ done: 0, total: 0 })
    const release = acquireAppShellHold() // a page that loads anew by itself would end it half way
    try {
      if (kind === 'people_csv') {
        const follow = (done: number, total: number) => setRunning({ done, total })
        const outcome = await importPeopleCsv(table!, workspace, follow, mayChange)
        setPeople({ fileName, ...outcome })
        forget()
      } else {
        const { id } = await startWorkspaceImport({
          workspace_id: workspace.id,
          kind,
          file_name: fileName,
          storage_key: await sendPacked(text, workspace.id),
          skip_existing: skipExistingTaskIds,
          time_zone: browserTimeZone(),
          is_day_first: isDayFirst,
          has_decimal_commas: hasDecimalCommas,
        })
        setStartedId(id)
      }
    } catch (error) {
      setProblem(error)
    }
    release()
    setRunning(null)
  }

  return {
    pending,
    problem,
    running,
    people,
    skipExistingTaskIds,
    setSkipExistingTaskIds,
    hasDecimalCommas,
    setHasDecimalCommas,
    isDayFirst,
    setIsDayFirst,
    selectImportFile,
    runWorkspaceImport,
    forget,
  }
}
