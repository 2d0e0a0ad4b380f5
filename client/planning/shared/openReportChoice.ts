import { createDialog } from '#client/ui/kit/createDialog.ts'

export interface ReportToChoose {
  /** What is asked so far: the report of a pin. */
  report?: object
  title?: string
  saveLabel: string
  /** Gets what is asked then, and what the person calls it. */
  onChoose: (report: Record<string, unknown>, title: string) => void
}

/** Lets somebody put a report together that is shown elsewhere. */
export const openReportChoice = createDialog<ReportToChoose>(() => import('#client/planning/reports/ReportChoice.tsx'))
