import { defineCopy } from '#client/core/text/defineCopy.ts'

export const { textIn } = defineCopy({
  'In app': ['داخل برنامه', 'Uygulama içi'],
  'Device push': ['اعلان دستگاه', 'Cihaz bildirimi'],
  Email: ['ایمیل', 'E-posta'],
  SMS: ['پیامک', 'SMS'],
  'this conversation': ['این گفت‌وگو', 'bu sohbet'],
  'this section and its conversations': ['این بخش و گفت‌وگوهای آن', 'bu bölüm ve sohbetleri'],
  'Turn on a notification exception?': ['فعال‌سازی استثنای اعلان؟', 'Bildirim istisnası açılsın mı?'],
  'Global settings have disabled {0} notifications for {1}. Turn them on for {1}? You can manage exceptions in notification settings. Quiet hours and Focus still apply.':
    [
      'تنظیمات کلی، اعلان‌های {0} را برای {1} غیرفعال کرده‌اند. می‌خواهید فقط برای {1} فعال شوند؟ استثناها در تنظیمات اعلان قابل مدیریت هستند. ساعات سکوت و تمرکز همچنان اعمال می‌شوند.',
      'Genel ayarlar {1} için şu bildirimleri kapatmış: {0}. Bunlar {1} için açılsın mı? İstisnaları bildirim ayarlarından yönetebilirsiniz. Sessiz saatler ve Odak geçerliliğini korur.',
    ],
  'Turn on exception': ['فعال کردن استثنا', 'İstisnayı aç'],
})
