import { defineCopy } from '#server/core/text/defineCopy.ts'

defineCopy({
  'An account can have {0} of these.': ['هر حساب حداکثر {0} مورد دارد.', 'Bir hesapta en fazla {0} tane olabilir.'],
  'The text or the line of this pattern is gone. Look at the pattern again.': [
    'متن یا خط این الگو دیگر وجود ندارد. دوباره به الگو نگاه کنید.',
    'Bu kalıbın metni veya hattı silinmiş. Kalıbı düzenleyin.',
  ],
  'This provider takes no patterns of its own. Let the text itself leave.': [
    'این پنل الگو ندارد. روش ارسال متن خودتان را انتخاب کنید.',
    'Bu sağlayıcıda kalıp kullanılamıyor. “Buradaki metin olduğu gibi”yi seçin.',
  ],
  'Enter the id of the pattern at the provider.': [
    'شناسهٔ الگو در پنل را وارد کنید.',
    'Kalıbın sağlayıcıdaki numarasını girin.',
  ],
  'This provider reads no texts aloud.': ['این پنل متن را نمی‌خواند.', 'Bu sağlayıcı sesli mesaj gönderemiyor.'],
  'The end comes after the beginning.': ['پایان باید پس از آغاز باشد.', 'Bitiş, başlangıçtan sonra olmalı.'],
  'Nothing says that the customer agrees to such texts. Note their consent first.': [
    'جایی ثبت نشده که مشتری با چنین پیامک‌هایی موافق است. نخست رضایت او را ثبت کنید.',
    'Müşterinin bu tür SMS’lere izin verdiği kayıtlı değil. Önce onayını kaydedin.',
  ],
  'The customer has no mobile number to which such texts may go, or has several.': [
    'مشتری شمارهٔ همراهی ندارد که بتوان این را به آن فرستاد، یا چند شماره دارد.',
    'Müşterinin izin verdiği bir cep numarası yok ya da birden çok var.',
  ],
})
