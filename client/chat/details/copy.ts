import { defineCopy } from '#client/core/text/defineCopy.ts'

export const { useText, textIn } = defineCopy({
  // Writing to strangers
  'New conversation': ['گفتگوی جدید', 'Yeni sohbet'],
  'Find a person by their @ID or exact email. They can accept or block your message request.': [
    'شخص را با شناسه @ یا ایمیل دقیق پیدا کنید. او می‌تواند درخواست گفتگو را بپذیرد یا مسدود کند.',
    '@Kimlik veya tam e-posta ile bir kişi bulun. Mesaj isteğinizi kabul edebilir veya engelleyebilir.',
  ],
  '@ID or email': ['شناسه یا ایمیل', '@Kimlik veya e-posta'],
  Find: ['پیدا کردن', 'Bul'],
  Message: ['گفتگو', 'Mesaj', 'to write to somebody'],
  'No account found.': ['حسابی پیدا نشد.', 'Hesap bulunamadı.'],
  'Send email invitation': ['ارسال دعوت‌نامه ایمیلی', 'E-posta daveti gönder'],
  'Invitation sent. They will verify their own email when signing up.': [
    'دعوت‌نامه ارسال شد. شخص هنگام ثبت‌نام ایمیل خود را تأیید می‌کند.',
    'Davet gönderildi. Kayıt olurken kendi e-postasını doğrulayacak.',
  ],
})
