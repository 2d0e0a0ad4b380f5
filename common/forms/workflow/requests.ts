export const requests = {
  FORM_REFERRAL: ['Referral', 'ارجاع', 'Yönlendirme'],
  FORM_REFERRAL_RESULT: ['Result of a referral', 'نتیجهٔ ارجاع', 'Yönlendirme sonucu'],
  FORM_REVISION: ['Revision', 'اصلاح', 'Düzeltme'],
  FORM_DECISION: ['Approval', 'تأیید', 'Onay'],
  FORM_ASSIGNMENT: ['Assigned field', 'فیلد واگذارشده', 'Atanan alan'],
  FORM_SIGNER: ['Invitation to sign', 'دعوت به امضا', 'İmza daveti'],
} as const

type Own = typeof requests
declare module '#common/core/requests.ts' {
  interface RequestFamilies extends Own {}
}
