import { defineCopy } from '#server/core/text/defineCopy.ts'

export const textIn = defineCopy({
  'Anonymous respondent': ['پاسخ‌دهنده ناشناس', 'Anonim yanıtlayan'],
  Approval: ['تأیید', 'Onay'],
  Approved: ['تأییدشده', 'Onaylandı'],
  'Before the last revision': ['پیش از آخرین اصلاح', 'Son düzeltmeden önce'],
  Cancelled: ['لغوشده', 'İptal edildi'],
  Payment: ['پرداخت', 'Ödeme'],
  Pending: ['در انتظار', 'Bekliyor'],
  Queued: ['در صف', 'Sırada'],
  'Revised on {0}': ['اصلاح‌شده در {0}', '{0} tarihinde düzeltildi'],
  Rejected: ['ردشده', 'Reddedildi'],
  'Substitute for {0}': ['جانشین {0}', '{0} yerine'],
  'This was corrected, and stays as it is.': [
    'این مورد تصحیح شده است و همین‌گونه می‌ماند.',
    'Bu düzeltildi ve olduğu gibi kalır.',
  ],
  'Signed by {0}': ['امضا شده توسط {0}', 'İmzalayan: {0}'],
})
