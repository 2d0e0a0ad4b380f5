import type { RecordOf } from '#common/core/records.ts'

/** How customers read how far a disturbance of the service is. */
export const serviceIncidentLabels: Readonly<
  Record<RecordOf<'ServiceIncident'>['status'], readonly [english: string, persian: string, turkish: string]>
> = {
  open: ['Open', 'باز', 'Açık'],
  investigating: ['Investigating', 'در حال بررسی', 'Araştırılıyor'],
  resolved: ['Resolved', 'رفع شده', 'Giderildi'],
}
