import { defineCopy } from '#client/core/text/defineCopy.ts'

export const { useText } = defineCopy({
  '1 deal': ['۱ فرصت فروش', '1 fırsat'],
  '{0} deals': ['{0} فرصت فروش', '{0} fırsat'],
  'Currencies are shown separately. No exchange conversion is applied.': [
    'هر واحد پول جداگانه نشان داده می‌شود و تبدیلی انجام نمی‌شود.',
    'Para birimleri ayrı gösterilir. Kur dönüşümü yapılmaz.',
  ],
  'Customer relationships': ['ارتباط با مشتریان', 'Müşteri ilişkileri'],
  'Deals by stage and currency': ['فرصت‌ها بر اساس مرحله و واحد پول', 'Aşama ve para birimine göre fırsatlar'],
  'Lead qualification': ['ارزیابی سرنخ‌ها', 'Aday değerlendirmesi'],
  'No deals yet.': ['هنوز فرصت فروشی نیست.', 'Henüz fırsat yok.'],
  'No tickets yet.': ['هنوز درخواست پشتیبانی نیست.', 'Henüz destek talebi yok.'],
  'Support workload': ['حجم کار پشتیبانی', 'Destek iş yükü'],
  'Your accessible sales and support work, together in one place.': [
    'فروش و پشتیبانی که به آن دسترسی دارید، یک‌جا.',
    'Erişebildiğiniz satış ve destek işleri tek bir yerde.',
  ],
})
