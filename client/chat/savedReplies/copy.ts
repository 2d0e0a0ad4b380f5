import { defineCopy } from '#client/core/text/defineCopy.ts'

export const { useText } = defineCopy({
  'Saved replies': ['پاسخ‌های آماده', 'Hazır yanıtlar'],
  'Choose one to write it in this conversation. Only you see them.': [
    'یکی را انتخاب کنید تا در این گفتگو نوشته شود. فقط شما آن‌ها را می‌بینید.',
    'Bu sohbete yazmak için birini seçin. Bunları yalnızca siz görürsünüz.',
  ],
  'New reply': ['پاسخ جدید', 'Yeni yanıt'],
  'Delete “{0}”': ['حذف «{0}»', '“{0}” öğesini sil'],
  'The reply was not deleted.': ['پاسخ حذف نشد.', 'Yanıt silinmedi.'],
})
