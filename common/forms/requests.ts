export const requests = {
  FORM: ['Form', 'فرم', 'Form'],
  FORM_RESPONSE: ['Form response', 'پاسخ فرم', 'Form yanıtı'],
} as const

type Own = typeof requests
declare module '#common/core/requests.ts' {
  interface RequestFamilies extends Own {}
}
