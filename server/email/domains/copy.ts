import { defineCopy } from '#server/core/text/defineCopy.ts'

export const textIn = defineCopy({
  'This is no domain, such as example.com.': [
    'این دامنه نیست؛ نمونه: example.com.',
    'Bu bir alan adı değil; örnek: example.com.',
  ],
  'The domain {0} belongs to Ririda.': ['دامنهٔ {0} متعلق به ریریدا است.', '{0} alan adı Ririda’ya ait.'],
  'The domain {0} is reserved here already.': [
    'دامنهٔ {0} از پیش اینجا رزرو شده است.',
    '{0} alan adı burada zaten ayrılmış.',
  ],
  'A workspace can have up to {0} domains.': [
    'هر ورکاسپیس می‌تواند تا {0} دامنه داشته باشد.',
    'Bir çalışma alanının en çok {0} alan adı olabilir.',
  ],
  'The DNS records of {0} are not all in place. Check them again before activation.': [
    'همهٔ رکوردهای DNS دامنهٔ {0} هنوز برقرار نیستند. پیش از فعال‌سازی دوباره بررسی کنید.',
    '{0} alan adının DNS kayıtları eksik. Etkinleştirmeden önce yeniden kontrol edin.',
  ],
  '{0}: proof lapsed': ['{0}: تأیید مالکیت منقضی شد', '{0}: doğrulamanın süresi doldu'],
  '{0}: proved by another workspace': ['{0}: ورکاسپیس دیگری ثابتش کرد', '{0}: başka bir çalışma alanı doğruladı'],
  '{0}: reservation ended': ['{0}: رزرو پایان یافت', '{0}: artık sizin için ayrılmıyor'],
  'Put its TXT record back. Mail goes on until somebody else proves the domain.': [
    'رکورد TXT آن را برگردانید. ایمیل‌ها تا وقتی کس دیگری مالکیت دامنه را ثابت نکرده است ادامه دارند.',
    'TXT kaydını geri koyun. Başka biri alan adını doğrulayana kadar e-postalar gelmeye devam eder.',
  ],
  'Its addresses here get no more mail. What they have got stays here.': [
    'نشانی‌های آن در اینجا دیگر ایمیلی نمی‌گیرند. آنچه گرفته‌اند همین‌جا می‌ماند.',
    'Buradaki adresleri artık e-posta almıyor. Aldıkları burada kalır.',
  ],
  'Nobody has proved within seven days whose it is. You can reserve it again.': [
    'در هفت روز کسی مالکیت آن را ثابت نکرد. می‌توانید دوباره رزروش کنید.',
    'Yedi gün içinde kime ait olduğu doğrulanmadı. Yeniden ayırabilirsiniz.',
  ],
})
