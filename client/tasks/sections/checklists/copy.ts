import { defineCopy } from '#client/core/text/defineCopy.ts'

export const { useText } = defineCopy({
  Checklist: ['چک‌لیست', 'Kontrol listesi'],
  'Checklist name': ['نام چک‌لیست', 'Kontrol listesi adı'],
  'Add a checklist': ['افزودن چک‌لیست', 'Kontrol listesi ekle'],
  'Hide completed items': ['پنهان کردن انجام‌شده‌ها', 'Tamamlananları gizle'],
  'Show completed items': ['نمایش انجام‌شده‌ها', 'Tamamlananları göster'],
  'New item': ['مورد جدید', 'Yeni madde'],
  'Add an item': ['افزودن مورد', 'Madde ekle'],
  Text: ['متن', 'Metin'],
  'Assignee: {0}': ['مسئول: {0}', 'Atanan: {0}'],
  'Make it a subtask': ['تبدیل به زیرتسک', 'Alt göreve dönüştür'],
  'Open subtask': ['باز کردن زیرتسک', 'Alt görevi aç'],
  'Could not add the subtask': ['زیرتسک اضافه نشد', 'Alt görev eklenemedi'],
  'There are no action items.': ['موردی نیست.', 'Yapılacak yok.'],
})
