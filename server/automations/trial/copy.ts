import { defineCopy } from '#server/core/text/defineCopy.ts'

export const textIn = defineCopy({
  'No rule could be made of this. Say what happens, and what should be done then.': [
    'از این نوشته قانونی ساخته نشد. بگویید چه رخ می‌دهد و سپس چه باید بشود.',
    'Bundan bir kural çıkmadı. Ne olduğunu ve ardından ne yapılacağını yazın.',
  ],
  'What sets it off?': ['با چه رویدادی شروع شود؟', 'Onu ne başlatsın?'],
  'What should happen then?': ['سپس چه کاری انجام شود؟', 'Ardından ne olsun?'],
})
