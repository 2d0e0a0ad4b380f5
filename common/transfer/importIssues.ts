/** What can be wrong with a file that somebody wants to import. */
const IMPORT_ISSUES = {
  csvQuote: 'Unclosed quote in CSV',
  csvMalformed: 'A quoted cell is malformed. Export the spreadsheet as CSV again.',
  csvColumns: 'CSV row has more columns than the header',
  json: 'Invalid workspace JSON',
  fileType: 'Unsupported file type',
  emptyCsv: 'The CSV file has no data rows',
  taskHeader: 'The CSV file has no column with the names of the tasks',
} as const
export type ImportIssue = keyof typeof IMPORT_ISSUES

/** `row` is the line of the file on which the record begins. */
export class ImportIssueError extends Error {
  importIssue: ImportIssue
  row?: number
  constructor(importIssue: ImportIssue, row?: number) {
    super(IMPORT_ISSUES[importIssue])
    this.importIssue = importIssue
    this.row = row
  }
}
