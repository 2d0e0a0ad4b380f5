import { createDialog } from '#client/ui/kit/createDialog.ts'
import type { PinSource } from '#common/dashboards/simple/widgets.ts'

export interface Pinning {
  /** What the person looks at: one of chart, report and savedWidget. */
  source: PinSource
  /** What the pin is called unless they say something else. */
  title: string
}

/** Puts a chart, a report or a shared figure on one of the person's simple pages. */
export const openPin = createDialog<Pinning>(() => import('#client/dashboards/pins/PinDialog.tsx'))
