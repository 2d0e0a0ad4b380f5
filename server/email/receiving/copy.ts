import { defineCopy } from '#server/core/text/defineCopy.ts'

export const textIn = defineCopy({
  '{0} receives no more email': ['{0} دیگر ایمیلی دریافت نمی‌کند', '{0} artık e-posta almıyor'],
})
