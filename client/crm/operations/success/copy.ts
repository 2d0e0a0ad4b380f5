import { defineCopy } from '#client/core/text/defineCopy.ts'

export const { useText } = defineCopy({
  'Agreement version': ['نسخهٔ قرارداد', 'Anlaşma sürümü'],
  'At risk': ['در معرض خطر', 'Riskli'],
  'Customer success and renewal': ['رضایت و تمدید مشتری', 'Müşterinin durumu ve yenileme'],
  'Earlier observations': ['وضعیت‌های پیشین', 'Önceki durumlar'],
  Healthy: ['خوب', 'Sağlıklı', 'a customer'],
  'Needs attention': ['نیازمند توجه', 'Dikkat gerekiyor', 'a customer'],
  'Nothing is known yet that speaks for or against it.': [
    'هنوز چیزی دربارهٔ وضعیت آن نمی‌دانیم.',
    'Henüz iyi ya da kötü bir işaret yok.',
  ],
  'Older observations': ['وضعیت‌های قدیمی‌تر', 'Daha eskiler'],
  'Onboarding tasks': ['تسک‌های شروع همکاری', 'Başlangıç görevleri'],
  'Open tickets': ['درخواست‌های باز', 'Açık talepler'],
  'Original expansion Deal': ['فرصت فروش تازه با این مشتری', 'Ek satış fırsatı'],
  Renewal: ['تمدید', 'Yenileme'],
  'Renewal overdue by 1 day': ['۱ روز از زمان تمدید گذشته است', 'Yenileme 1 gün gecikti'],
  'Renewal overdue by {0} days': ['{0} روز از زمان تمدید گذشته است', 'Yenileme {0} gün gecikti'],
  'Service coverage': ['پوشش خدمات', 'Hizmet anlaşması'],
  '1 day until renewal': ['۱ روز تا تمدید', 'Yenilemeye 1 gün'],
  '{0} days until renewal': ['{0} روز تا تمدید', 'Yenilemeye {0} gün'],
})
