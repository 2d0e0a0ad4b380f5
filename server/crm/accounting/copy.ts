import { defineCopy } from '#server/core/text/defineCopy.ts'

export const textIn = defineCopy({
  'This connection is deactivated. What is known from it stays, but nothing more comes in.': [
    'این اتصال غیرفعال است. آنچه از آن می‌دانیم می‌ماند، اما چیز تازه‌ای وارد نمی‌شود.',
    'Bu bağlantı devre dışı. Ondan bilinenler kalır, ancak yeni bir şey gelmez.',
  ],
  'Nothing was stored: {0} rows conflict with what this source has said before.': [
    'چیزی ذخیره نشد: {0} ردیف با گفته‌های پیشین این منبع ناسازگار است.',
    'Hiçbir şey kaydedilmedi: {0} satır, bu kaynağın daha önce söyledikleriyle çelişiyor.',
  ],
  'A workspace can bring in {0} rows a day. Please go on tomorrow.': [
    'هر ورکاسپیس در روز {0} ردیف می‌تواند وارد کند. لطفاً فردا ادامه دهید.',
    'Bir çalışma alanı günde {0} satır alabilir. Lütfen yarın devam edin.',
  ],
})
