import { defineCopy } from '#client/core/text/defineCopy.ts'

export const { useText } = defineCopy({
  'Fill in another': ['یک فرم دیگر', 'Bir tane daha doldur'],
  'Form submitted': ['فرم ارسال شد', 'Form gönderildi'],
  'Some answers are missing or need another look:': [
    'برخی پاسخ‌ها جا مانده یا باید بازبینی شوند:',
    'Bazı yanıtlar eksik ya da yeniden bakılmalı:',
  ],
  'Nothing is sent from here.': ['از اینجا چیزی ارسال نمی‌شود.', 'Buradan hiçbir şey gönderilmez.'],
  'Preview could not be found.': ['پیش‌نمایش پیدا نشد.', 'Önizleme bulunamadı.'],
  'The process has begun.': ['فرایند آغاز شد.', 'Süreç başladı.'],
  Submit: ['ارسال', 'Gönder'],
  'Thank you. Your answers have arrived.': ['سپاس. پاسخ‌های شما رسید.', 'Teşekkürler. Yanıtlarınız ulaştı.'],
  'This form was closed in the meantime, so nothing was sent.': [
    'این فرم در این میان بسته شد، بنابراین چیزی ارسال نشد.',
    'Bu form bu arada kapandı, bu yüzden hiçbir şey gönderilmedi.',
  ],
  'This is a preview': ['این یک پیش‌نمایش است', 'Bu bir önizleme'],
  'The process that this form begins rests now': [
    'فرایندی که با این فرم آغاز می‌شود اکنون متوقف است',
    'Bu formun başlattığı süreç şu anda duraklatıldı',
  ],
  'This form is not open': ['این فرم باز نیست', 'Bu form açık değil'],
  'You were asked for this more than once. Which request do you answer?': [
    'این فرم بیش از یک بار از شما خواسته شده است. به کدام درخواست پاسخ می‌دهید؟',
    'Bu form sizden birden fazla kez istendi. Hangi isteğe yanıt veriyorsunuz?',
  ],
  'Your response': ['پاسخ شما', 'Yanıtınız'],
  'Your number:': ['شمارهٔ شما:', 'Numaranız:'],
  'Your signature has arrived.': ['امضای شما رسید.', 'İmzanız ulaştı.'],
  'Whoever has sent you the link can tell you more.': [
    'کسی که پیوند را برایتان فرستاده می‌تواند بیشتر بگوید.',
    'Bağlantıyı gönderen kişiye sorun.',
  ],
})
