import { defineCopy } from '#server/core/text/defineCopy.ts'

export const textIn = defineCopy({
  '“{0}” uses this account already.': ['«{0}» همین حساب را به کار می‌برد.', '“{0}” bu hesabı zaten kullanıyor.'],
  'The service lets us in, but does not know this account. Please check its id.': [
    'سرویس اجازهٔ ورود می‌دهد، اما این حساب را نمی‌شناسد. لطفاً شناسهٔ آن را بررسی کنید.',
    'Hizmet girişe izin veriyor ama bu hesabı tanımıyor. Lütfen kimliğini kontrol edin.',
  ],
  'Enter what opens the account.': ['اطلاعات ورود به حساب را وارد کنید.', 'Hesabı açan bilgileri girin.'],
  'This file is unavailable.': ['این فایل در دسترس نیست.', 'Bu dosya kullanılamıyor.'],
  '“{0}” does not let us in any more': ['«{0}» دیگر اجازهٔ ورود نمی‌دهد', '“{0}” artık girişe izin vermiyor'],
  'No messages come in until somebody enters what opens it.': [
    'تا وقتی اطلاعات ورود آن وارد نشود، پیامی نمی‌رسد.',
    'Onu açan bilgiler girilene kadar mesaj gelmez.',
  ],
})
