import { defineCopy } from '#server/core/text/defineCopy.ts'

export const textIn = defineCopy({
  'Sign in to fill in this form.': ['برای پر کردن این فرم وارد شوید.', 'Bu formu doldurmak için oturum açın.'],
  'Some answers are missing or can not be read: {0}.': [
    'برخی پاسخ‌ها داده نشده یا خوانا نیستند: {0}.',
    'Bazı yanıtlar eksik ya da okunamıyor: {0}.',
  ],
  'The price has changed in the meantime, so nothing was sent. Look at it, and send the form again.': [
    'در این میان قیمت تغییر کرده است و چیزی ارسال نشد. قیمت را ببینید و فرم را دوباره بفرستید.',
    'Bu arada fiyat değişti, bu yüzden hiçbir şey gönderilmedi. Fiyata bakın ve formu yeniden gönderin.',
  ],
  'This form takes no answers now.': ['این فرم اکنون پاسخی نمی‌پذیرد.', 'Bu form şu anda yanıt almıyor.'],
  'The process that this form begins rests now.': [
    'فرایندی که با این فرم آغاز می‌شود اکنون متوقف است.',
    'Bu formun başlattığı süreç şu anda duraklatıldı.',
  ],
  'The workspace owner allows no public links.': [
    'مالک ورکاسپیس پیوند عمومی را مجاز نکرده است.',
    'Çalışma alanı sahibi herkese açık bağlantılara izin vermiyor.',
  ],
})
