import { defineCopy } from '#client/core/text/defineCopy.ts'

export const { useText } = defineCopy({
  'Restore the phone view': ['نمایش مناسب گوشی', 'Telefon görünümüne dön'],
  'Your browser is displaying a desktop-sized page. Open the browser menu and turn off “Desktop site” or “Request Desktop Website” to restore readable text and phone-sized controls.':
    [
      'مرورگر صفحه را با اندازهٔ دسکتاپ نمایش می‌دهد. در منوی مرورگر، گزینهٔ «سایت دسکتاپ» یا «درخواست سایت دسکتاپ» را خاموش کنید تا متن‌ها و دکمه‌ها با اندازهٔ مناسب گوشی نمایش داده شوند.',
      'Tarayıcınız sayfayı masaüstü boyutunda gösteriyor. Okunabilir metin ve telefona uygun düğmeler için tarayıcı menüsünde “Masaüstü sitesi” veya “Masaüstü Web Sitesini İste” seçeneğini kapatın.',
    ],
  'Continue with desktop view': ['ادامه با نمای دسکتاپ', 'Masaüstü görünümüyle devam et'],
})
