/*
 * Gives the sentences of spoken conversations and of the assistant in meetings in Persian and
 * Turkish, looked up by their English wording. The table goes to defineCopy as the module loads,
 * and useText and textIn come out of it for the code that shows these texts.
 * createVoiceConversation.ts imports this module without taking a name from it, so that import
 * serves to have the table defined. It keeps its errors in English in its snapshot, in the exact
 * wording of the keys here, and leaves the translation to whoever shows them.
 */
import { defineCopy } from '#client/core/text/defineCopy.ts'

/**
 * Each key is the whole English sentence, and its pair holds the Persian text first and the
 * Turkish one second; swapped, each would appear in the other's language. A key has to match the
 * text in use to the letter, down to the apostrophe, the full stop and the single character that
 * ends "Connecting…". Whoever rewords an error in createVoiceConversation.ts therefore changes its
 * key here too: CONNECTION_ENDED there is the key that begins with "The Orlek connection ended".
 * The notes of the server are keys in the same way. The mark {0} holds the place of a value and
 * stays in both translations.
 */
export const { useText, textIn } = defineCopy({
  'Microphone access is required for Orlek voice. Enable it in your browser settings and try again.': [
    'برای گفتگوی صوتی با اورلک به میکروفون نیاز است. آن را در تنظیمات مرورگر مجاز کنید و دوباره امتحان کنید.',
    'Orlek ile konuşmak için mikrofon izni gerekir. Tarayıcı ayarlarınızdan izin verip yeniden deneyin.',
  ],
  'Orlek could not reach the voice service after retrying. Please try again.': [
    'اورلک به سرویس صدا دسترسی پیدا نکرد. لطفاً دوباره امتحان کنید.',
    'Orlek ses hizmetine ulaşamadı. Lütfen yeniden deneyin.',
  ],
  'Orlek could not start voice mode. Please try again.': [
    'اورلک نتوانست حالت صوتی را آغاز کند. لطفاً دوباره امتحان کنید.',
    'Orlek ses modunu başlatamadı. Lütfen yeniden deneyin.',
  ],
  'The Orlek connection ended. Start listening again to reconnect.': [
    'ارتباط با اورلک پایان یافت. برای اتصال دوباره، شنیدن را از نو آغاز کنید.',
    'Orlek bağlantısı sona erdi. Yeniden bağlanmak için dinlemeyi baştan başlatın.',
  ],
  'The Orlek voice connection was interrupted.': ['ارتباط صوتی با اورلک قطع شد.', 'Orlek ses bağlantısı kesildi.'],
  'Orlek voice returned an error. Please try again.': [
    'صدای اورلک خطایی داد. لطفاً دوباره امتحان کنید.',
    'Orlek sesi bir hata verdi. Lütfen yeniden deneyin.',
  ],
  "Orlek's answer is ready above, but voice playback did not start. You can continue or switch to text.": [
    'پاسخ اورلک در بالا آماده است، اما پخش صدا آغاز نشد. می‌توانید ادامه دهید یا به متن بروید.',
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
  'Talk with Orlek': ['گفتگو با اورلک', 'Orlek ile konuş'],
  'End the conversation': ['پایان گفتگو', 'Sohbeti bitir'],
  'Connecting…': ['در حال اتصال…', 'Bağlanıyor…'],
  'Say what you need.': ['بگویید چه می‌خواهید.', 'Neye ihtiyacınız olduğunu söyleyin.'],
  'Say what you need. The others in the call do not hear you.': [
    'بگویید چه می‌خواهید. دیگران در تماس صدای شما را نمی‌شنوند.',
    'Neye ihtiyacınız olduğunu söyleyin. Aramadaki diğerleri sizi duymaz.',
  ],
  'Orlek is thinking…': ['اورلک در حال فکر کردن است…', 'Orlek düşünüyor…'],
  'Orlek is speaking…': ['اورلک صحبت می‌کند…', 'Orlek konuşuyor…'],
  'Ask Orlek to join': ['دعوت از اورلک به جلسه', 'Orlek’i toplantıya çağır'],
  'Send Orlek away': ['خارج کردن اورلک از جلسه', 'Orlek’i toplantıdan çıkar'],
  'Orlek is listening': ['اورلک گوش می‌دهد', 'Orlek dinliyor'],
  'Orlek is joining…': ['اورلک در حال پیوستن است…', 'Orlek katılıyor…'],
  'Orlek is still there': ['اورلک هنوز در جلسه است', 'Orlek hâlâ toplantıda'],
  'Orlek could not join this meeting': ['اورلک نتوانست به این جلسه بپیوندد', 'Orlek bu toplantıya katılamadı'],
  'The assistant could not be prepared. Rejoin the meeting to retry.': [
    'دستیار آماده نشد. برای تلاش دوباره، از نو به جلسه بپیوندید.',
    'Asistan hazırlanamadı. Yeniden denemek için toplantıya tekrar katılın.',
  ],
  'Orlek meeting assistant needs attention': ['دستیار جلسهٔ اورلک نیاز به بررسی دارد', 'Orlek toplantıda sorun yaşıyor'],
  'Meeting worker credentials are required.': [
    'برای ورود دستیار به جلسه، مجوز لازم است.',
    'Toplantı asistanı bu sunucuda ayarlanmamış.',
  ],
  'Meeting assistant: {0}': ['دستیار جلسه: {0}', 'Toplantı asistanı: {0}'],
  'Finishing meeting capture': ['در حال پایان دادن به ثبت جلسه', 'Toplantı kaydı tamamlanıyor'],
  // What has gone wrong on its way to a meeting, as the server notes it.
  'Nobody was in the meeting.': ['کسی در جلسه نبود.', 'Toplantıda kimse yoktu.'],
  'The connection to the meeting was lost.': ['ارتباط با جلسه قطع شد.', 'Toplantıyla bağlantı koptu.'],
  'Meeting connection rotated; reconnecting.': [
    'ارتباط جلسه تازه می‌شود؛ در حال اتصال دوباره.',
    'Yeniden bağlanılıyor.',
  ],
  'No model is set up for the assistant.': [
    'هیچ مدلی برای دستیار تنظیم نشده است.',
    'Asistan için bir model ayarlanmadı.',
  ],
})
