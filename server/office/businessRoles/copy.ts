import { defineCopy } from '#server/core/text/defineCopy.ts'

defineCopy({
  'Somebody still holds this business role.': [
    'هنوز کسی این نقش سازمانی را بر عهده دارد.',
    'Bu iş rolü hâlâ birine ait.',
  ],
  'The head of Systems and Procedures is appointed with the organization.': [
    'رئیس سیستم‌ها و روش‌ها در بخش سازمان منصوب می‌شود.',
    'Sistemler ve Prosedürler Başkanı organizasyon bölümünde atanır.',
  ],
  'This business role is there once for the whole workspace.': [
    'این نقش سازمانی برای کل ورکاسپیس یکی است.',
    'Bu iş rolü tüm çalışma alanı için tektir.',
  ],
  'Only active members of the workspace can hold a business role.': [
    'فقط اعضای فعال ورکاسپیس می‌توانند نقش سازمانی داشته باشند.',
    'Yalnızca çalışma alanının etkin üyeleri iş rolü alabilir.',
  ],
})
