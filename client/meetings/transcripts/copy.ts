import { defineCopy } from '#client/core/text/defineCopy.ts'

export const { useText, textIn } = defineCopy({
  Transcript: ['رونوشت', 'Transkript', 'of a call'],
  'Download transcript': ['دریافت رونوشت', 'Transkripti indir'],
  'Close transcript': ['بستن رونوشت', 'Transkripti kapat'],
  'Transcript source': ['منبع رونوشت', 'Transkript kaynağı'],
  'Live transcript': ['رونوشت زنده', 'Canlı transkript'],
  'Recording transcript': ['رونوشت ضبط', 'Kayıt transkripti'],
  'No speech has been saved yet.': ['هنوز گفت‌وگویی ثبت نشده است.', 'Henüz konuşma kaydedilmedi.'],
  'Suggested for you': ['پیشنهاد برای شما', 'Sizin için önerilen görev'],
  'Review task': ['بررسی تسک', 'Görevi incele'],
  'Task created': ['تسک ساخته شد', 'Görev oluşturuldu'],
  'Create task': ['ایجاد تسک', 'Görev oluştur'],
  'Meeting session': ['نوبت جلسه', 'Toplantı oturumu'],
  'Unidentified speaker': ['گوینده نامشخص', 'Bilinmeyen konuşmacı'],

  'Orlek notes': ['یادداشت‌های اورلک', 'Orlek notları'],
  'Requested by': ['به درخواست', 'İsteyen'],
  'Download notes': ['دانلود یادداشت‌ها', 'Notları indir'],
  'View in transcript': ['مشاهده در رونوشت', 'Transkriptte göster'],
  'Original wording': ['عبارت اصلی', 'Söylenen sözler'],
  'Waiting for the passage to write down.': [
    'در انتظار صحبت‌هایی که باید یادداشت شوند.',
    'Yazılacak sözler bekleniyor.',
  ],
  'The passage to write down was unclear.': [
    'مشخص نشد کدام بخش باید یادداشت شود.',
    'Hangi sözlerin yazılacağı netleşmedi.',
  ],
  'During transcription, ask Orlek to write something down. Your notes will appear here.': [
    'وقتی رونوشت فعال است، از اورلک بخواهید چیزی را یادداشت کند. یادداشت‌ها اینجا نمایش داده می‌شوند.',
    'Transkript açıkken Orlek’dan not almasını isteyin. Notlarınız burada görünür.',
  ],
  'Reading the transcript…': ['در حال خواندن رونوشت…', 'Transkript okunuyor…'],

  'Write down what is said': ['نوشتن گفته‌ها', 'Söylenenleri yazıya dök'],
  'Stop writing down': ['پایان نوشتن', 'Yazıya dökmeyi durdur'],
  'Everybody in the call sees it.': ['همه در تماس آن را می‌بینند.', 'Aramadaki herkes bunu görür.'],
  '{0} has it written down.': ['{0} گفته‌ها را می‌نویسد.', '{0} söylenenleri yazıya döküyor.'],
  'The call is not written down': ['تماس نوشته نمی‌شود', 'Arama yazıya dökülmüyor'],
  'The call is still written down': ['تماس هنوز نوشته می‌شود', 'Arama hâlâ yazıya dökülüyor'],
  'Some of the call is not written down': ['بخشی از تماس نوشته نشد', 'Aramanın bir kısmı yazıya dökülmedi'],
  'The file could not be saved': ['فایل ذخیره نشد', 'Dosya kaydedilemedi'],
})
