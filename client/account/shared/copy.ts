import { defineCopy } from '#client/core/text/defineCopy.ts'

export const { useText } = defineCopy({
  'What is your name?': ['نام شما چیست؟', 'Adınız nedir?'],
  'Your colleagues see it wherever you work together.': [
    'همکارانتان هر جا که با هم کار می‌کنید آن را می‌بینند.',
    'İş arkadaşlarınız birlikte çalıştığınız her yerde onu görür.',
  ],
  'Full name': ['نام و نام خانوادگی', 'Ad soyad'],
  Later: ['بعداً', 'Sonra'],
})
