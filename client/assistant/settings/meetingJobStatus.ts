/** How far the assistant is with a meeting, in English, Persian and Turkish. */
export const MEETING_JOB_STATUS_LABELS: Record<string, readonly [string, string, string] | undefined> = {
  SCHEDULED: ['Scheduled', 'زمان‌بندی‌شده', 'Planlandı'],
  JOINING: ['Joining', 'در حال ورود', 'Katılıyor'],
  LISTENING: ['Listening', 'در حال شنیدن', 'Dinliyor'],
  RECONNECTING: ['Reconnecting', 'اتصال مجدد', 'Yeniden bağlanıyor'],
  REPORTING: ['Preparing report', 'آماده‌سازی گزارش', 'Rapor hazırlanıyor'],
  DELIVERED: ['Delivered', 'تحویل داده شد', 'Teslim edildi'],
  FAILED: ['Needs attention', 'نیاز به بررسی', 'İlgi gerektiriyor'],
  CANCELLED: ['Cancelled', 'لغو شده', 'İptal edildi'],
}
