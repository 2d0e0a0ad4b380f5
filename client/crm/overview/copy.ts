/*
 * Pairs each English text with its Persian and then its Turkish wording, and hands out the
 * `useText` hook that looks them up. The English text is the key, so a changed letter here must
 * also be changed where it is asked for. One deal and several have keys of their own, and `{0}`
 * must stay in each wording that shows the number.
 */
import { defineCopy } from '#client/core/text/defineCopy.ts'

export const { useText } = defineCopy({
  '1 deal': ['۱ فرصت فروش', '1 fırsat'],
  '{0} deals': ['{0} فرصت فروش', '{0} fırsat'],
  'Currencies are shown separately. No exchange conversion is applied.': [
    'هر واحد پول جداگانه نشان داده می‌شود.',
    'Para birimleri ayrı ayrı gösterilir, birbirine çevrilmez.',
  ],
  'Customer relationships': ['ارتباط با مشتریان', 'Müşteriler'],
  'Deals by stage and currency': ['فرصت‌ها بر اساس مرحله و واحد پول', 'Aşama ve para birimine göre fırsatlar'],
  'Lead qualification': ['ارزیابی سرنخ‌ها', 'Adayların durumu'],
  'No deals yet.': ['هنوز فرصت فروشی نیست.', 'Henüz fırsat yok.'],
  'No tickets yet.': ['هنوز درخواست پشتیبانی نیست.', 'Henüz destek talebi yok.'],
  'Support workload': ['حجم کار پشتیبانی', 'Destek talepleri'],
  'Your accessible sales and support work, together in one place.': [
    'فروش و پشتیبانی شما، یک‌جا.',
    'Satış ve destek işleriniz bir arada.',
  ],
})
