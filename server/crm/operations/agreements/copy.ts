import { defineCopy } from '#server/core/text/defineCopy.ts'

export const textIn = defineCopy({
  'A service agreement ends in a week': [
    'یک قرارداد خدمات تا یک هفتهٔ دیگر پایان می‌یابد',
    'Bir hizmet anlaşması bir hafta içinde bitiyor',
  ],
  'A service agreement ends soon': ['یک قرارداد خدمات به‌زودی پایان می‌یابد', 'Bir hizmet anlaşması yakında bitiyor'],
  'A service agreement has ended': ['یک قرارداد خدمات پایان یافته است', 'Bir hizmet anlaşması sona erdi'],
  'Publish a new version if the customer is to be covered after that: {0}': [
    'اگر پوشش مشتری پس از آن ادامه دارد، قرارداد تازه‌ای منتشر کنید: {0}',
    'Müşteri sonrasında da hizmet alacaksa yeni bir anlaşma yayımlayın: {0}',
  ],
  'An agreement ends after it has begun, and not in the past.': [
    'پایان قرارداد باید پس از آغاز آن و در آینده باشد.',
    'Anlaşmanın bitişi başlangıcından sonra ve gelecekte olmalı.',
  ],
  'There are {0} agreements already that are still to count. Publish one that covers their time.': [
    'هم‌اکنون {0} قرارداد معتبر است. قراردادی منتشر کنید که زمان آن‌ها را هم در بر گیرد.',
    'Zaten {0} anlaşma sırada. Onların süresini kapsayan tek bir anlaşma yayımlayın.',
  ],
  'This product or service is no longer in use. Please choose another one.': [
    'این محصول یا خدمت دیگر استفاده نمی‌شود. لطفاً مورد دیگری انتخاب کنید.',
    'Bu ürün veya hizmet artık kullanılmıyor. Lütfen başka birini seçin.',
  ],
  'This service account is archived. Take it out of the archive first.': [
    'این حساب خدمات بایگانی شده است. ابتدا آن را از بایگانی خارج کنید.',
    'Bu hizmet hesabı arşivde. Önce arşivden çıkarın.',
  ],
  'This service account does not cover its customer now. Please look at it again.': [
    'این حساب خدمات اکنون مشتری را پوشش نمی‌دهد. لطفاً دوباره آن را بررسی کنید.',
    'Müşteri bu hizmet hesabından şu anda yararlanamıyor. Lütfen hesaba bakın.',
  ],
})
