import { defineCopy } from '#server/core/text/defineCopy.ts'

export const textIn = defineCopy({
  'News about the service of Ririda': ['خبری دربارهٔ سرویس ریریدا', 'Ririda hizmetiyle ilgili haber'],
  'The disturbance of Ririda is over': ['اختلال ریریدا برطرف شد', 'Ririda’daki sorun giderildi'],
  'Enter what opens the account.': ['اطلاعات ورود به حساب را وارد کنید.', 'Giriş bilgilerini girin.'],
  'This opens another account. Connect that as a new panel.': [
    'این اطلاعات حساب دیگری را باز می‌کند. آن را به‌عنوان پنلی تازه وصل کنید.',
    'Bu, başka bir hesabı açıyor. Onu yeni bir panel olarak bağlayın.',
  ],
  'There can be {0} of these at most.': ['حداکثر {0} مورد ممکن است.', 'Bunlardan en fazla {0} olabilir.'],
  'Twilio names accounts by “AC”, and keys by “SK”, each with 32 digits or letters up to F after that.': [
    'Twilio حساب‌ها را با «AC» و کلیدها را با «SK» می‌نامد که پس از آن ۳۲ رقم یا حرف تا F می‌آید.',
    'Twilio’da hesap numarası “AC”, anahtar numarası “SK” ile başlar; ardından 32 karakter gelir (0–9, a–f).',
  ],
  'Choose one of the sender lines of your account.': [
    'یکی از خطوط ارسال حساب خود را انتخاب کنید.',
    'Hesabınızın gönderici hatlarından birini seçin.',
  ],
  'Only verified members of the workspace can be chosen.': [
    'فقط اعضای تأییدشدهٔ ورکاسپیس را می‌توان انتخاب کرد.',
    'Yalnızca çalışma alanının doğrulanmış üyeleri seçilebilir.',
  ],
})
