export const serviceIncidentStatuses = ['open', 'investigating', 'resolved'] as const
export type ServiceIncidentStatus = (typeof serviceIncidentStatuses)[number]

export const serviceIncidentLabels: Readonly<
  Record<ServiceIncidentStatus, readonly [english: string, persian: string, turkish: string]>
> = {
  open: ['Open', 'باز', 'Açık'],
  investigating: ['Investigating', 'در حال بررسی', 'İnceleniyor'],
  resolved: ['Resolved', 'رفع شده', 'Giderildi'],
}
