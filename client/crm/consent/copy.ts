import { defineCopy } from '#client/core/text/defineCopy.ts'

export const { useText } = defineCopy({
  'After an opt-out, an owner or admin reviews a re-subscription.': [
    'پس از لغو اشتراک، مالک یا مدیر اشتراک دوباره را بررسی می‌کند.',
    'İzin iptalinden sonra yeniden aboneliği sahip veya yönetici inceler.',
  ],
  'All messages': ['همهٔ پیام‌ها', 'Tüm mesajlar'],
  'Approval applies only to this person, contact method and purpose. Suppression history and other people’s consent are preserved. START alone is not consent; the new customer instruction must follow the latest recorded STOP.':
    [
      'تأیید تنها برای همین شخص، راه تماس و هدف است. سابقهٔ لغو و رضایت دیگران حفظ می‌شود. START به‌تنهایی رضایت نیست؛ خواست تازهٔ مشتری باید پس از آخرین STOP ثبت‌شده باشد.',
      'Onay yalnızca bu kişi, iletişim yolu ve amaç için geçerlidir. İptal geçmişi ve başkalarının izinleri korunur. START tek başına izin değildir; müşterinin yeni talebi kayıtlı son STOP’tan sonra olmalıdır.',
    ],
  'Approve reviewed re-subscription': ['تأیید اشتراک دوبارهٔ بررسی‌شده', 'İncelenen yeniden aboneliği onayla'],
  'Consent status': ['وضعیت رضایت', 'İzin durumu'],
  'Contact verification or an incoming message does not establish consent. An opt-out suppresses this destination for this channel across the workspace.':
    [
      'تأیید راه تماس یا پیام دریافتی به معنای رضایت نیست. لغو اشتراک، این مقصد را برای این کانال در سراسر ورکاسپیس می‌بندد.',
      'İletişim yolunun doğrulanması veya gelen bir mesaj izin sayılmaz. İzin iptali, bu adresi bu kanal için tüm çalışma alanında kapatır.',
    ],
  'Customer instruction time (UTC)': ['زمان خواست مشتری (UTC)', 'Müşteri talebinin zamanı (UTC)'],
  'Evidence that this person controls this contact method': [
    'مدرک اینکه این راه تماس در اختیار همین شخص است',
    'Bu iletişim yolunun bu kişiye ait olduğunun kanıtı',
  ],
  'Evidence, method and time of customer instruction': [
    'مدرک، روش و زمان خواست مشتری',
    'Müşteri talebinin kanıtı, yöntemi ve zamanı',
  ],
  'I reviewed this exact person, destination, purpose and current evidence.': [
    'همین شخص، مقصد، هدف و مدرک کنونی را بررسی کردم.',
    'Tam olarak bu kişiyi, adresi, amacı ve güncel kanıtı inceledim.',
  ],
  'Latest recorded STOP:': ['آخرین STOP ثبت‌شده:', 'Kayıtlı son STOP:'],
  Marketing: ['بازاریابی', 'Pazarlama'],
  'Messaging consent': ['رضایت دریافت پیام', 'Mesaj izni'],
  'New customer instruction evidence': ['مدرک خواست تازهٔ مشتری', 'Müşterinin yeni talebinin kanıtı'],
  'Not recorded': ['ثبت نشده', 'Kayıt yok'],
  'Noted on {0}:': ['ثبت‌شده در {0}:', '{0} tarihinde kaydedildi:'],
  'Opted out': ['لغو اشتراک', 'İzin iptal edildi'],
  Permitted: ['مجاز', 'İzin verildi'],
  'Phone number channel': ['کانال شمارهٔ تلفن', 'Telefon numarası kanalı'],
  Previous: ['قبلی', 'Önceki', 'page'],
  'Purpose: {0}': ['هدف: {0}', 'Amaç: {0}'],
  Record: ['ثبت', 'Kayda geçir', 'consent'],
  'Record messaging consent': ['ثبت رضایت دریافت پیام', 'Mesaj iznini kaydet'],
  'Review messaging re-subscription': ['بررسی اشتراک دوبارهٔ پیام‌ها', 'Mesajlara yeniden aboneliği incele'],
  'Review re-subscription': ['بررسی اشتراک دوباره', 'Yeniden aboneliği incele'],
  'Review the customer’s new instruction and evidence.': [
    'خواست تازهٔ مشتری و مدرک آن را بررسی کنید.',
    'Müşterinin yeni talebini ve kanıtını inceleyin.',
  ],
  'Service replies': ['پاسخ‌های خدمات', 'Hizmet yanıtları'],
  'The current approval is still valid.': ['تأیید کنونی هنوز معتبر است.', 'Mevcut onay hâlâ geçerli.'],
  'Voice calls': ['تماس صوتی', 'Sesli aramalar'],
})
