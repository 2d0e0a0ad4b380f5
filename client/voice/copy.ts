import { defineCopy } from '#client/core/text/defineCopy.ts'

export const { useText } = defineCopy({
  // While somebody records
  'Recording ready to preview and send': ['ضبط آماده پیش‌نمایش و ارسال است', 'Kayıt dinlenmeye ve gönderilmeye hazır'],
  'Recording paused': ['ضبط موقتاً متوقف است', 'Kayıt duraklatıldı'],
  'Processing recording': ['در حال آماده‌سازی ضبط', 'Kayıt hazırlanıyor'],
  Recording: ['در حال ضبط', 'Kaydediliyor'],
  'Delete recording': ['حذف ضبط', 'Kaydı sil'],
  'Play recording preview': ['پخش پیش‌نمایش ضبط', 'Kaydı dinle'],
  'Pause recording preview': ['توقف پیش‌نمایش ضبط', 'Dinlemeyi duraklat'],
  'Pause recording': ['توقف موقت ضبط', 'Kaydı duraklat'],
  'Resume recording': ['ادامه ضبط', 'Kayda devam et'],
  'Recording preview position': ['موقعیت پیش‌نمایش ضبط', 'Kayıtta konum'],
  Locked: ['قفل شد', 'Kilitlendi', 'a recording that goes on by itself'],
  // The button stands at the end of the line, and a finger can only go back from there.
  'Slide left to cancel': ['برای لغو به راست بکشید', 'İptal için sola kaydırın'],
  'Lock recording': ['قفل ضبط', 'Kaydı kilitle'],
  'Recording locked': ['ضبط قفل شد', 'Kayıt kilitlendi'],
  'Stop recording and preview': ['توقف ضبط و پیش‌نمایش', 'Kaydı durdur ve dinle'],
  'Send voice note': ['ارسال پیام صوتی', 'Sesli mesajı gönder'],
  'Voice upload failed. Your recording is kept; try again.': [
    'آپلود پیام صوتی انجام نشد. دوباره تلاش کنید.',
    'Sesli mesaj yüklenemedi. Kaydınız duruyor; yeniden deneyin.',
  ],
  'Ririda may not use your microphone. Allow it in the settings of your browser or device.': [
    'ریریدا اجازهٔ استفاده از میکروفون شما را ندارد. آن را در تنظیمات مرورگر یا دستگاه مجاز کنید.',
    'Ririda mikrofonunuzu kullanamıyor. Tarayıcınızın veya cihazınızın ayarlarından izin verin.',
  ],
  'There is no microphone here.': ['اینجا میکروفونی نیست.', 'Burada bir mikrofon yok.'],

  // Listening
  'Voice message': ['پیام صوتی', 'Sesli mesaj'],
  'Position in {0}': ['موقعیت در {0}', '{0} içinde konum'],
  Play: ['پخش', 'Oynat'],
  Pause: ['مکث', 'Duraklat'],
  'Cancel music download': ['لغو دانلود موسیقی', 'İndirmeyi iptal et'],
  'Play music': ['پخش موسیقی', 'Müziği çal'],
  'Pause music': ['توقف پخش موسیقی', 'Müziği duraklat'],
  'Retry music': ['تلاش دوباره', 'Tekrar dene'],
  'Voice message player': ['پخش‌کنندهٔ پیام صوتی', 'Sesli mesaj oynatıcı'],
  'Voice message playback position': ['موقعیت پخش پیام صوتی', 'Sesli mesaj oynatma konumu'],
  'Back 10 seconds': ['۱۰ ثانیه عقب', '10 saniye geri'],
  'Forward 10 seconds': ['۱۰ ثانیه جلو', '10 saniye ileri'],
  'Playback speed': ['سرعت پخش', 'Oynatma hızı'],
  Mute: ['بی‌صدا', 'Sesi kapat'],
  Unmute: ['باصدا', 'Sesi aç'],
  'Close player': ['بستن پخش‌کننده', 'Oynatıcıyı kapat'],
})
