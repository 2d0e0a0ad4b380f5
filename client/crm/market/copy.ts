import { defineCopy } from '#client/core/text/defineCopy.ts'

export const { useText } = defineCopy({
  'Commerce connections': ['اتصال‌های فروشگاهی', 'Mağaza bağlantıları'],
  'Commerce, field work and partner programs on native Ririda records.': [
    'فروشگاه، بازدید میدانی و برنامه‌های همکاری روی پرونده‌های خود ریریدا.',
    'Ririda kayıtları üzerinde mağaza, saha çalışması ve ortaklık programları.',
  ],
  'Field visits': ['بازدیدهای میدانی', 'Saha ziyaretleri'],
})
