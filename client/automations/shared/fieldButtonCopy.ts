import { defineCopy } from '#client/core/text/defineCopy.ts'

export const { useText } = defineCopy({
  '“{0}” has begun': ['«{0}» شروع شد', '“{0}” başladı'],
  'Could not run the automation': ['اتوماسیون اجرا نشد', 'Otomasyon çalıştırılamadı'],
  'Choose an automation': ['انتخاب اتوماسیون', 'Otomasyon seçin'],
  'An automation of somebody else': ['اتوماسیون شخص دیگر', 'Başkasının otomasyonu'],
  'There is none yet that is run by hand. Write one under Automations first.': [
    'هنوز اتوماسیونی برای اجرای دستی نیست. اول در بخش اتوماسیون‌ها یکی بسازید.',
    'Henüz elle çalıştırılan bir otomasyon yok. Önce Otomasyonlar bölümünde bir tane yazın.',
  ],
  'Whoever fills in the fields of a task can run it there.': [
    'هر کس فیلدهای تسک را پر می‌کند می‌تواند آن را همان‌جا اجرا کند.',
    'Bir görevin alanlarını dolduran herkes onu orada çalıştırabilir.',
  ],
})
