/*
 * Holds the Persian and Turkish wording of the chart, in this order, under the English text as
 * key. A {0} has to stay in both translations, since it marks where a value goes, wherever the
 * grammar puts it.
 */
import { defineCopy } from '#client/core/text/defineCopy.ts'

export const { useText } = defineCopy({
  Period: ['بازه', 'Dönem'],
  Week: ['هفته', 'Hafta'],
  Month: ['ماه', 'Ay'],
  Quarter: ['فصل', 'Çeyrek'],
  'Earlier period': ['بازهٔ قبل', 'Önceki dönem'],
  'Later period': ['بازهٔ بعد', 'Sonraki dönem'],
  Subtasks: ['زیرتسک‌ها', 'Alt görevler'],
  'Untitled task': ['تسک بدون عنوان', 'Adsız görev'],
  'Starts {0}': ['شروع {0}', 'Başlangıç {0}'],
  'Due {0}': ['سررسید {0}', 'Bitiş {0}'],
  'No dates yet': ['هنوز تاریخی ندارد', 'Henüz tarihi yok'],
  'Its dates do not fit together': ['تاریخ‌هایش با هم نمی‌خوانند', 'Tarihleri birbiriyle uyuşmuyor'],
  'Show {0}': ['نمایش {0}', '{0} tarihini göster'],
  'There is no task yet.': ['هنوز تسکی نیست.', 'Henüz görev yok.'],
})
