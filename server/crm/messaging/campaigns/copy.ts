import { defineCopy } from '#server/core/text/defineCopy.ts'

export const textIn = defineCopy({
  'The segment, the template or the account of this campaign is gone. Choose another one.': [
    'گروه مشتریان، قالب یا حساب این کمپین دیگر نیست. مورد دیگری انتخاب کنید.',
    'Bu kampanyanın segmenti, şablonu veya hesabı silinmiş. Başka birini seçin.',
  ],
  'A campaign reaches {0} customers at once. Choose a smaller segment.': [
    'هر کمپین در یک بار به {0} مشتری می‌رسد. گروه کوچک‌تری انتخاب کنید.',
    'Bir kampanya en fazla {0} müşteriye gönderilebilir. Daha küçük bir segment seçin.',
  ],
  'There are too many customers to look at each of them. Limit the segment further: by kind, name, owner or dates.': [
    'تعداد مشتریان برای بررسی تک‌تک آن‌ها زیاد است. گروه را کوچک‌تر کنید: با نوع، نام، مالک یا تاریخ.',
    'Çok fazla müşteri var. Segmenti daraltın: tür, ad, sorumlu veya tarihe göre.',
  ],
  'This campaign is archived.': ['این کمپین بایگانی شده است.', 'Bu kampanya arşivde.'],
  'This review is over. Review the audience again.': [
    'این بررسی دیگر معتبر نیست. گیرندگان را دوباره بررسی کنید.',
    'Bu listenin süresi doldu. Alıcıları yeniden kontrol edin.',
  ],
  'This is on its way already.': ['این کمپین هم‌اکنون در راه است.', 'Bu zaten gönderiliyor.'],
  'This campaign is still on its way, or has paused. Whoever launches it again would write to everybody twice: let that run end, or cancel it.':
    [
      'این کمپین هنوز در حال ارسال یا متوقف است. اگر دوباره بفرستید، همه پیام را دو بار می‌گیرند: بگذارید تمام شود، یا آن را لغو کنید.',
      'Bu kampanya hâlâ gönderiliyor ya da duraklatıldı. Yeniden gönderirseniz herkes iki kez alır: bitmesini bekleyin veya iptal edin.',
    ],
  'This campaign is planned or on its way, and would still say what it said before. Pause it first, and then correct it.':
    [
      'این کمپین برنامه‌ریزی شده یا در راه است و همان متن پیشین را می‌فرستد. ابتدا آن را متوقف کنید و بعد اصلاح کنید.',
      'Bu kampanya planlandı ya da gönderiliyor ve hâlâ eski hâliyle gider. Önce duraklatın, sonra düzeltin.',
    ],
  'While a campaign is paused, only its name, its text and its brand can change. Cancel it first to change anything else.':
    [
      'تا وقتی کمپین متوقف است فقط نام، متن و برند آن تغییر می‌کند. برای تغییر موارد دیگر ابتدا آن را لغو کنید.',
      'Kampanya duraklatılmışken yalnızca adı, metni ve markası değiştirilebilir. Başka bir şeyi değiştirmek için önce iptal edin.',
    ],
  'Nobody would get it.': ['کسی آن را دریافت نمی‌کند.', 'Bunu alacak kimse yok.'],
  'A workspace begins {0} runs a day. Please go on tomorrow.': [
    'هر ورکاسپیس روزی {0} کمپین می‌فرستد. لطفاً فردا ادامه دهید.',
    'Günde en fazla {0} gönderim başlatılabilir. Lütfen yarın devam edin.',
  ],
  'The segment of this campaign is only for whoever has made it. They can share it with everybody.': [
    'گروه مشتریان این کمپین فقط برای سازندهٔ آن است. او می‌تواند آن را با همه به اشتراک بگذارد.',
    'Bu kampanyanın segmentini yalnızca oluşturan kişi kullanabiliyor. Segmenti herkesle paylaşabilir.',
  ],
  'Nothing can be sent there. Choose another one.': [
    'به آنجا چیزی نمی‌توان فرستاد. مورد دیگری انتخاب کنید.',
    'Oraya gönderilemiyor. Başka birini seçin.',
  ],
  'This run is over.': ['این ارسال تمام شده است.', 'Bu gönderim bitti.'],
  'More text messages would be made of it than you have allowed.': [
    'تعداد پیامک‌ها از آنچه اجازه داده‌اید بیشتر می‌شود.',
    'İzin verdiğinizden daha fazla SMS tutar.',
  ],
  'A workspace can have {0} campaigns.': [
    'هر ورکاسپیس می‌تواند {0} کمپین داشته باشد.',
    'En fazla {0} kampanya olabilir.',
  ],
  'The account of this campaign does not send from that line at the moment.': [
    'حساب این کمپین در حال حاضر از آن خط ارسال نمی‌کند.',
    'Bu hattan şu anda SMS gönderilemiyor.',
  ],
  'Marketing leaves only from a line that receives answers, so that people can opt out. Turn receiving on for it.': [
    'پیام بازاریابی فقط از خطی فرستاده می‌شود که پاسخ‌ها را دریافت کند، تا مشتری بتواند آن را لغو کند. دریافت را برای آن روشن کنید.',
    'Tanıtım mesajları yalnızca yanıt alabilen bir hattan gönderilir; böylece isteyen “iptal” yazabilir. Bu hat için gelen mesajları açın.',
  ],
  'This template speaks of a record, and a campaign has none. Choose another one.': [
    'این قالب به یک پرونده نیاز دارد و کمپین پرونده‌ای ندارد. قالب دیگری انتخاب کنید.',
    'Bu şablonda kaydın başlığı geçiyor, kampanyada ise kayıt yok. Başka birini seçin.',
  ],

  'It is known already what became of this message.': [
    'نتیجهٔ این پیام از پیش معلوم است.',
    'Bu mesajın sonucu zaten biliniyor.',
  ],
  'This does not look like a message ID of the provider.': [
    'شناسهٔ پیام در این پنل به این شکل نیست.',
    'Bu, sağlayıcının mesaj numarasına benzemiyor.',
  ],

  'This campaign has paused: {0}': ['این کمپین متوقف شد: {0}', 'Bu kampanya duraklatıldı: {0}'],
  'This campaign is over. Look at what became of it.': [
    'این کمپین تمام شد. نتیجهٔ آن را ببینید.',
    'Bu kampanya bitti. Sonucuna bakın.',
  ],
  'Not all of it had left.': ['همهٔ آن ارسال نشده بود.', 'Hepsi gönderilememiş.'],
  'Somebody has paused it.': ['کسی آن را متوقف کرده است.', 'Biri onu duraklattı.'],
  'As much has left as you allow.': ['به سقفی که تعیین کرده‌اید رسید.', 'Gönderim sınırınız doldu.'],
  'The account does not let us in, or refuses to send this.': [
    'حساب اجازهٔ ورود نمی‌دهد یا از ارسال این خودداری می‌کند.',
    'SMS hesabına girilemiyor ya da hesap göndermeyi reddediyor.',
  ],
  'The account does not send from there any more, or does not receive answers.': [
    'از این خط دیگر ارسال یا دریافت نمی‌شود.',
    'Hesap artık bu hattan gönderemiyor veya yanıt alamıyor.',
  ],
  'Whoever has launched it may not send campaigns any more.': [
    'کسی که آن را آغاز کرده دیگر اجازهٔ ارسال کمپین ندارد.',
    'Başlatan kişinin artık kampanya gönderme izni yok.',
  ],
  'A customer has answered your campaign': ['مشتری‌ای به کمپین شما پاسخ داده است', 'Bir müşteri kampanyanızı yanıtladı'],
  'The account has no credit left, or may send no more for now.': [
    'اعتبار حساب تمام شده است، یا فعلاً نمی‌تواند بیش از این بفرستد.',
    'Hesapta kredi bitti ya da şimdilik daha fazla gönderilemiyor.',
  ],
  'Nothing could leave for an hour. Look whether it is still the time for it.': [
    'یک ساعت چیزی ارسال نشد. ببینید هنوز وقت مناسبی است یا نه.',
    'Bir saattir bir şey gönderilemiyor. Hâlâ uygun bir zaman mı, bakın.',
  ],
  'Sending it has failed several times. Look at what has left before you resume it.': [
    'ارسال آن چند بار ناموفق بوده است. پیش از ازسرگیری ببینید چه چیزی ارسال شده است.',
    'Birkaç kez gönderilemedi. Devam etmeden önce kimlere gittiğine bakın.',
  ],
  'The provider could not be reached for three hours. Look whether it is still the time for it.': [
    'سرویس ارسال سه ساعت در دسترس نبود. ببینید هنوز وقت مناسبی است یا نه.',
    'Sağlayıcıya üç saat boyunca ulaşılamadı. Hâlâ uygun bir zaman mı, bakın.',
  ],
})
