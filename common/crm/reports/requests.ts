export const requests = {
  REPORT_JOB: ['Report job', 'گزارش', 'Rapor'],
  REPORT_REVOKE: ['End of a report file', 'لغو فایل گزارش', 'Rapor dosyasını iptal etme'],
} as const

type Own = typeof requests
declare module '#common/core/requests.ts' {
  interface RequestFamilies extends Own {}
}
