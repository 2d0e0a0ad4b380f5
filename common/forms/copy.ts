import { createText } from '#common/core/text/createText.ts'

/** What stands in a form, whoever looks at it. */
export const textIn = createText({
  'New Form': ['فرم جدید', 'Yeni Form'],
  'Main Page': ['صفحه اصلی', 'Ana Sayfa'],
  Submit: ['ارسال', 'Gönder'],
  Logo: ['لوگو', 'Logo'],
})
