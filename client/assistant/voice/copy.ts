import { defineCopy } from '#client/core/text/defineCopy.ts'

export const { useText, textIn } = defineCopy({
  'Microphone access is required for Orlek voice. Enable it in your browser settings and try again.': [
    'برای گفت‌وگوی صوتی با Orlek به میکروفون نیاز است. آن را در تنظیمات مرورگر مجاز کنید و دوباره امتحان کنید.',
    'Orlek ile konuşmak için mikrofon izni gerekir. Tarayıcı ayarlarınızdan izin verip yeniden deneyin.',
  ],
  'Orlek could not reach the voice service after retrying. Please try again.': [
    'Orlek به سرویس صدا دسترسی پیدا نکرد. لطفاً دوباره امتحان کنید.',
    'Orlek ses hizmetine ulaşamadı. Lütfen yeniden deneyin.',
  ],
  'Orlek could not start voice mode. Please try again.': [
    'Orlek نتوانست حالت صوتی را آغاز کند. لطفاً دوباره امتحان کنید.',
    'Orlek ses modunu başlatamadı. Lütfen yeniden deneyin.',
  ],
  'The Orlek connection ended. Start listening again to reconnect.': [
    'ارتباط با Orlek پایان یافت. برای اتصال دوباره، شنیدن را از نو آغاز کنید.',
    'Orlek bağlantısı sona erdi. Yeniden bağlanmak için dinlemeyi baştan başlatın.',
  ],
  'The Orlek voice connection was interrupted.': ['ارتباط صوتی با Orlek قطع شد.', 'Orlek ses bağlantısı kesildi.'],
  'Orlek voice returned an error. Please try again.': [
    'صدای Orlek خطایی داد. لطفاً دوباره امتحان کنید.',
    'Orlek sesi bir hata verdi. Lütfen yeniden deneyin.',
  ],
  "Orlek's answer is ready above, but voice playback did not start. You can continue or switch to text.": [
    'پاسخ Orlek در بالا آماده است، اما پخش صدا آغاز نشد. می‌توانید ادامه دهید یا به متن بروید.',
    'Orlek’in yanıtı yukarıda hazır, ama ses çalmaya başlamadı. Devam edebilir ya da yazıya geçebilirsiniz.',
  ],
  'Some meeting speech could not be transcribed. Capture needs attention.': [
    'بخشی از گفتار جلسه نوشته نشد. ضبط گفتار نیاز به بررسی دارد.',
    'Toplantıdaki bazı konuşmalar yazıya dökülemedi. Kaydın kontrol edilmesi gerekiyor.',
  ],
  'Some meeting speech could not be saved. Your visible transcript is still available.': [
    'بخشی از گفتار جلسه ذخیره نشد. متنی که می‌بینید هنوز در دسترس است.',
    'Toplantıdaki bazı konuşmalar kaydedilemedi. Gördüğünüz metin hâlâ kullanılabilir.',
  ],
  'No model is set up for the assistant.': [
    'هیچ مدلی برای دستیار تنظیم نشده است.',
    'Asistan için bir model ayarlanmadı.',
  ],
})
