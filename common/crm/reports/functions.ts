import { change, read } from '#common/core/functions.ts'
import type { RecordOf, Records } from '#common/core/records.ts'
import type { CountedRecord, HistoricalGroup, HistoricalQuery, HistoricalRow } from '#common/crm/reports/historical.ts'

export type SavedReportJob = { job_id?: string; revision?: string } & Pick<
  Records['CrmReportJob'],
  'source' | 'segment_id' | 'view_id' | 'columns' | 'recipient_emails' | 'frequency' | 'delivery_hour'
>

/** Has files made, at once or from the next time on. */
export const saveReportJob = change<(input: SavedReportJob) => RecordOf<'CrmReportJob'>>()
/** Its files stay. */
export const stopReportJob = change<(input: { job_id: string }) => RecordOf<'CrmReportJob'>>()

/** Takes a file away from whoever has got it. */
export const revokeReport = change<(input: { file_id: string }) => RecordOf<'CrmReportFile'>>()
/** Gives it to the person for whom it was made. */
export const downloadReport = read<(input: { file_id: string }) => { text: string }>({ isDirect: true })

/** Who can get a file, by their addresses: colleagues who may take data out of the CRM. */
export const listReportRecipients = read<(input: object) => string[]>()

/** Counts what was stored all along, as far as the person may read it. */
export const historicalQuery = read<(input: HistoricalQuery) => { rows: HistoricalRow[] }>({ isDirect: true })
/** The records behind one of the numbers, the newest first. */
export const historicalRecords = read<
  (input: HistoricalQuery & { group: HistoricalGroup; cursor?: string }) => {
    records: CountedRecord[]
    nextCursor: string | null
  }
>({ isDirect: true })
