import { defineCopy } from '#client/core/text/defineCopy.ts'

export const { useText } = defineCopy({
  Services: ['سرویس‌ها', 'Hizmetler'],
  'Automations write there in the name of this workspace.': [
    'اتوماسیون‌ها به نام این ورکاسپیس آنجا می‌نویسند.',
    'Otomasyonlar orada bu çalışma alanının adıyla yazar.',
  ],
  'Not connected': ['متصل نیست', 'Bağlı değil'],
  'Connected with {0}': ['متصل به {0}', '{0} ile bağlı'],
  'Connect {0}': ['اتصال {0}', '{0} bağla'],
  Connect: ['اتصال', 'Bağlan'],
  Change: ['تغییر', 'Değiştir'],
  Disconnect: ['قطع اتصال', 'Bağlantıyı kes'],
  '{0} is connected': ['{0} متصل شد', '{0} bağlandı'],
  'Steps that write there will fail until it is connected again.': [
    'مرحله‌هایی که آنجا می‌نویسند تا اتصال دوباره ناموفق می‌مانند.',
    'Orada yazan adımlar, yeniden bağlanana kadar başarısız olur.',
  ],
  'Could not disconnect': ['قطع اتصال انجام نشد', 'Bağlantı kesilemedi'],
  Token: ['توکن', 'Erişim anahtarı (token)'],
  'Whose token it is': ['توکن از آن کیست', 'Anahtar kimin'],
  'An email address. Leave it empty for a server of your own.': [
    'یک نشانی ایمیل. برای سرور خودتان خالی بگذارید.',
    'Bir e-posta adresi. Kendi sunucunuz için boş bırakın.',
  ],
  'Stored. Enter another one only to change it.': [
    'ذخیره شده است. فقط برای تغییر، مقدار تازه وارد کنید.',
    'Kayıtlı. Yalnızca değiştirmek için yenisini girin.',
  ],
  'A bot token that may write messages (chat:write).': [
    'توکن رباتی که اجازهٔ نوشتن پیام دارد (chat:write).',
    'Mesaj yazabilen bir bot anahtarı (chat:write).',
  ],
  'It has to be allowed to create issues.': [
    'باید اجازهٔ ساخت issue داشته باشد.',
    'Kayıt (issue) oluşturma izni olmalı.',
  ],
})
