import { defineCopy } from '#server/core/text/defineCopy.ts'

export const textIn = defineCopy({
  '{0} no longer holds these business roles': [
    '{0} دیگر این نقش‌های سازمانی را بر عهده ندارد',
    '{0} artık bu iş rollerini üstlenmiyor',
  ],
  'Somebody still holds this business role.': [
    'هنوز کسی این نقش سازمانی را بر عهده دارد.',
    'Bu iş rolü hâlâ birine ait.',
  ],
  'Who leads a team is set in the team, and who heads Systems and Procedures in the organization.': [
    'سرپرست تیم در خود تیم و مدیر سیستم‌ها و روش‌ها در بخش سازمان تعیین می‌شود.',
    'Ekip lideri ekipte, Sistemler ve Prosedürler yöneticisi organizasyonda belirlenir.',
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
