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
  'Meeting chat': ['گفتگوی جلسه', 'Toplantı sohbeti'],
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
  'Everybody in the call sees it, and afterwards it stands in the conversation.': [
    'همه در تماس آن را می‌بینند، و پس از آن در گفتگو می‌ماند.',
    'Aramadaki herkes bunu görür; sonrasında sohbette kalır.',
  ],
  '{0} has it written down.': ['{0} گفته‌ها را می‌نویسد.', '{0} söylenenleri yazıya döküyor.'],
  'The call is not written down': ['تماس نوشته نمی‌شود', 'Arama yazıya dökülmüyor'],
  'The call is still written down': ['تماس هنوز نوشته می‌شود', 'Arama hâlâ yazıya dökülüyor'],
  'Some of the call is not written down': ['بخشی از تماس نوشته نشد', 'Aramanın bir kısmı yazıya dökülmedi'],

  Recording: ['ضبط', 'Kayıt', 'a film of a call'],
  Recordings: ['ضبط‌ها', 'Kayıtlar'],
  'The recording keeps its name': ['نام ضبط همان ماند', 'Kaydın adı değişmedi'],
  'This recording is not there yet.': ['این ضبط هنوز آماده نیست.', 'Bu kayıt henüz hazır değil.'],
  'This recording can not be played.': ['این ضبط پخش نمی‌شود.', 'Bu kayıt oynatılamıyor.'],
  'It is being written down. You can close this meanwhile.': [
    'در حال نوشته شدن است. می‌توانید این را ببندید.',
    'Yazıya dökülüyor. Bu arada kapatabilirsiniz.',
  ],
  'Nobody says anything in it.': ['کسی در آن چیزی نمی‌گوید.', 'İçinde kimse bir şey söylemiyor.'],
  'It is not written down.': ['نوشته نشده است.', 'Yazıya dökülmedi.'],
  'The recording is not written down': ['ضبط نوشته نشد', 'Kayıt yazıya dökülmedi'],
  'Being recorded': ['در حال ضبط', 'Kaydediliyor'],
  'Being saved': ['در حال ذخیره', 'Kaydediliyor', 'a recording'],
  'Being written down': ['در حال نوشته شدن', 'Yazıya dökülüyor'],

  Summary: ['خلاصه', 'Özet'],
  'Write a summary': ['نوشتن خلاصه', 'Özet yaz'],
  'Write it again': ['دوباره بنویس', 'Yeniden yaz'],
  'The summary was not written': ['خلاصه نوشته نشد', 'Özet yazılmadı'],
  'It can be written when the call has ended.': ['پس از پایان تماس می‌توان آن را نوشت.', 'Arama bitince yazılabilir.'],
  'Have the recordings written down first.': ['ابتدا ضبط‌ها را بنویسید.', 'Önce kayıtları yazıya dökün.'],
  'Nothing that was said is written down.': ['چیزی از گفته‌ها نوشته نشده است.', 'Söylenenlerden hiçbir şey yazılmadı.'],
  // Why, as the server has noted it
  'No model is set up for the assistant.': [
    'هیچ مدلی برای دستیار تنظیم نشده است.',
    'Asistan için bir model ayarlanmadı.',
  ],
  'The report could not be written.': ['گزارش نوشته نشد.', 'Rapor yazılamadı.'],
  'The assistant did not answer. Try again.': [
    'دستیار پاسخ نداد. دوباره امتحان کنید.',
    'Asistan yanıt vermedi. Yeniden deneyin.',
  ],
  Decisions: ['تصمیم‌ها', 'Kararlar'],
  'Who does what': ['چه کسی چه می‌کند', 'Kim ne yapacak'],
})
