import { defineCopy } from '#client/core/text/defineCopy.ts'

export const { useText, textIn } = defineCopy({
  'Simple view': ['نمای ساده', 'Basit görünüm'],
  Dashboard: ['داشبورد', 'Pano'],
  'Parts of this app': ['بخش‌های این برنامه', 'Bu uygulamanın bölümleri'],
  'Open apps': ['برنامه‌های باز', 'Açık uygulamalar'],
  'Open another app': ['باز کردن برنامه‌ای دیگر', 'Başka bir uygulama aç'],
  'Move {0}': ['جابه‌جایی {0}', '{0} sekmesini taşı', 'a tab'],
  'Close {0}': ['بستن {0}', '{0} sekmesini kapat'],
  Simple: ['ساده', 'Basit'],
  Advanced: ['پیشرفته', 'Gelişmiş'],
  'Switch to the simple view': ['رفتن به نمای ساده', 'Basit görünüme geç'],
  'Switch to the advanced view': ['رفتن به نمای پیشرفته', 'Gelişmiş görünüme geç'],
  'Switching the view': ['در حال تغییر نما', 'Görünüm değiştiriliyor'],
  'The view could not be changed': ['نما تغییر نکرد', 'Görünüm değiştirilemedi'],
  New: ['تازه', 'Yeni', 'a novelty'],
  'How much do you want around you?': ['کدام نما را می‌خواهید؟', 'Hangi görünümü istersiniz?'],
  'Both views hold the same work.': ['هر دو نما همان کارها را دارند.', 'İki görünümde de aynı işler var.'],
  'Keep the current view': ['ماندن در نمای فعلی', 'Şimdiki görünümde kal'],
  'Your day on one page, and a door to every app.': [
    'روز شما در یک صفحه، و دری به هر برنامه.',
    'Gününüz tek sayfada, her uygulamaya bir kapı.',
  ],
  'All apps, spaces, channels and people stay at the side.': [
    'همهٔ برنامه‌ها، فضاها، کانال‌ها و افراد کنار صفحه می‌مانند.',
    'Tüm uygulamalar, alanlar, kanallar ve kişiler yanda durur.',
  ],
  'You can change this at any time, at the top of the page.': [
    'هر زمان از بالای صفحه می‌توانید آن را عوض کنید.',
    'Bunu istediğiniz zaman sayfanın üstünden değiştirebilirsiniz.',
  ],
  'Continue with Simple': ['ادامه با نمای ساده', 'Basit görünümle devam et'],
  'Continue with Advanced': ['ادامه با نمای پیشرفته', 'Gelişmiş görünümle devam et'],
  'This is the simple view': ['این نمای ساده است', 'Bu, basit görünüm'],
  'This is the advanced view': ['این نمای پیشرفته است', 'Bu, gelişmiş görünüm'],
  'Miss the apps and spaces at the side? Here you get them back.': [
    'برنامه‌ها و فضاها را کنار صفحه می‌خواهید؟ از اینجا برمی‌گردند.',
    'Yandaki uygulamaları ve alanları mı arıyorsunuz? Buradan geri gelirler.',
  ],
  'Too much around you? Here you get to the plain one.': [
    'دور و برتان شلوغ است؟ از اینجا به نمای ساده بروید.',
    'Çevreniz çok mu kalabalık? Buradan sade olana geçersiniz.',
  ],
  'Stay here': ['ماندن در اینجا', 'Burada kal'],
})
