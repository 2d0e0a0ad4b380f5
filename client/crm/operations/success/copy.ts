import { defineCopy } from '#client/core/text/defineCopy.ts'

export const { useText } = defineCopy({
  'Agreement version': ['نسخهٔ قرارداد', 'Anlaşma sürümü'],
  'At risk': ['در معرض خطر', 'Riskli'],
  'Customer success and renewal': ['موفقیت و تمدید مشتری', 'Müşteri başarısı ve yenileme'],
  'Earlier observations': ['مشاهده‌های پیشین', 'Önceki gözlemler'],
  Healthy: ['خوب', 'Sağlıklı', 'a customer'],
  'Needs attention': ['نیازمند توجه', 'Dikkat gerekiyor', 'a customer'],
  'Nothing is known yet that speaks for or against it.': [
    'هنوز چیزی که نشان‌دهندهٔ وضع آن باشد معلوم نیست.',
    'Henüz lehine veya aleyhine bir şey bilinmiyor.',
  ],
  'Older observations': ['مشاهده‌های قدیمی‌تر', 'Daha eski gözlemler'],
  'Onboarding tasks': ['تسک‌های شروع همکاری', 'Başlangıç görevleri'],
  'Open tickets': ['درخواست‌های باز', 'Açık talepler'],
  'Original expansion Deal': ['فرصت فروش توسعه', 'Genişleme fırsatı'],
  Renewal: ['تمدید', 'Yenileme'],
  'Renewal overdue by {0} days': ['{0} روز از زمان تمدید گذشته است', 'Yenileme {0} gün gecikti'],
  'Service coverage': ['پوشش خدمات', 'Hizmet kapsamı'],
  '{0} days until renewal': ['{0} روز تا تمدید', 'Yenilemeye {0} gün'],
})
