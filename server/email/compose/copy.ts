import { defineCopy } from '#server/core/text/defineCopy.ts'

defineCopy({
  'Fill in what stands in braces: the customer would read it.': [
    'آنچه را داخل { } است پر کنید؛ وگرنه مشتری همان را می‌خواند.',
    'Süslü parantezlerin içini doldurun; yoksa müşteri bunları olduğu gibi görür.',
  ],
  'This draft has changed elsewhere.': [
    'این پیش‌نویس در جای دیگری تغییر کرده است.',
    'Bu taslak başka bir yerde değişti.',
  ],
  'This draft was sent or discarded elsewhere.': [
    'این پیش‌نویس در جای دیگری فرستاده یا دور انداخته شده است.',
    'Bu taslak başka bir yerde gönderildi ya da silindi.',
  ],
  'A colleague has taken this email over already, and sends it in their name.': [
    'همکاری این ایمیل را پیش‌تر بر عهده گرفته است و به نام خودش می‌فرستد.',
    'Bu e-postayı bir iş arkadaşınız zaten devraldı, kendi adıyla gönderiyor.',
  ],
  'This email has changed since you reviewed it. Please review it again.': [
    'این ایمیل در این میان تغییر کرده است. لطفاً دوباره بررسی کنید.',
    'Bu e-posta bu arada değişti. Lütfen yeniden bakın.',
  ],
  'Say to whom this email goes.': ['بگویید این ایمیل برای چه کسی است.', 'Bu e-postanın kime gideceğini yazın.'],
  '“{0}” is no email address.': ['«{0}» نشانی ایمیل نیست.', '“{0}” bir e-posta adresi değil.'],
  'An email can go to up to {0} people.': [
    'یک ایمیل را می‌توان برای حداکثر {0} نفر فرستاد.',
    'Bir e-posta en çok {0} kişiye gidebilir.',
  ],
  'An email can have up to {0} attachments.': [
    'یک ایمیل می‌تواند تا {0} پیوست داشته باشد.',
    'Bir e-postanın en çok {0} eki olabilir.',
  ],
  'An email can have up to {0} MB with all its attachments. Please take some away.': [
    'یک ایمیل با همهٔ پیوست‌هایش می‌تواند تا {0} مگابایت باشد. لطفاً چند پیوست را بردارید.',
    'Bir e-posta tüm ekleriyle en çok {0} MB olabilir. Lütfen bazılarını kaldırın.',
  ],
  'The file “{0}” is gone. Please attach it again.': [
    'فایل «{0}» دیگر نیست. لطفاً دوباره پیوستش کنید.',
    '“{0}” dosyası artık yok. Lütfen yeniden ekleyin.',
  ],
  'Your role may not open the file “{0}”, so it can not go along. Please take it out.': [
    'نقش شما اجازهٔ باز کردن فایل «{0}» را نمی‌دهد، پس همراه ایمیل فرستاده نمی‌شود. لطفاً آن را بردارید.',
    'Rolünüz “{0}” dosyasını açmanıza izin vermiyor, bu yüzden e-postayla gönderilemez. Lütfen kaldırın.',
  ],
  'Connect a mailbox, and verify its address, to write to people outside the workspace.': [
    'برای نوشتن به افراد بیرون از ورکاسپیس، یک صندوق ایمیل وصل و نشانی آن را تأیید کنید.',
    'Çalışma alanı dışındaki kişilere yazmak için bir posta kutusu bağlayın ve adresini doğrulayın.',
  ],
  'The time at which this email is to go out is over.': [
    'زمان ارسال این ایمیل گذشته است.',
    'Bu e-postanın gönderileceği zaman geçti.',
  ],
  '“{0}” belongs neither to the customer nor to a participant. Add them first, or leave them out.': [
    '«{0}» نه از آنِ مشتری است و نه از آنِ یکی از مشارکت‌کنندگان. نخست او را بیفزایید یا کنار بگذارید.',
    '“{0}” ne müşteriye ne de bir katılımcıya ait. Önce ekleyin ya da çıkarın.',
  ],
  '“{0}” gets no such emails: their consent or their part in this has to be reviewed first.': [
    '«{0}» چنین ایمیلی نمی‌گیرد: نخست رضایت یا نقش او را بررسی کنید.',
    '“{0}” böyle e-postalara izin vermemiş ya da bu kayıtla ilgili değil.',
  ],
})
