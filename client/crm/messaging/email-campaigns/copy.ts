import { defineCopy } from '#client/core/text/defineCopy.ts'

export const { useText } = defineCopy({
  'News from {0}': ['خبرهای {0}', '{0} haberleri'],
  'They are sent to {0}.': ['به نشانی {0} فرستاده می‌شوند.', '{0} adresine gönderiliyor.'],
  Unsubscribe: ['لغو اشتراک', 'Abonelikten çık'],
  'You get no more of them.': ['دیگر برای شما فرستاده نمی‌شوند.', 'Artık almayacaksınız.'],
})
