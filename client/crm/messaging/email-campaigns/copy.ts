import { defineCopy } from '#client/core/text/defineCopy.ts'

export const { useText } = defineCopy({
  'News from {0}': ['خبرهای {0}', '{0} haberleri'],
  'They are sent to {0}.': ['به نشانی {0} فرستاده می‌شوند.', '{0} adresine gönderiliyor.'],
  Unsubscribe: ['لغو اشتراک', 'Abonelikten çık'],
  'Two versions': ['دو نسخه', 'İki sürüm'],
  'Variants keep the same consent and suppression checks. Allocation remains stable for the reviewed experiment.': [
    'رضایت و لغو اشتراک برای هر دو نسخه یکسان بررسی می‌شود. تقسیم مخاطبان در آزمایش بازبینی‌شده ثابت می‌ماند.',
    'İzin ve abonelik kontrolleri iki sürüm için aynıdır. İncelenen denemede dağılım değişmez.',
  ],
  'Original variant {0}': ['نسخهٔ {0}', 'Sürüm {0}'],
  'Choose template version': ['انتخاب نسخهٔ قالب', 'Şablon sürümü seç'],
  'Percent allocated to A': ['درصد مخاطبان نسخهٔ A', 'A sürümünün yüzdesi'],
  'From 10 to 90.': ['از ۱۰ تا ۹۰.', '10 ile 90 arası.'],
  'Save reviewed split': ['ذخیرهٔ تقسیم بازبینی‌شده', 'İncelenen dağılımı kaydet'],
  'Send one version again': ['بازگشت به یک نسخه', 'Yeniden tek sürüm gönder'],
  'Campaign brand': ['برند کمپین', 'Kampanya markası'],
  'Brand name': ['نام برند', 'Marka adı'],
  'Brand website': ['وب‌سایت برند', 'Marka web sitesi'],
  'Enter a whole address, such as https://example.com.': [
    'نشانی کامل را وارد کنید، مانند https://example.com.',
    'https://example.com gibi tam bir adres girin.',
  ],
  'Accessible plain-text signature': ['امضای متنی ساده', 'Düz metin imza'],
  'Save campaign brand': ['ذخیرهٔ برند کمپین', 'Kampanya markasını kaydet'],
  Version: ['نسخه', 'Sürüm'],
  'Both versions side by side': ['دو نسخه در کنار هم', 'İki sürüm yan yana'],
  '{0} accepted': ['{0} پذیرفته', '{0} kabul'],
  Answered: ['پاسخ داده', 'Yanıtladı'],
  Unsubscribed: ['لغو اشتراک', 'Abonelikten çıktı'],
  'You get no more of them.': ['دیگر برای شما فرستاده نمی‌شوند.', 'Artık almayacaksınız.'],
})
