import { defineCopy } from '#server/core/text/defineCopy.ts'

defineCopy({
  'An account can have {0} of these.': ['هر حساب می‌تواند {0} مورد داشته باشد.', 'Bir hesapta bunlardan {0} olabilir.'],
  'The text or the line of this pattern is gone. Look at the pattern again.': [
    'متن یا خط این الگو دیگر وجود ندارد. دوباره به الگو نگاه کنید.',
    'Bu kalıbın metni veya hattı artık yok. Kalıba yeniden bakın.',
  ],
  'This provider takes no patterns of its own. Let the text itself leave.': [
    'این ارائه‌دهنده الگوی خود را نمی‌پذیرد. بگذارید خود متن ارسال شود.',
    'Bu sağlayıcı kendi kalıplarını almıyor. Metnin kendisini gönderin.',
  ],
  'Enter the id of the pattern at the provider.': [
    'شناسهٔ الگو نزد ارائه‌دهنده را وارد کنید.',
    'Sağlayıcıdaki kalıp kimliğini girin.',
  ],
  'This provider reads no texts aloud.': [
    'این ارائه‌دهنده متن‌ها را با صدا نمی‌خواند.',
    'Bu sağlayıcı metinleri sesli okumuyor.',
  ],
  'The end comes after the beginning.': ['پایان پس از آغاز می‌آید.', 'Bitiş başlangıçtan sonra gelir.'],
  'The customer has no mobile number to which such texts may go, or has several.': [
    'مشتری شماره‌ای ندارد که چنین پیامک‌هایی مجاز به آن باشد، یا چند شماره دارد.',
    'Müşterinin bu tür SMS’lere izinli bir numarası yok veya birden çok var.',
  ],
})
