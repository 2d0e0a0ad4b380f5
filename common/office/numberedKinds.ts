interface NumberedKindRow {
  /** Many of them, in English, Persian and Turkish. */
  names: [english: string, persian: string, turkish: string]
  /** Where one of them opens: a page, and the parameter that takes its id. */
  page: string
  parameter: string
  /** What else its address says, such as the section of a page. */
  place?: Readonly<Record<string, string>>
  /** Only series that are made for these serve, and not those for every kind. */
  needsOwnSeries?: true
  /** People from outside make these too: they get numbers of the series that are open to the public. */
  isSentFromOutside?: true
}

/** The kinds of records that can have official numbers. `numberedRecords.ts` of the server knows how each of them keeps its own. */
export const numberedKinds = {
  Task: { names: ['Tasks', 'تسک‌ها', 'Görevler'], page: 'TaskPermalink', parameter: 'task_id' },
  FormResponse: {
    names: ['Form responses', 'پاسخ‌های فرم', 'Form yanıtları'],
    page: 'FormResponseViewer',
    parameter: 'response_id',
    isSentFromOutside: true,
  },
  TimeEntry: {
    names: ['Time entries', 'ثبت‌های زمان', 'Süre kayıtları'],
    page: 'Timesheet',
    parameter: 'entry_id',
  },
  CrmRecord: {
    names: ['Quotations', 'پیش‌فاکتورها', 'Teklifler'],
    page: 'CRM',
    place: { section: 'quotes' },
    parameter: 'record',
    needsOwnSeries: true,
  },
  Doc: { names: ['Documents', 'سندها', 'Belgeler'], page: 'Docs', parameter: 'doc_id' },
} satisfies Record<string, NumberedKindRow>

export type NumberedKind = keyof typeof numberedKinds
export const NUMBERED_KINDS = Object.keys(numberedKinds) as [NumberedKind, ...NumberedKind[]]

const rows: Record<string, NumberedKindRow | undefined> = numberedKinds

/** Of a kind that is stored somewhere: one that is gone by now has none. */
export const numberedKind = (kind: string) => (Object.hasOwn(rows, kind) ? rows[kind] : undefined)

/** Whether a series with this `documentKind` can have numbers for people from outside. */
export const canBePublic = (documentKind: string) => !documentKind || !!numberedKind(documentKind)?.isSentFromOutside
