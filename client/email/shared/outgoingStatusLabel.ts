import type { RecordOf } from '#common/core/records.ts'
import { type Language, pickLanguageText } from '#common/core/text/language.ts'
import type { OutgoingSubmissionState } from '#common/email/records.ts'

const labels: Record<OutgoingSubmissionState, [english: string, persian: string, turkish: string]> = {
  QUEUED: ['Queued', 'در صف ارسال', 'Sırada'],
  SENDING: ['Submission in progress', 'در حال ثبت ارسال', 'Gönderiliyor'],
  ACCEPTED: ['Accepted by mail provider', 'پذیرفته‌شده توسط سرویس ایمیل', 'Gönderildi'],
  REJECTED: ['Rejected by mail provider', 'ردشده توسط سرویس ایمیل', 'Sunucu kabul etmedi'],
  NOT_SUBMITTED: ['Not submitted', 'ارسال ثبت نشده', 'Gönderilmedi'],
  UNKNOWN: ['Submission unconfirmed', 'نتیجه ارسال نامشخص', 'Gidip gitmediği belli değil'],
  BLOCKED: ['Blocked; review required', 'متوقف‌شده؛ نیازمند بررسی', 'Durduruldu, kontrol edin'],
  CANCELLED: ['Cancelled', 'لغوشده', 'İptal edildi'],
  PARTIAL: [
    'Partially accepted; no automatic resend',
    'بخشی پذیرفته‌شده؛ بدون ارسال مجدد خودکار',
    'Bazı alıcılara gönderildi',
  ],
}

/** What people call the state of a mail that goes out. */
export const outgoingStatusLabel = (state: OutgoingSubmissionState | undefined, language: Language) =>
  pickLanguageText(language, ...((state && labels[state]) ?? ['Needs review', 'نیازمند بررسی', 'Kontrol edin']))

/** The same of a whole mail, which may have come back since it was taken, or go out in the name of somebody else. */
export const outcomeLabel = (
  { state, returned, takenOverBy }: Pick<RecordOf<'OutgoingEmail'>, 'state' | 'returned' | 'takenOverBy'>,
  language: Language,
) =>
  returned?.length
    ? pickLanguageText(language, 'Bounce reported', 'برگشت گزارش شد', 'Geri dönüş bildirildi')
    : takenOverBy && state === 'BLOCKED'
      ? pickLanguageText(language, 'Taken over by a colleague', 'همکاری آن را بر عهده گرفت', 'Bir iş arkadaşı devraldı')
      : outgoingStatusLabel(state, language)
