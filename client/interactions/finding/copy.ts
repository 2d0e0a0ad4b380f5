import { defineCopy } from '#client/core/text/defineCopy.ts'

export const { useText } = defineCopy({
  'Search workspaces': ['جستجوی ورکاسپیس‌ها', 'Çalışma alanlarında ara'],
  'Searching…': ['در حال جستجو…', 'Aranıyor…'],
  'No workspace was found. Its owner may have hidden it.': [
    'ورکاسپیسی پیدا نشد. شاید مالکش آن را از جستجو پنهان کرده باشد.',
    'Çalışma alanı bulunamadı. Sahibi onu gizlemiş olabilir.',
  ],
  'Owned by {0}': ['مالک: {0}', 'Sahibi: {0}'],
  '{0} mutual {1}': ['{0} {1} مشترک', '{0} ortak {1}'],
  member: ['عضو', 'üye'],
  members: ['عضو', 'üye'],
})
