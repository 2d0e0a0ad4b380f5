import { defineCopy } from '#client/core/text/defineCopy.ts'

export const { useText } = defineCopy({
  'Platform Admin': ['مدیریت پلتفرم', 'Platform Yönetimi'],
  'Your Ririda team’s sales, support and platform operations.': [
    'فروش، پشتیبانی و مدیریت پلتفرم برای تیم ریریدا.',
    'Ririda ekibinizin satış, destek ve platform işleri.',
  ],
  'Ririda workspace': ['ورکاسپیس ریریدا', 'Ririda çalışma alanı'],
  'Management sections': ['بخش‌های مدیریت', 'Yönetim bölümleri'],
  'Nothing was found': ['چیزی پیدا نشد', 'Hiçbir şey bulunamadı'],
  'This console is not open to you': ['این بخش برای شما باز نیست', 'Bu konsol size açık değil'],
  'It is for those who run the platform. The platform’s owner decides who does what here.': [
    'اینجا برای کسانی است که پلتفرم را اداره می‌کنند. مالک پلتفرم تعیین می‌کند هر کس چه کاری انجام دهد.',
    'Burası platformu yönetenler içindir. Kimin ne yapacağına platformun sahibi karar verir.',
  ],
})
