import { decodeText } from '#common/core/text/decodeText.ts'
import type { Language } from '#common/core/text/language.ts'
import { detectImportKind, type ImportKind } from '#common/transfer/importColumns.ts'
import { ImportIssueError } from '#common/transfer/importIssues.ts'
import { type CsvTable, readImportCsvTable } from '#common/transfer/readImportCsv.ts'
import { parseWorkspaceBackup } from '#common/transfer/readWorkspaceBackup.ts'
import { type ImportPreview, summarizeWorkspaceCsv } from '#common/transfer/readWorkspaceCsv.ts'

/** A chosen file, before anything of it is imported. */
export interface PendingImport {
  fileName: string
  kind: ImportKind
  text: string
  counts: { spaces: number; lists: number; tasks: number; people: number }
  /** A backup that cannot tell what was closed to some people. */
  isOlder?: boolean
  /** Of a table. */
  table?: CsvTable
  /** Of a table of tasks. */
  preview?: ImportPreview
}

/** How workbooks (new ones are archives), pictures and documents begin. None of them is text. */
const otherKinds = ['PK\x03', '\xd0\xcf\x11', '\x89PNG', '\xff\xd8\xff', 'GIF8', 'RIFF', '%PDF']
function isOtherKind(bytes: Uint8Array) {
  const start = String.fromCharCode(...bytes.subarray(0, 4))
  return otherKinds.some(mark => start.startsWith(mark))
}

/** Finds out what a file holds. What is wrong with it, an `ImportIssueError` says. */
export async function readImportFile(file: File, language: Language): Promise<PendingImport> {
  const bytes = new Uint8Array(await file.arrayBuffer())
  if (isOtherKind(bytes)) throw new ImportIssueError('fileType')
  const text = decodeText(bytes, language)
  const said = { name: file.name, type: file.type, text }
  const counts = { spaces: 0, lists: 0, tasks: 0, people: 0 }
  if (detectImportKind(said) === 'workspace_json') {
    const { spaces, lists, tasks, members, closed_places } = parseWorkspaceBackup(text)
    const found = { spaces: spaces.length, lists: lists.length, tasks: tasks.length, people: members.length }
    return { fileName: file.name, kind: 'workspace_json', text, counts: found, isOlder: !closed_places }
  }
  const table = readImportCsvTable(text)
  const kind = detectImportKind(said, table.headers)
  if (!kind) throw new ImportIssueError('fileType')
  if (!table.rows.length) throw new ImportIssueError('emptyCsv')
  const common = { fileName: file.name, kind, text, table }
  if (kind === 'people_csv') return { ...common, counts: { ...counts, people: table.rows.length } }
  const preview = summarizeWorkspaceCsv(table)
  const { spaceCount: spaces, listCount: lists, taskCount: tasks, userCount: people } = preview
  return { ...common, preview, counts: { spaces, lists, tasks, people } }
}
