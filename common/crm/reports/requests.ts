export const requests = {
  REPORT_JOB: ['Report job', 'کار گزارش', 'Rapor işi'],
  REPORT_REVOKE: ['End of a report file', 'لغو فایل گزارش', 'Rapor dosyasının iptali'],
} as const

type Own = typeof requests
declare module '#common/core/requests.ts' {
  interface RequestFamilies extends Own {}
}
