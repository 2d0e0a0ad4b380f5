import { defineCopy } from '#server/core/text/defineCopy.ts'

export const textIn = defineCopy({
  'The segment, the template or the account of this campaign is gone. Choose another one.': [
    'بخش مشتریان، قالب یا حساب این کمپین دیگر وجود ندارد. مورد دیگری انتخاب کنید.',
    'Bu kampanyanın segmenti, şablonu veya hesabı artık yok. Başka birini seçin.',
  ],
  'A campaign reaches {0} customers at once. Choose a smaller segment.': [
    'هر کمپین در یک بار به {0} مشتری می‌رسد. بخش کوچک‌تری انتخاب کنید.',
    'Bir kampanya tek seferde {0} müşteriye ulaşır. Daha küçük bir segment seçin.',
  ],
  'There are too many customers to look at each of them. Limit the segment further: by kind, name, owner or dates.': [
    'شمار مشتریان بیش از آن است که تک‌تک بررسی شوند. بخش را بیشتر محدود کنید: با نوع، نام، مالک یا تاریخ.',
    'Her birine bakmak için çok fazla müşteri var. Segmenti daha da daraltın: tür, ad, sahip veya tarihlere göre.',
  ],
  'This campaign is archived.': ['این کمپین بایگانی شده است.', 'Bu kampanya arşivlendi.'],
  'This review is over. Review the audience again.': [
    'این بازبینی تمام شده است. مخاطبان را دوباره بازبینی کنید.',
    'Bu inceleme sona erdi. Alıcıları yeniden inceleyin.',
  ],
  'This is on its way already.': ['این پیش‌تر به راه افتاده است.', 'Bu zaten yola çıktı.'],
  'This campaign is still on its way, or has paused. Whoever launches it again would write to everybody twice: let that run end, or cancel it.':
    [
      'این کمپین هنوز در راه است یا متوقف شده است. با اجرای دوباره، همه پیام را دو بار می‌گیرند: بگذارید آن اجرا پایان یابد، یا آن را لغو کنید.',
      'Bu kampanya hâlâ yolda ya da duraklatıldı. Yeniden başlatılırsa herkes mesajı iki kez alır: o çalıştırmanın bitmesini bekleyin veya onu iptal edin.',
    ],
  'Nobody would get it.': ['کسی آن را دریافت نمی‌کند.', 'Kimse almazdı.'],
  'A workspace begins {0} runs a day. Please go on tomorrow.': [
    'هر ورکاسپیس روزی {0} اجرا آغاز می‌کند. لطفاً فردا ادامه دهید.',
    'Bir çalışma alanı günde {0} çalıştırma başlatır. Lütfen yarın devam edin.',
  ],
  'The segment of this campaign is only for whoever has made it. They can share it with everybody.': [
    'بخش مشتریان این کمپین فقط برای سازندهٔ آن است. او می‌تواند آن را با همه به اشتراک بگذارد.',
    'Bu kampanyanın segmenti yalnızca onu oluşturan içindir. Herkesle paylaşabilir.',
  ],
  'Nothing can be sent there. Choose another one.': [
    'به آنجا چیزی نمی‌توان فرستاد. مورد دیگری انتخاب کنید.',
    'Oraya bir şey gönderilemez. Başka birini seçin.',
  ],
  'This run is over.': ['این اجرا تمام شده است.', 'Bu çalıştırma sona erdi.'],
  'More text messages would be made of it than you have allowed.': [
    'تعداد پیامک‌ها از آنچه اجازه داده‌اید بیشتر می‌شود.',
    'İzin verdiğinizden daha fazla SMS oluşurdu.',
  ],
  'A workspace can have {0} campaigns.': [
    'هر ورکاسپیس می‌تواند {0} کمپین داشته باشد.',
    'Bir çalışma alanında {0} kampanya olabilir.',
  ],
  'The account of this campaign does not send from that line at the moment.': [
    'حساب این کمپین در حال حاضر از آن خط ارسال نمی‌کند.',
    'Bu kampanyanın hesabı şu anda o hattan göndermiyor.',
  ],
  'Marketing leaves only from a line that receives answers, so that people can opt out. Turn receiving on for it.': [
    'پیام بازاریابی فقط از خطی ارسال می‌شود که پاسخ دریافت می‌کند تا افراد بتوانند لغو کنند. دریافت را برای آن روشن کنید.',
    'Pazarlama yalnızca yanıt alan bir hattan gider; böylece insanlar vazgeçebilir. Bu hat için almayı açın.',
  ],
  'This template speaks of a record, and a campaign has none. Choose another one.': [
    'این قالب از یک پرونده نام می‌برد و کمپین پرونده‌ای ندارد. قالب دیگری انتخاب کنید.',
    'Bu şablon bir kayıttan söz ediyor, kampanyada ise kayıt yok. Başka birini seçin.',
  ],

  'It is known already what became of this message.': [
    'نتیجهٔ این پیام از پیش معلوم است.',
    'Bu mesajın sonucu zaten biliniyor.',
  ],
  'This is not how the provider names a message.': [
    'ارائه‌دهنده پیام‌ها را این‌گونه نام‌گذاری نمی‌کند.',
    'Sağlayıcı mesajları böyle adlandırmaz.',
  ],

  'This campaign has paused: {0}': ['این کمپین متوقف شد: {0}', 'Bu kampanya duraklatıldı: {0}'],
  'This campaign is over. Look at what became of it.': [
    'این کمپین تمام شد. نتیجهٔ آن را ببینید.',
    'Bu kampanya bitti. Sonucuna bakın.',
  ],
  'Not all of it had left.': ['همهٔ آن ارسال نشده بود.', 'Hepsi gönderilmemişti.'],
  'Somebody has paused it.': ['کسی آن را متوقف کرده است.', 'Biri onu duraklattı.'],
  'As much has left as you allow.': [
    'به اندازه‌ای که اجازه داده‌اید ارسال شده است.',
    'İzin verdiğiniz kadar gönderildi.',
  ],
  'The account does not let us in, or refuses to send this.': [
    'حساب اجازهٔ ورود نمی‌دهد یا از ارسال این خودداری می‌کند.',
    'Hesap bizi içeri almıyor veya bunu göndermeyi reddediyor.',
  ],
  'The account does not send from there any more, or does not receive answers.': [
    'حساب دیگر از آنجا ارسال نمی‌کند یا پاسخ‌ها را دریافت نمی‌کند.',
    'Hesap artık oradan göndermiyor veya yanıtları almıyor.',
  ],
  'Whoever has launched it may not send campaigns any more.': [
    'کسی که آن را آغاز کرده دیگر اجازهٔ ارسال کمپین ندارد.',
    'Bunu başlatan kişi artık kampanya gönderemez.',
  ],
  'A customer has answered your campaign': ['مشتری‌ای به کمپین شما پاسخ داده است', 'Bir müşteri kampanyanızı yanıtladı'],
  'The account has no credit left, or may send no more for now.': [
    'اعتبار حساب تمام شده است، یا فعلاً نمی‌تواند بیش از این بفرستد.',
    'Hesapta kredi kalmadı ya da şimdilik daha fazla gönderemiyor.',
  ],
  'Nothing could leave for an hour. Look whether it is still the time for it.': [
    'یک ساعت چیزی ارسال نشد. ببینید هنوز وقت مناسبی است یا نه.',
    'Bir saat boyunca bir şey gönderilemedi. Hâlâ uygun zaman mı, bakın.',
  ],
  'Sending it has failed several times. Look at what has left before you resume it.': [
    'ارسال آن چند بار ناموفق بوده است. پیش از ازسرگیری ببینید چه چیزی ارسال شده است.',
    'Gönderimi birkaç kez başarısız oldu. Sürdürmeden önce nelerin gönderildiğine bakın.',
  ],
  'The provider could not be reached for a day.': [
    'یک روز به ارائه‌دهنده دسترسی نبود.',
    'Sağlayıcıya bir gün boyunca ulaşılamadı.',
  ],
})
