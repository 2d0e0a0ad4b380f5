import { defineCopy } from '#server/core/text/defineCopy.ts'

defineCopy({
  'Something on the website is not complete, or leads nowhere.': [
    'بخشی از وب‌سایت کامل نیست یا نشانی درستی ندارد.',
    'Web sitesinde bir şey eksik ya da bir adres yanlış.',
  ],
  'Somebody else has saved the website in the meantime.': [
    'در این فاصله کس دیگری وب‌سایت را ذخیره کرده است.',
    'Bu arada başka biri web sitesini kaydetti.',
  ],
  'Somebody else has changed this note in the meantime.': [
    'در این فاصله کس دیگری این یادداشت را تغییر داده است.',
    'Bu arada başka biri bu notu değiştirdi.',
  ],
  'Saved the public website': ['وب‌سایت عمومی را ذخیره کرد', 'Herkese açık web sitesini kaydetti'],
  'Worked on a message from the website': [
    'به پیامی از وب‌سایت رسیدگی کرد',
    'Web sitesinden gelen bir mesajla ilgilendi',
  ],
})
