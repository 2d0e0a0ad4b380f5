import { defineCopy } from '#server/core/text/defineCopy.ts'

export const textIn = defineCopy({
  'You have a new mailbox': ['صندوق تازه‌ای دارید', 'Yeni bir posta kutunuz var'],
  '{0} gets no mail now': ['{0} دیگر ایمیلی نمی‌گیرد', '{0} artık e-posta almıyor'],
  'Its mailbox has ended. Another one can be chosen for it in the settings for email hosting.': [
    'صندوقش پایان یافته است. در تنظیمات میزبانی ایمیل می‌توان صندوق دیگری برایش انتخاب کرد.',
    'Posta kutusu sona erdi. E-posta barındırma ayarlarında onun için başka bir kutu seçilebilir.',
  ],
  '{0} still gets no mail': ['{0} هنوز ایمیلی نمی‌گیرد', '{0} hâlâ e-posta almıyor'],
  'Its person is back. The mailbox can be resumed in the settings for email hosting.': [
    'صاحبش برگشته است. در تنظیمات میزبانی ایمیل می‌توان صندوق را دوباره فعال کرد.',
    'Sahibi geri döndü. Posta kutusu, e-posta barındırma ayarlarında yeniden başlatılabilir.',
  ],
  'Nobody can read this mailbox. If its person has left, revoke it, and add its address as an alias of another mailbox.':
    [
      'کسی نمی‌تواند این صندوق را بخواند. اگر صاحبش رفته است، آن را لغو کنید و نشانی‌اش را نام مستعار صندوق دیگری کنید.',
      'Bu posta kutusunu kimse okuyamıyor. Sahibi ayrıldıysa kutuyu iptal edin ve adresini başka bir kutunun diğer adı yapın.',
    ],
  'You look after {0} now': ['اکنون {0} با شماست', '{0} artık sizde'],
  'Its automatic replies, its forwarding and what its filter keeps back are up to you.': [
    'پاسخ‌های خودکار، هدایت و آنچه فیلترش نگه می‌دارد با شماست.',
    'Otomatik yanıtları, yönlendirmeyi ve karantinayı siz ayarlarsınız.',
  ],
  'This server hosts no mailboxes now.': [
    'این سرور فعلاً میزبان صندوق ایمیل نیست.',
    'Bu sunucuda şu anda posta kutusu açılamıyor.',
  ],
  'An address begins with Latin letters and digits, with single dots, hyphens or underscores between them.': [
    'نشانی با حروف لاتین و رقم آغاز می‌شود و میان آن‌ها تنها یک نقطه، خط تیره یا زیرخط می‌آید.',
    'Adres Latin harfleri ve rakamlarla başlar; aralarında tek nokta, tire veya alt çizgi olabilir.',
  ],
  'The address {0} is taken.': ['نشانی {0} گرفته شده است.', '{0} adresi alınmış.'],
  'A workspace can have up to {0} addresses.': [
    'هر ورکاسپیس می‌تواند تا {0} نشانی داشته باشد.',
    'Bir çalışma alanının en çok {0} adresi olabilir.',
  ],
})
