import { defineCopy } from '#server/core/text/defineCopy.ts'

export const textIn = defineCopy({
  'This page is not open to you any more.': ['دیگر به این صفحه دسترسی ندارید.', 'Bu sayfa artık size açık değil.'],
  'Verify your email address first.': ['ابتدا نشانی ایمیل خود را تأیید کنید.', 'Önce e-posta adresinizi doğrulayın.'],
})
