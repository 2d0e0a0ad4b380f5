import { packWorkbook, type Sheet } from '#client/core/files/packWorkbook.ts'

/** What it hears of a workbook: each sheet, after that its rows in parts, and at last what all of it needs. */
export type WorkbookPart =
  | { sheet: Omit<Sheet, 'rows'> }
  | { rows: Sheet['rows'] }
  | { nameless: string; isRightToLeft: boolean }

const sheets: Sheet[] = []

globalThis.addEventListener('message', ({ data: part }: MessageEvent<WorkbookPart>) => {
  if ('sheet' in part) sheets.push({ ...part.sheet, rows: [] })
  else if ('rows' in part) sheets.at(-1)!.rows.push(...part.rows)
  else globalThis.postMessage(packWorkbook(sheets, part.nameless, part.isRightToLeft))
})
