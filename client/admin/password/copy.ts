import { defineCopy } from '#client/core/text/defineCopy.ts'

export const { useText } = defineCopy({
  'Access Password': ['رمز دسترسی', 'Erişim şifresi'],
  'Accounts that you make for people begin with it. Signing in also takes a code that is mailed to them, and then everybody chooses a password of their own.':
    [
      'حساب‌هایی که برای دیگران می‌سازید با این رمز شروع می‌شوند. برای ورود کدی هم به ایمیلشان می‌رود و سپس هر کس رمز خودش را انتخاب می‌کند.',
      'Başkaları için açtığınız hesaplar bununla başlar. Girişte e-postayla gönderilen bir kod da gerekir; ardından herkes kendi şifresini seçer.',
    ],
  'The access password is set': ['رمز دسترسی تنظیم شده است', 'Erişim şifresi ayarlandı'],
  'Change password': ['تغییر رمز عبور', 'Şifreyi değiştir'],
  'New password': ['رمز عبور تازه', 'Yeni şifre'],
  'Repeat new password': ['تکرار رمز عبور تازه', 'Yeni şifreyi tekrarlayın'],
  'Save password': ['ذخیره رمز', 'Şifreyi kaydet'],
  'Access password saved': ['رمز دسترسی ذخیره شد', 'Erişim şifresi kaydedildi'],
  'The access password is not set yet': ['هنوز رمز دسترسی تنظیم نشده است', 'Erişim şifresi henüz ayarlanmadı'],
  'New accounts begin with it. The owner of the workspace sets it in the settings.': [
    'حساب‌های تازه با آن شروع می‌شوند. مالک ورکاسپیس آن را در تنظیمات تعیین می‌کند.',
    'Yeni hesaplar bununla başlar. Çalışma alanının sahibi onu ayarlarda belirler.',
  ],
  'Set password': ['تعیین رمز', 'Şifre belirle'],
})
