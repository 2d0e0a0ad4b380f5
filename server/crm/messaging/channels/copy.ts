import { defineCopy } from '#server/core/text/defineCopy.ts'

export const textIn = defineCopy({
  '“{0}” uses this account already.': ['«{0}» همین حساب را به کار می‌برد.', '“{0}” bu hesabı zaten kullanıyor.'],
  'The service lets us in, but does not know this account. Please check its id.': [
    'سرویس اجازهٔ ورود می‌دهد، اما این حساب را نمی‌شناسد. لطفاً شناسهٔ آن را بررسی کنید.',
    'Giriş başarılı, ama bu hesap bulunamadı. Hesap ID’sini kontrol edin.',
  ],
  'Enter what opens the account.': ['اطلاعات ورود به حساب را وارد کنید.', 'Giriş bilgilerini girin.'],
  'This file is unavailable.': ['این فایل در دسترس نیست.', 'Bu dosya açılamıyor.'],
  '“{0}” does not let us in any more': ['«{0}» دیگر اجازهٔ ورود نمی‌دهد', '“{0}” hesabına girilemiyor'],
  'No messages come in until somebody enters what opens it.': [
    'تا وقتی اطلاعات ورود آن وارد نشود، پیامی نمی‌رسد.',
    'Giriş bilgileri yeniden girilene kadar mesaj gelmez.',
  ],
})
