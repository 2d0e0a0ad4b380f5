import { defineCopy } from '#server/core/text/defineCopy.ts'

export const textIn = defineCopy({
  'This page is not open to you any more.': ['این صفحه دیگر برای شما باز نیست.', 'Bu sayfa artık size açık değil.'],
  'Verify your email address first.': ['ابتدا نشانی ایمیل خود را تأیید کنید.', 'Önce e-posta adresinizi doğrulayın.'],
})
